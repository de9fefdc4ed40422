/*
 * Shows what was sold in a shift, with a row for each sold item. Numbers, times and totals come
 * from the sale report; the shift record only tells whether this is a POS shift, which has no
 * waiter line.
 */
import { useSelector } from '@/core/store/hooks';
import { moneyText } from '@/core/utils/money';
import { precisionRound } from '@/core/utils/numbers';
import type { ShiftRecord, ShiftSaleReport } from '@/features/shifts/types';
import { useCashpointName, userName } from '../names';
import type { Figure } from './ReportLayout';
import { ReportLayout, timeOrDash } from './ReportLayout';

export function ShiftSalesReportView({ shift, report }: { shift: ShiftRecord; report: ShiftSaleReport }) {
  const waiter = useSelector((state) => userName(state, report.vxUserId));
  const cashpoint = useCashpointName(report.cashpointId);
  const ofWaiter: Figure[] = shift.isPosShift ? [] : [['labels.shifts.shiftReport.waiter', waiter]];
  // Items are keyed by their position, which suits rows that hold no state. A missing unit would
  // leave a space after the quantity, so the text is trimmed. Missing invoice counts show as 0.
  return (
    <ReportLayout
      figures={[
        ...ofWaiter,
        ['labels.shifts.shiftReport.cashpoint', cashpoint],
        ['labels.shifts.shiftReport.shift', report.shiftNo],
        ['labels.shifts.shiftReport.opened', timeOrDash(report.opened)],
        ['labels.shifts.shiftReport.closed', timeOrDash(report.closed)],
      ]}
      boxes={[
        ['labels.shifts.shiftReport.invoiceCount', report.invoiceCount ?? 0],
        ['labels.shifts.shiftReport.totalSaleSum', moneyText(report.totalSum)],
      ]}
      rows={report.soldItems.map(({ productName, productQty, mainUnit, salesSum }, index) => ({
        key: `${index}`,
        name: productName,
        amount: `${precisionRound(productQty, 2)} ${mainUnit ?? ''}`.trim(),
        sum: moneyText(salesSum),
      }))}
    />
  );
}
