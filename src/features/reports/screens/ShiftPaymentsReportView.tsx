/*
 * Turns one shift record into the payments report: its details and cash movements as figures,
 * invoice count and total sale as boxes, and a row for each payment line. The waiter, the
 * cashpoint and the payment types are looked up by hooks, while the amounts come from the record,
 * so the report follows whatever record it is given.
 */
import { useSelector } from '@/core/store/hooks';
import { moneyText, sumWithCurrencyString } from '@/core/utils/money';
import { expectedCash } from '@/features/shifts/rules/figures';
import type { ShiftRecord } from '@/features/shifts/types';
import { useTranslate } from '@/translations/useTranslate';
import { paymentLines, selectPaymentTypes } from '../figures';
import { useCashpointName, userName } from '../names';
import type { Figure } from './ReportLayout';
import { ReportLayout, timeOrDash } from './ReportLayout';

export function ShiftPaymentsReportView({ shift }: { shift: ShiftRecord }) {
  const translate = useTranslate();
  // Looked up for POS shifts too, since a hook can't be called conditionally; the name is then
  // left unused.
  const waiter = useSelector((state) => userName(state, shift.vxUserId));
  const cashpoint = useCashpointName(shift.cashpointId);
  const paymentTypes = useSelector(selectPaymentTypes);
  const { loadingWithCash, loadingWithBankcard, loadingWithX } = shift;
  // A POS shift gets no waiter line at all, not an empty one.
  const ofWaiter: Figure[] = shift.isPosShift ? [] : [['labels.shifts.shiftReport.waiter', waiter]];
  // A loading that is zero, null or missing gets no line. With 50 loaded in cash and 0 by
  // bankcard, only the cash line appears. The void count differs: it falls back to 0 and is shown
  // regardless.
  const loadings: Figure[] = [
    ...(loadingWithCash ? [['labels.shifts.loadingWithCash', moneyText(loadingWithCash)] as Figure] : []),
    ...(loadingWithBankcard ? [['labels.shifts.loadingWithBankcard', moneyText(loadingWithBankcard)] as Figure] : []),
    ...(loadingWithX ? [['labels.shifts.loadingWithX', moneyText(loadingWithX)] as Figure] : []),
  ];
  // The rows carry no amount, so the layout leaves out that column.
  return (
    <ReportLayout
      figures={[
        ...ofWaiter,
        ['labels.shifts.shiftReport.cashpoint', cashpoint],
        ['labels.shifts.shiftReport.shift', shift.shiftNo],
        ['labels.shifts.shiftReport.opened', timeOrDash(shift.opened)],
        ['labels.shifts.shiftReport.closed', timeOrDash(shift.closed)],
        ['labels.receipts.voidInvCount', shift.voidInvCount ?? 0],
        ['labels.receipts.voidInvSum', moneyText(shift.voidInvSum)],
        ['labels.shifts.cashInput', moneyText(shift.inputCash)],
        ['labels.shifts.cashOutput', moneyText(shift.outputCash)],
        ...loadings,
        ['labels.shifts.paymentsReport.moneyInDrawer', moneyText(expectedCash(shift))],
      ]}
      boxes={[
        ['labels.shifts.shiftReport.invoiceCount', shift.invoices ?? 0],
        ['labels.shifts.shiftReport.totalSaleSum', moneyText(shift.sale)],
      ]}
      rows={paymentLines(paymentTypes, shift, translate).map(({ key, title, sum }) => ({
        key: `${key}`,
        name: title,
        sum: sumWithCurrencyString(sum),
      }))}
    />
  );
}
