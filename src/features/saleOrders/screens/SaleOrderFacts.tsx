/*
 * Lays out one sale order as labelled rows in two blocks and, separately, its state as a badge.
 * Both turn on the same test, whether `acceptanceDate` is filled, so the badge and the rows agree
 * about an order. Raw times go through `dayOf` and sums through `moneyText` before they reach
 * `InfoRow`. Nothing here holds state: what is shown follows from the order and from `isInList`.
 */
import dayjs from 'dayjs';
import { InfoRow } from '@/components/rows/InfoRow';
import { Badge } from '@/components/small/Badge';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { DATE_FORMAT } from '@/core/constants/formats';
import { moneyText } from '@/core/utils/money';
import { useTranslate } from '@/translations/useTranslate';
import type { SaleOrder } from '../types';

/**
 * The blocks stand side by side while two columns of 240px and the gap fit; in a narrower place
 * the second drops below the first.
 */
const useStyles = makeThemedStyles(({ sizing }) => ({
  columns: {
    display: 'grid',
    columnGap: sizing.spacing[60],
    gridTemplateColumns: 'repeat(auto-fit, minmax(240px, 1fr))',
    alignItems: 'start',
    width: '100%',
  },
}));

/**
 * The test comes first because `dayjs(undefined)` means the present moment: a missing date would
 * be shown as today.
 */
const dayOf = (time: string | null | undefined): string => (time ? dayjs(time).format(DATE_FORMAT) : '');

export function SaleOrderBadge({ order: { acceptanceDate } }: { order: SaleOrder }) {
  const translate = useTranslate();
  return acceptanceDate ? (
    <Badge type="success" label={translate('labels.orders.accepted')} />
  ) : (
    <Badge type="warning" label={translate('labels.orders.newOrder')} />
  );
}

/** Who ordered, for when, and how much of it is paid. In the list the day of delivery counts, in the details the bill. */
export function SaleOrderFacts({ order, isInList = false }: { order: SaleOrder; isInList?: boolean }) {
  const styles = useStyles();
  const isAccepted = !!order.acceptanceDate;
  // A `paidSum` of 0 is shown as an amount, while null or undefined gives no value. `totalSum`
  // differs: when missing it is shown as 0.
  const { relatedInvoice, paidSum } = order;
  // Built once because its place varies: above the user's name in the list, below it in the
  // details. The two conditions exclude each other, so it appears once.
  const information = <InfoRow label="labels.orders.info" value={order.information} />;
  return (
    <div className={styles.columns}>
      <div>
        <InfoRow label="labels.orders.client" value={order.clientName} />
        <InfoRow label="labels.orders.orderDate" value={dayOf(order.orderDate)} />
        <InfoRow label="labels.orders.dueDate" value={dayOf(order.dueDate)} />
        {isInList && <InfoRow label="labels.orders.deliveryDate" value={dayOf(order.deliveryDate)} />}
        {isAccepted && <InfoRow label="labels.orders.accepted" value={dayOf(order.acceptanceDate)} />}
        {isInList && information}
        <InfoRow label={isAccepted ? 'labels.orders.acceptor' : 'labels.orders.creatorName'} value={order.userName} />
        {!isInList && information}
        {!isInList && isAccepted && (
          <InfoRow label="labels.orders.relatedInvoiceNo" value={relatedInvoice ? String(relatedInvoice) : null} />
        )}
      </div>
      <div>
        <InfoRow isStrong label="labels.orders.sum" value={moneyText(order.totalSum ?? 0)} />
        <InfoRow
          label="labels.orders.paid"
          value={paidSum === null || paidSum === undefined ? null : moneyText(paidSum)}
        />
      </div>
    </div>
  );
}
