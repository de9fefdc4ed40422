import dayjs from 'dayjs';
import type { ThunkAction } from '@/core/store/thunk';
import { numberToFixed } from '@/core/utils/numbers';
import { isReceiptPrinter } from '@/features/devices/rules/printers';
import type { ShiftRecord, ShiftSaleReport } from '@/features/shifts/types';
import { selectUser } from '@/features/users/selectors';
import { isRightToLeft } from '@/translations/direction';
import type { PlainTranslationKey } from '@/translations/key';
import { salesReportLayout34, salesReportLayout48, shiftSummaryLayout } from '../layout/defaults/slips';
import type { Keywords } from '../layout/keywords';
import { printableText } from '../layout/tokens';
import { SHORT_TIME } from '../receipt/times';
import { getNumberOfCashActionReceiptsToPrint } from '../rules/copies';
import type { Person } from './slip';
import { nameOf, printed, printSlip, slipPrinter, tillName } from './slip';

interface ShiftFigures {
  /** What was taken by each way of paying, as the shift's own code words it. */
  paymentsForPrinter: readonly { '{action}': string; '{amount}': string }[];
  shift: ShiftRecord;
  inputCash: number;
  outputShiftCash: number;
  waiter: Person | null;
  voidInvCount: number;
  voidInvSum: number;
}

const timeText = (time: string | null | undefined): string => (time ? dayjs(time).format(SHORT_TIME) : '-');

/** An Arabic one ends on the left, where its colon or blank would part it from the figure. */
const figureName = (text: string): string => (isRightToLeft(text) ? text.replace(/:? *$/, '') : text);

const count = (key: PlainTranslationKey, value: number): Keywords => ({
  '{action}': printed(key),
  '{amount}': String(value),
});

const sum = (key: PlainTranslationKey, value: number): Keywords => ({
  '{action}': figureName(printed(key)),
  '{amount}': numberToFixed(value),
});

/** Money that clients put on their cards; nothing of a way that nobody took. */
const cardLoadings = ({ loadingWithCash, loadingWithBankcard, loadingWithX }: ShiftRecord): Keywords[] => [
  ...(loadingWithCash ? [sum('labels.shifts.loadingWithCash', loadingWithCash)] : []),
  ...(loadingWithBankcard ? [sum('labels.shifts.loadingWithBankcard', loadingWithBankcard)] : []),
  ...(loadingWithX ? [sum('labels.shifts.loadingWithX', loadingWithX)] : []),
];

const takings = ({ shift, voidInvCount, voidInvSum, inputCash, outputShiftCash }: ShiftFigures): Keywords[] => [
  count('labels.shifts.invoiceCount', shift.invoices),
  sum('labels.receipts.turnover', shift.sale),
  count('labels.receipts.voidInvCount', voidInvCount),
  sum('labels.receipts.voidInvSum', voidInvSum),
  sum('labels.shifts.cashInput', inputCash),
  sum('labels.shifts.cashOutput', outputShiftCash),
  ...cardLoadings(shift),
];

const printShift =
  (title: PlainTranslationKey, until: string, { shift, waiter }: ShiftFigures, shiftData: Keywords[]): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const name = printed(title);
    const keywords = {
      '{ActionName}': name,
      '{POS}': tillName(state),
      '{time}': `${timeText(shift.opened)} - ${until}`,
      '{server}': `${printed('labels.posActions.waiter')}: ${nameOf(waiter)}`,
      '{shift}': `${printed('labels.shifts.shift')}: ${shift.shiftNo}`,
      shiftData,
    };
    const copies = getNumberOfCashActionReceiptsToPrint(state);
    dispatch(printSlip({ layout: shiftSummaryLayout, keywords, name, copies }));
  };

export interface ShiftEnd extends ShiftFigures {
  /** The cash that should be there. */
  correctSum: number;
  difference: number;
}

export const printShiftEndReceipt = (figures: ShiftEnd): ThunkAction =>
  printShift('labels.shifts.shiftEnd', dayjs().format(SHORT_TIME), figures, [
    ...takings(figures),
    ...figures.paymentsForPrinter,
    sum('labels.shifts.rightSum', figures.correctSum),
    sum('labels.shifts.insertedCash', figures.shift.userCash),
    sum('labels.shifts.difference', figures.difference),
  ]);

export const printShiftPaymentReceipt = (figures: ShiftFigures & { moneyInDrawer: number }): ThunkAction =>
  printShift(
    'labels.shifts.paymentsReport.title',
    dayjs(figures.shift.closed ?? undefined).format(SHORT_TIME),
    figures,
    [
      ...takings(figures),
      sum('labels.shifts.paymentsReport.moneyInDrawer', figures.moneyInDrawer),
      ...figures.paymentsForPrinter,
    ],
  );

/** What a shift sold, product by product. */
export const printShiftReportReceipt =
  (report: ShiftSaleReport): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const choice = slipPrinter(state);
    if (!choice) return;
    const till = state.cashpoint.cashPoints.find(({ cashpointId }) => cashpointId === report.cashpointId);
    const user = selectUser(state, report.vxUserId);
    const name = printed('labels.shifts.shiftReport.shifts');
    const keywords = {
      '{ActionName}': name,
      '{time}': dayjs().format(SHORT_TIME),
      '{waiter}': printed('labels.shifts.shiftReport.waiter') + nameOf(user),
      '{POS}': `${printed('labels.shifts.shiftReport.cashpoint')}${till?.cashpointName ?? '-'} (${till?.cashpointId ?? '-'})`,
      '{shiftNo}': printed('labels.shifts.shiftReport.shift') + report.shiftNo,
      '{opened}': printed('labels.shifts.shiftReport.opened') + timeText(report.opened),
      '{closed}': printed('labels.shifts.shiftReport.closed') + timeText(report.closed),
      '{invoiceCount}': `${printed('labels.shifts.shiftReport.invoiceCount').trimEnd()} ${report.invoiceCount ?? 0}`,
      '{totalSaleTitle}': figureName(printed('labels.shifts.shiftReport.totalSaleSum')),
      '{totalSaleSum}': numberToFixed(report.totalSum),
      reportRows: report.soldItems.map(({ productName, productQty, salesSum }) => ({
        '{productName}': printableText(productName),
        '{quantity}': numberToFixed(productQty),
        '{sale}': numberToFixed(salesSum),
      })),
    };
    const layout = isReceiptPrinter(choice.printer) ? salesReportLayout48 : salesReportLayout34;
    dispatch(printSlip({ layout, keywords, name }));
  };
