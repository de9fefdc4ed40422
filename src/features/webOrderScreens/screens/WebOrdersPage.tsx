/*
 * Shows the list of web orders beside the details of the chosen one, under a header with the
 * sorting in force and the page's actions. Choosing an order only changes the address; the id is
 * read back from there and handed to both the list and the details, so the two can't disagree.
 * Orders and the state of QR ordering are requested on mounting. On a phone the platform statuses
 * move from the header to the space above the list.
 */
import { useCallback, useContext, useEffect } from 'react';
import { useNavigate, useParams } from 'react-router';
import { Icon } from '@/components/icons/Icon';
import { PageHeaderContext } from '@/components/navigation/pageHeader';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { addPosErrorLog } from '@/core/log/appLogger';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { loadWebOrders } from '@/features/webOrders/operations/loads';
import { getQrOrdersStatus } from '@/features/webOrders/operations/qrOrders';
import { WebOrderSortingBasis } from '@/features/webOrders/rules/orderStates';
import { getSortingBasis } from '@/features/webOrders/selectors';
import { WebOrderDetailsModal } from '../details/WebOrderDetailsModal';
import { WebOrdersList } from '../list/WebOrdersList';
import { sortingName } from '../rules/sortings';
import { WebOrderPlatformStatuses } from './PlatformStatuses';
import { WebOrdersActionsBar } from './WebOrdersActionsBar';

const { byArrivalDesc, byReadyDesc } = WebOrderSortingBasis;
/**
 * The bases that get the falling icon; any other basis gets the reversed one. Widened to plain
 * numbers so that includes() accepts whichever basis is stored.
 */
const FALLING: readonly number[] = [byArrivalDesc, byReadyDesc];
const PATH = '/postLogin/webOrders';

const useStyles = makeThemedStyles(({ sizing }, isMobile: boolean) => ({
  page: {
    display: 'flex',
    flexDirection: 'column',
    height: '100%',
    minHeight: 0,
    // A phone's header is as wide as the screen.
    padding: isMobile ? 0 : `0 ${sizing.spacing[60]}px`,
  },
  orders: {
    display: 'flex',
    flex: 1,
    flexDirection: 'column',
    gap: sizing.spacing[30],
    minHeight: 0,
    padding: isMobile ? sizing.spacing[30] : `${sizing.spacing[30]}px 0 ${sizing.spacing[40]}px`,
  },
  body: { display: 'flex', flex: 1, gap: sizing.spacing[40], minHeight: 0 },
  list: { flexShrink: 0, width: isMobile ? '100%' : 374, minHeight: 0 },
  details: { flex: 1, minWidth: 0, minHeight: 0 },
  actions: { display: 'flex', alignItems: 'center', gap: sizing.spacing[30] },
  sorting: { display: 'flex', alignItems: 'center', gap: 4 },
}));

function Sorting() {
  // The sorting style is the same on both layouts, so the value passed here makes no difference to
  // it.
  const styles = useStyles(false);
  const basis = useSelector(getSortingBasis);
  return (
    <span className={styles.sorting}>
      <Icon name={FALLING.includes(basis) ? 'sort-variant' : 'sort-reverse-variant'} size={16} />
      <TranslatedText value={sortingName(basis)} size="sm" accent="inherit" />
    </span>
  );
}

/** The chosen order stands in the address alone: a notice can open the page on it. */
function useChosenOrder() {
  const navigate = useNavigate();
  const { orderId } = useParams();
  // Digits from start to end: '12' passes, while '12a' and '-3' don't. Without this check
  // Number('12a') would send NaN to the list and the details.
  const isNumber = !!orderId && /^\d+$/.test(orderId);
  // Replaces the history entry, so that going back leaves the page instead of stepping through
  // each order looked at. It is memoized because the effect below depends on it.
  const choose = useCallback(
    (id: number | null) => void navigate(id === null ? PATH : `${PATH}/${id}`, { replace: true }),
    [navigate],
  );
  // No id at all is the normal state with nothing chosen, not an unreadable one. That also ends
  // the redirect: once the bare path is in place this is false, and the effect does nothing more.
  const isUnreadable = !!orderId && !isNumber;
  useEffect(() => {
    if (isUnreadable) choose(null);
  }, [isUnreadable, choose]);
  return { selectedId: isNumber ? Number(orderId) : null, choose };
}

/** What guests have ordered from outside, and what is to be done about it. */
export function WebOrdersPage() {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const styles = useStyles(isMobile);
  const dispatch = useDispatch();
  const { renderPageHeader } = useContext(PageHeaderContext);
  const { selectedId, choose } = useChosenOrder();
  // A failed load of the orders is only logged, and the page goes on showing what the store holds.
  useEffect(() => {
    void dispatch(getQrOrdersStatus());
    dispatch(loadWebOrders()).catch((error) => void addPosErrorLog(`Web orders not read: ${error}`));
  }, [dispatch]);
  return (
    <div className={styles.page} data-testid="webOrdersPage">
      {renderPageHeader({
        title: 'labels.webOrders.title',
        subtitle: <Sorting />,
        actions: (
          <div className={styles.actions}>
            {!isMobile && <WebOrderPlatformStatuses />}
            <WebOrdersActionsBar />
          </div>
        ),
      })}
      <div className={styles.orders}>
        {isMobile && <WebOrderPlatformStatuses />}
        <div className={styles.body}>
          <div className={styles.list}>
            <WebOrdersList selectedId={selectedId} select={choose} />
          </div>
          <div className={styles.details}>
            <WebOrderDetailsModal orderId={selectedId} onClose={() => choose(null)} />
          </div>
        </div>
      </div>
    </div>
  );
}
