/*
 * Shows the total of a bill and, while something is due, a highlighted row with the open amount.
 */
import { InfoRow } from '@/components/rows/InfoRow';
import { Badge } from '@/components/small/Badge';
import { moneyText } from '@/core/utils/money';
import { useTranslate } from '@/translations/useTranslate';
import type { OrderBill } from '../useOrderBill';

/** What the order costs, and what is left to pay of it. */
export function BillSums({ bill }: { bill: OrderBill | undefined }) {
  const translate = useTranslate();
  // Without a bill there are no sums to show, so the rows are left out.
  if (!bill) return null;
  const { sum, toPay } = bill;
  // For a sum of 20 with 0 to pay, the total carries this badge and stands alone; with 5 to pay,
  // the badge is missing and a second row shows the 5.
  const paid = toPay <= 0 && <Badge type="success" label={translate('labels.webOrders.paid')} />;
  return (
    <>
      <InfoRow label="labels.total" value={moneyText(sum)} badge={paid} />
      {toPay !== 0 && (
        <InfoRow
          isStrong
          label="labels.payment.toPay"
          value={moneyText(toPay)}
          badge={<Badge type="error" icon="error" />}
        />
      )}
    </>
  );
}
