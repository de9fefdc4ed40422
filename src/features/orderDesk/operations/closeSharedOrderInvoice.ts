import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { timeToSecond } from '@/core/utils/timeStamps';
import { changeInvoice } from '@/features/billing/operations/changeInvoice';
import { runWaitingDiscounts } from '@/features/billing/operations/discountRuns';
import { selectCashStep } from '@/features/config/selectors';
import { setting } from '@/features/config/settings';
import { selectNumberBlock } from '@/features/counters/selectors';
import { canCloseInvoice } from '@/features/invoice/rules/payments';
import { isShownElsewhere } from '@/features/invoice/rules/shownIn';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { mayEnd } from '@/features/payment/closing/ending';
import type { PrintOptions } from '@/features/printing/operations/printReceipt';
import { printReceiptByInvoice } from '@/features/printing/operations/printReceipt';
import { changeShifts } from '@/features/shifts/operations/changeShifts';
import { generatePaymentShiftObject, webPaymentShifts } from '@/features/shifts/rules/paymentChanges';
import { selectPosShift, selectShifts, selectWaiterShift } from '@/features/shifts/selectors';
import type { ShiftRecord } from '@/features/shifts/types';
import { selectActiveWaiter } from '@/features/waiter/selectors';

/** No receipt holds up the order behind it. */
export const printOrderReceipt =
  (invoiceNo: number, options?: PrintOptions): ThunkAction =>
  (dispatch) => {
    const kind = options?.isTempBill ? 'temp' : 'final';
    void addPosLog(`Printing ${kind} receipt for order invoice ${invoiceNo}`);
    dispatch(printReceiptByInvoice(invoiceNo, options)).catch((error) => {
      void addPosErrorLog(`The ${kind} receipt of order invoice ${invoiceNo} was not printed: ${error}`);
    });
  };

/** Orders may end while nobody is logged in: then the bill's own shift has made the sale. */
function sellersShift(state: RootState, { shift }: Invoice): ShiftRecord | undefined {
  const waiter = selectActiveWaiter(state);
  if (waiter) return selectWaiterShift(state, waiter.vxUserId);
  return shift ? selectShifts(state).find(({ isPosShift, shiftNo }) => !isPosShift && shiftNo === shift) : undefined;
}

/** A bill counts in the shifts in which it ends, and what was paid for it on the web with it. */
const countEnd =
  ({ payments }: Invoice, shifts: readonly ShiftRecord[]): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const [waiter, cashpoint] = [selectActiveWaiter(state), state.cashpoint.assigned];
    const records = shifts.map((shift) => generatePaymentShiftObject(shift, 0, 0, true, waiter ?? shift, cashpoint));
    dispatch(changeShifts([...records, ...webPaymentShifts(payments, records)]));
  };

/** Ends the bill of a web order. One that has ended already was counted then, and stays as it is. */
export const closeSharedOrderInvoice =
  (invoiceNo: number, skipFinalReceipt = false): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const header = selectInvoice(state, invoiceNo);
    if (!header || header.closed) return;
    const [own, till] = [sellersShift(state, header), selectPosShift(state)];
    dispatch(
      countEnd(
        header,
        [own, till].filter((shift) => shift !== undefined),
      ),
    );
    const closed = {
      closed: timeToSecond(),
      shift: own?.shiftNo ?? header.shift ?? 0,
      posShift: till?.shiftNo ?? header.posShift ?? 0,
      vxUserId: selectActiveWaiter(state)?.vxUserId ?? header.vxUserId,
    };
    dispatch(changeInvoice(closed, invoiceNo));
    const printsNothing = setting(state, 'printCheck').mode === 2;
    if (!skipFinalReceipt && !printsNothing) dispatch(printOrderReceipt(invoiceNo));
  };

/** Nothing is wanted of the bill any more, and nobody at another till is just changing it. */
export const mayEndByItself = (state: RootState, header: Invoice): boolean =>
  !header.closed &&
  canCloseInvoice(header, selectCashStep(state)) &&
  mayEnd(state, header) &&
  !isShownElsewhere(header, selectNumberBlock(state));

/** The same for a bill that may still lack money or a last word: then it stays open. Gives whether it has ended now. */
export const closeIfPaid =
  (invoiceNo: number, skipFinalReceipt = false): ThunkAction<boolean> =>
  (dispatch, getState) => {
    dispatch(runWaitingDiscounts(invoiceNo));
    const header = selectInvoice(getState(), invoiceNo);
    if (!header || !mayEndByItself(getState(), header)) return false;
    dispatch(closeSharedOrderInvoice(invoiceNo, skipFinalReceipt));
    return true;
  };
