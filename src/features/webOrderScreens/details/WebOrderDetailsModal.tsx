/*
 * Shows one order, picked by its id: as a panel beside the list or, on a phone, as a full-height
 * dialog. The order is looked up in the store by that id, so both forms follow its current data,
 * and both combine the same WebOrderInfo and WebOrderActionButtons. They differ in the head: the
 * dialog's title holds the badge and the time picker, which WebOrderInfo draws itself when it
 * isn't on a phone.
 */
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { ThemedText } from '@/components/text/ThemedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { selectWebOrders } from '@/features/webOrders/selectors';
import type { WebOrder } from '@/features/webOrders/types';
import { DeliveryPlatformBadge } from '../DeliveryPlatformBadge';
import { WebOrderActionButtons } from '../status/WebOrderActionButtons';
import { PreparationTimePicker } from './PreparationTimePicker';
import { WebOrderInfo } from './WebOrderInfo';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  panel: {
    display: 'flex',
    flexDirection: 'column',
    gap: sizing.spacing[40],
    borderRadius: sizing.borderRadius.md,
    height: '100%',
    minHeight: 0,
    padding: sizing.spacing[40],
    background: colors.backgroundColors.lighter,
  },
  info: { flex: 1, minHeight: 0, overflowY: 'auto', overscrollBehavior: 'contain' },
  title: { display: 'flex', alignItems: 'center', gap: sizing.spacing[30], width: '100%' },
  name: { flex: 1, minWidth: 0 },
}));

function WebOrderModalTitle({ order }: { order: WebOrder }) {
  const styles = useStyles();
  return (
    <div className={styles.title}>
      <DeliveryPlatformBadge platform={order.deliveryPlatform} />
      <ThemedText type="title" numberOfLines={1} style={styles.name}>
        {order.clientName}
      </ThemedText>
      <PreparationTimePicker order={order} />
    </div>
  );
}

interface DetailsProps {
  orderId: number | null;
  onClose: () => void;
}

/** The chosen order beside the list, or on a phone in front of it. */
export function WebOrderDetailsModal({ orderId, onClose }: DetailsProps) {
  // All hooks run before the first return, since React needs the same hooks in the same order on
  // every render.
  const styles = useStyles();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  // Undefined for a null id and for one that isn't in the list; both forms below have to cope with
  // that.
  const order = useSelector((state) => selectWebOrders(state).find((each) => each.orderId === orderId));
  if (orderId === null) return null;
  if (isMobile) {
    // Its order has joined another one, or isn't loaded yet: an empty dialog would only hide the list.
    if (!order) return null;
    // Keyed by the id, so another order mounts a new WebOrderInfo and an open dialog with
    // additional information doesn't carry over to it.
    return (
      <ConfirmModal
        visible
        title=""
        titleComponent={<WebOrderModalTitle order={order} />}
        alwaysShowClose
        onClose={onClose}
        customFooterComponent={<WebOrderActionButtons key={orderId} order={order} />}
        mobileModalProps={{ snapPoints: ['100%'], enableDynamicSizing: false }}
      >
        <WebOrderInfo key={orderId} order={order} />
      </ConfirmModal>
    );
  }
  // With an id but no matching order the panel stays as an empty box.
  return (
    <div className={styles.panel} data-testid="webOrderDetails">
      {order && (
        <>
          <div className={styles.info}>
            <WebOrderInfo key={orderId} order={order} />
          </div>
          <WebOrderActionButtons key={`buttons-${orderId}`} order={order} />
        </>
      )}
    </div>
  );
}
