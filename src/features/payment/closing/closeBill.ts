import type { ThunkAction } from '@/core/store/thunk';
import { actionTime } from '@/core/utils/timeStamps';
import { changeInvoiceAndCharge } from '@/features/billing/operations/changeInvoice';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { changeShifts } from '@/features/shifts/operations/changeShifts';
import { buildPaymentShifts, webPaymentShifts } from '@/features/shifts/rules/paymentChanges';
import { selectShifts } from '@/features/shifts/selectors';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { isSettled, mayCloseAtOnce, mayEnd } from './ending';

/** Web payments count in the shifts in which their bill ends. */
const countWebPayments =
  ({ payments }: Invoice): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const [waiter, cashpoint] = [selectActiveWaiter(state), state.cashpoint.assigned];
    const records = buildPaymentShifts(selectShifts(state), 0, 0, false, waiter, cashpoint);
    dispatch(changeShifts(webPaymentShifts(payments, records)));
  };

/** Writes the answers of the closing dialog into the bill, and ends it where its payment didn't. */
export const closeBill =
  (invoiceNo: number, answers: Partial<Invoice>): ThunkAction =>
  (dispatch, getState) => {
    const held = selectInvoice(getState(), invoiceNo);
    if (!held) return;
    const changed = Object.entries(answers).filter(([field, value]) => held[field as keyof Invoice] !== value);
    const edit: Partial<Invoice> = Object.fromEntries(changed);
    // Signed, it is over, though another till may have given money back meanwhile: its cashier reads that.
    const isOver = !!edit.zatcaQr || isSettled(getState(), held);
    const isEnding = !held.closed && isOver && mayEnd(getState(), { ...held, ...edit });
    if (isEnding) edit.closed ??= actionTime();
    else if (!held.closed) delete edit.closed;
    if (Object.keys(edit).length > 0) dispatch(changeInvoiceAndCharge(edit, invoiceNo));
    // A payment that could end the bill at once has counted them, and only waits for the client's bonus.
    if (isEnding && !mayCloseAtOnce(getState(), invoiceNo)) dispatch(countWebPayments(held));
  };
