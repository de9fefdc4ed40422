import { addPosLog } from '@/core/log/appLogger';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import type { BookRefund } from '@/features/billing/reversal/operations/creditInvoice';
import { takePaymentId } from '@/features/counters/operations/rowIds';
import { selectInvoice } from '@/features/invoice/selectors';
import type { InvoicePayment } from '@/features/invoice/types';
import { confirmPayment } from '@/features/payment/operations/confirmPayment';
import { buildPaymentShifts } from '@/features/shifts/rules/paymentChanges';
import { selectShifts } from '@/features/shifts/selectors';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { bookedHere } from '../rules/payments';
import type { GiftoCreditPayment } from '../types';

/** Writes money that went back to a card onto the credit invoice: it is there when this gives its promise. */
const addGiftoCreditPayment =
  (invoiceNo: number, credit: GiftoCreditPayment): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const rowId = dispatch(takePaymentId());
    const state = getState();
    const invoice = selectInvoice(state, invoiceNo);
    if (!invoice) throw new Error(`There is no invoice ${invoiceNo}`);
    const [waiter, cashpoint] = [selectActiveWaiter(state), state.cashpoint.assigned];
    const payment: InvoicePayment = { ...bookedHere(state, invoiceNo), ...credit, rowId };
    const { paymentSum, paymentType } = payment;
    const shifts = buildPaymentShifts(selectShifts(state), paymentSum, paymentType, false, waiter, cashpoint);
    await dispatch(confirmPayment(invoice, payment, shifts, false));
    const what = `Gifto refund row ${rowId} payment ${credit.terminalTransactionId} sum ${paymentSum}`;
    void addPosLog(`${what} added to credit invoice ${invoiceNo}`);
  };

const book =
  (credited: number, credit: GiftoCreditPayment): BookRefund =>
  (creditInvoiceNo) =>
  async (dispatch, getState) => {
    const booking = dispatch(addGiftoCreditPayment(creditInvoiceNo, credit));
    const { terminalTransactionId } = credit;
    const payments = selectInvoice(getState(), creditInvoiceNo)?.payments ?? [];
    // In the same breath: a till that dies knows either both or neither.
    if (payments.some((payment) => payment.terminalTransactionId === terminalTransactionId)) {
      dispatch({ type: 'Gifto/RETURN_BOOKED', invoiceNo: credited, payment: credit });
    }
    await booking;
  };

/** What has gone back to cards for a closed bill, and stands on no credit invoice yet. */
export const giftoRefunds = ({ gifto }: RootState, credited: number): BookRefund[] =>
  (gifto.returned[credited] ?? []).map((credit) => book(credited, credit));
