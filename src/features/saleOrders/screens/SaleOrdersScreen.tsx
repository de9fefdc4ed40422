/*
 * Puts the page of sale orders together: header buttons, list, filter drawer and the details of a
 * chosen order. The filter drives it: a change in the drawer goes through `change`, the new filter
 * object makes `useSaleOrders` read again, and the result feeds both the list and the details. The
 * page itself keeps only the filter, whether the drawer is open, and the id of the chosen order.
 */
import { useContext, useState } from 'react';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { TabbedPageHeaderContext } from '@/components/navigation/pageHeader';
import { useHeaderButtonType } from '@/components/navigation/useHeaderButtonType';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { store } from '@/core/store/holder';
import { useDispatch } from '@/core/store/hooks';
import { setConfigWithPath } from '@/features/config/actions';
import { periodOf } from '../rules/filter';
import type { SaleOrderFilter } from '../types';
import { SaleOrderDetailModal } from './SaleOrderDetailModal';
import { SaleOrderFilterDrawer } from './SaleOrderFilterDrawer';
import { SaleOrderList } from './SaleOrderList';
import { useSaleOrders } from './useSaleOrders';

/**
 * The page takes the full height and may shrink below its content, which leaves the scrolling to
 * the list inside it.
 */
const useStyles = makeThemedStyles(({ sizing }, isMobile: boolean) => ({
  page: {
    boxSizing: 'border-box',
    display: 'flex',
    flexDirection: 'column',
    gap: sizing.spacing[30],
    height: '100%',
    minHeight: 0,
    padding: isMobile ? 0 : `0 ${sizing.spacing[60]}px ${sizing.spacing[40]}px`,
  },
  actions: { display: 'flex', gap: sizing.spacing[20] },
}));

/**
 * Reads the store directly instead of subscribing, as the result is only a starting point: later
 * changes to the stored settings don't touch an open page. The period is worked out from the
 * present time, since only its type is remembered. Without an assigned cashpoint the sale point is
 * 0.
 */
function firstFilter(): SaleOrderFilter {
  const { localConfig, cashpoint } = store.getState();
  const { periodType, showAccepted } = localConfig.saleOrderFilter;
  const salePointId = cashpoint.assigned?.salepointId ?? 0;
  return { ...periodOf(periodType, Date.now()), periodType, showAccepted, salePointId };
}

/** The filter of this visit; what kind of orders it shows is remembered for the next one. */
function useFilter() {
  const dispatch = useDispatch();
  // Passed as a function, not called, so React runs it for the first render only.
  const [filter, setFilter] = useState(firstFilter);
  const change = (next: SaleOrderFilter): void => {
    const { periodType, showAccepted } = next;
    // Only these two fields are stored. Moving `periodEnd`, for instance, changes the filter of
    // this visit and dispatches nothing.
    if (periodType !== filter.periodType || showAccepted !== filter.showAccepted) {
      dispatch(setConfigWithPath(['saleOrderFilter'], { periodType, showAccepted }));
    }
    setFilter(next);
  };
  return { filter, change };
}

/** Orders that the back office took in advance, to be made into bills. */
export function SaleOrdersScreen() {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const buttonType = useHeaderButtonType();
  const { renderPageHeader } = useContext(TabbedPageHeaderContext);
  const { filter, change } = useFilter();
  const { saleOrders, loading, hasFailed, refetchOrders } = useSaleOrders(filter);
  const [isFiltering, setFiltering] = useState(false);
  // Keeps the id rather than the order, so after a new reading the details show the fresh data.
  const [selectedId, select] = useState<number | null>(null);
  // Undefined when nothing is chosen or the order is no longer in the list; the details are then
  // not rendered.
  const selected = saleOrders.find(({ orderId }) => orderId === selectedId);
  return (
    <div className={styles.page} data-testid="saleOrdersPage">
      {renderPageHeader({
        title: 'labels.orders.orders',
        actions: (
          <div className={styles.actions}>
            <RoundIconButton
              type={buttonType}
              icon="refresh"
              label="labels.settings.reloadData"
              onPress={() => void refetchOrders()}
            />
            <RoundIconButton
              type={buttonType}
              icon="filter-list"
              label="labels.kds.filter"
              onPress={() => setFiltering(true)}
            />
          </div>
        ),
      })}
      <SaleOrderList
        orders={saleOrders}
        loading={loading}
        hasFailed={hasFailed}
        refetchOrders={refetchOrders}
        onSelect={select}
      />
      <SaleOrderFilterDrawer
        open={isFiltering}
        onClose={() => setFiltering(false)}
        filter={filter}
        onFilterChange={change}
      />
      {selected && (
        <SaleOrderDetailModal
          saleOrder={selected}
          filter={filter}
          refetchOrders={refetchOrders}
          onClose={() => select(null)}
        />
      )}
    </div>
  );
}
