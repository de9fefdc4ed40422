/*
 * Shows the sale orders as a scrolling column of cards, together with the state of their reading.
 * Spinner, cards and failure message are decided independently, so old cards can stay in view
 * while a new reading runs or after it failed. A chosen card reports its order through `onSelect`.
 */
import { Button } from '@/components/buttons/Button';
import { Spinner } from '@/components/small/Spinner';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { SaleOrder } from '../types';
import { SaleOrderCard } from './SaleOrderCard';

/**
 * `minHeight: 0` lets the list become lower than its content inside a flex column; without it the
 * list would grow instead of scrolling.
 */
const useStyles = makeThemedStyles(({ sizing }, isMobile: boolean) => ({
  list: {
    display: 'flex',
    flex: 1,
    flexDirection: 'column',
    gap: sizing.spacing[20],
    minHeight: 0,
    padding: isMobile ? `0 ${sizing.spacing[30]}px` : 0,
    overflowY: 'auto',
    overscrollBehavior: 'contain',
  },
  middle: { display: 'flex', flexDirection: 'column', alignItems: 'center', gap: sizing.spacing[30] },
  none: { padding: sizing.spacing[60], fontStyle: 'italic' },
}));

interface SaleOrderListProps {
  orders: readonly SaleOrder[];
  loading: boolean;
  /**
   * May be true while `orders` is filled: the message with the retry button then stands below the
   * cards.
   */
  hasFailed: boolean;
  refetchOrders: () => Promise<void>;
  onSelect: (orderId: number) => void;
}

export function SaleOrderList({ orders, loading, hasFailed, refetchOrders, onSelect }: SaleOrderListProps) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  // Not yet the whole condition for the "no orders" text. After a failed first reading this is
  // true, but `hasFailed` holds the text back, since nothing is known about the orders then.
  const isEmpty = orders.length === 0 && !loading;
  return (
    <div className={styles.list} role="status" aria-busy={loading}>
      {loading && (
        <div className={styles.middle}>
          <Spinner size={24} />
        </div>
      )}
      {orders.map((order) => (
        <SaleOrderCard key={order.orderId} order={order} onSelect={onSelect} />
      ))}
      {isEmpty && !hasFailed && (
        <TranslatedText
          value="labels.orders.noOrders"
          size="lg"
          accent="secondary"
          textAlign="center"
          style={styles.none}
        />
      )}
      {hasFailed && (
        <div className={styles.middle}>
          <TranslatedText value="labels.networkNotAvailable" accent="error" />
          <Button type="secondary" label="labels.button.tryAgain" onPress={refetchOrders} />
        </div>
      )}
    </div>
  );
}
