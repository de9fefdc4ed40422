import type { ThunkAction } from '@/core/store/thunk';
import { actionTime } from '@/core/utils/timeStamps';
import { changeInvoiceAndCharge } from '@/features/billing/operations/changeInvoice';
import { takesPayments } from '@/features/invoice/rules/stored';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { changeShifts } from '@/features/shifts/operations/changeShifts';
import { buildPaymentShifts, webPaymentShifts } from '@/features/shifts/rules/paymentChanges';
import { selectShifts } from '@/features/shifts/selectors';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { isSettled, mayEnd } from './ending';

/** A bill counts in the shifts in which it ends, and what was paid for it on the web with it. */
const countEnd =
  ({ payments }: Invoice): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    // A signature may come after the waiter who took the money has left.
    const seller = selectActiveWaiter(state) ?? payments.at(-1) ?? null;
    const records = buildPaymentShifts(selectShifts(state), 0, 0, true, seller, state.cashpoint.assigned);
    dispatch(changeShifts([...records, ...webPaymentShifts(payments, records)]));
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
    // One that has ended at another till counts there.
    if (isEnding && takesPayments(held)) dispatch(countEnd(held));
  };
