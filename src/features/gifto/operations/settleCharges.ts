import { messageOf } from '@/core/api/errors';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { OpenQuestion } from '@/core/outbox/openQuestions';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { moneyText } from '@/core/utils/money';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import { findInvoice } from '@/features/invoice/operations/readInvoice';
import { takesPayments } from '@/features/invoice/rules/stored';
import { selectInvoice } from '@/features/invoice/selectors';
import type { InvoicePayment } from '@/features/invoice/types';
import { shownPayment } from '@/features/payment/entry/shownPayment';
import { printReceiptByInvoice } from '@/features/printing/operations/printReceipt';
import { changeShifts } from '@/features/shifts/operations/changeShifts';
import { buildPaymentShifts } from '@/features/shifts/rules/paymentChanges';
import { selectShifts } from '@/features/shifts/selectors';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { setGiftoAttemptResolved } from '../actions';
import { selectOpenCharges, selectUnconfirmedGiftoAttempt } from '../selectors';
import { finishCharge } from './finishCharge';
import { underWay } from './underWay';

const complain =
  (invoiceNo: number) =>
  (error: unknown): void =>
    void addPosErrorLog(`The Gifto charge of invoice ${invoiceNo} is still open: ${messageOf(error)}`);

const isOver = (state: RootState, invoiceNo: number): boolean => !takesPayments(selectInvoice(state, invoiceNo));

/** Nobody has seen the payment come, and the guest still waits for the receipt of a bill that it ended. */
const showRecovered =
  ({ invoiceNo, paymentSum }: InvoicePayment): ThunkAction =>
  (dispatch, getState) => {
    const subMessage = `#${invoiceNo}: ${moneyText(paymentSum)}`;
    showToaster('labels.hardware.adyenPendingPayment.paymentRecovered', {
      type: 'success',
      untilRead: true,
      subMessage,
    });
    if (!selectInvoice(getState(), invoiceNo)?.closed) return;
    dispatch(printReceiptByInvoice(invoiceNo)).catch((error) => {
      void addPosErrorLog(`The receipt of invoice ${invoiceNo} was not printed: ${messageOf(error)}`);
    });
  };

/** A charge had no answer, and the back office's copy of the bill has the payment. While it is asked its answer counts. */
export const settleByCopy =
  (invoiceNo: number): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const attempt = selectUnconfirmedGiftoAttempt(state, invoiceNo);
    if (!attempt || underWay().invoiceNo === invoiceNo || isOver(state, invoiceNo)) return;
    // The shifts are those of whoever works here.
    if (!selectActiveWaiter(state)) return;
    const payment = selectInvoice(state, invoiceNo)?.payments.find(({ rowId }) => rowId === attempt.rowId);
    if (!payment) return;
    const isShown = !!shownPayment(invoiceNo);
    dispatch(finishCharge(invoiceNo, payment)).then(
      (isDone) => isDone && !isShown && dispatch(showRecovered(payment)),
      complain(invoiceNo),
    );
  };

/** The card was charged from here, and the bill needs nothing more from this till: it only counts in the shifts. */
export const countInShifts =
  ({ paymentSum, paymentType }: InvoicePayment): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const [waiter, cashpoint] = [selectActiveWaiter(state), state.cashpoint.assigned];
    const changes = buildPaymentShifts(selectShifts(state), paymentSum, paymentType, false, waiter, cashpoint);
    dispatch(changeShifts(changes));
  };

/** Nobody opens the bill here any more to find out. Rejects while it can't be looked at. */
const lookElsewhere =
  (invoiceNo: number): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const found = await withTimeLimit(ANSWER_TIME_LIMIT, () => findInvoice(invoiceNo));
    if (found?.isOpen) throw new Error('The bill is still to come');
    const attempt = selectUnconfirmedGiftoAttempt(getState(), invoiceNo);
    if (!attempt || underWay().invoiceNo === invoiceNo) return;
    const payment = found?.invoice.payments?.find(({ rowId }) => rowId === attempt.rowId);
    dispatch(setGiftoAttemptResolved(invoiceNo));
    if (payment) {
      dispatch(countInShifts(payment));
      return;
    }
    const { amount, cardLast4: card } = attempt;
    void addPosErrorLog(
      `Gifto attempt given up: invoice ${invoiceNo} has ended without it, card XXXX ${card}, ${amount}`,
    );
    const i18nOptions = { invoiceNo, card, amount: moneyText(amount) };
    showToaster('labels.gifto.leftOpen', { type: 'error', untilRead: true, i18nOptions });
  };

/** Charges without an answer whose bills have ended at another till meanwhile. */
export const chargesOfEndedBills: OpenQuestion = {
  about: 'The Gifto charge',
  waiting: (state) =>
    // The shifts are those of whoever works here.
    selectActiveWaiter(state) ? selectOpenCharges(state).filter((invoiceNo) => isOver(state, invoiceNo)) : [],
  look: lookElsewhere,
};
