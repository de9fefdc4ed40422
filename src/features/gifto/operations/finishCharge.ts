import { messageOf } from '@/core/api/errors';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { moneyText } from '@/core/utils/money';
import { takesPayments } from '@/features/invoice/rules/stored';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice, InvoicePayment } from '@/features/invoice/types';
import { confirmApiWrittenPayment } from '@/features/payment/operations/confirmPayment';
import { goOn } from '@/features/payment/operations/goOn';
import { tellIfOverpaid } from '@/features/payment/operations/tellIfOverpaid';
import { amountsOf } from '@/features/payment/rules/amounts';
import { setGiftoAttemptResolved, setGiftoAttemptUnconfirmed } from '../actions';
import type { ChargedPayment } from '../types';

const without = (invoice: Invoice, { rowId }: InvoicePayment): Invoice => ({
  ...invoice,
  payments: invoice.payments.filter((each) => each.rowId !== rowId),
});

const hasPayment = (invoice: Invoice | undefined, { rowId }: InvoicePayment): boolean =>
  !!invoice?.payments.some((each) => each.rowId === rowId);

/**
 * The card has been charged: the payment gets onto its bill and into the shifts, once, whoever hears of it first. Only an
 * open attempt can be finished, and finishing takes it. False when the bill couldn't take the payment: the attempt stays,
 * and a retry brings the same payment again.
 */
export const finishCharge =
  (invoiceNo: number, payment: ChargedPayment): ThunkAction<Promise<boolean>> =>
  async (dispatch, getState) => {
    const attempt = getState().gifto.unconfirmedAttempts[invoiceNo];
    const held = selectInvoice(getState(), invoiceNo);
    // A bill that has ended elsewhere is looked at there.
    if (!takesPayments(held) || attempt?.rowId !== payment.rowId) return true;
    const { partialPayment, ...booked } = payment;
    const before = without(held, payment);
    dispatch(setGiftoAttemptResolved(invoiceNo));
    // All that counts has happened when this gives its promise.
    const booking = dispatch(confirmApiWrittenPayment(before, booked));
    const isBooked = hasPayment(selectInvoice(getState(), invoiceNo), payment);
    if (!isBooked) dispatch(setGiftoAttemptUnconfirmed(invoiceNo, attempt));
    let endInvoice = false;
    try {
      ({ endInvoice } = await booking);
    } catch (error) {
      const what = `Gifto payment ${payment.terminalTransactionId} row ${payment.rowId} on invoice ${invoiceNo}`;
      const state = isBooked ? 'added, but finishing it' : 'not added locally';
      void addPosErrorLog(`${what} ${state} failed: ${messageOf(error)}`);
    }
    if (!isBooked) {
      showToaster('labels.gifto.chargedNotSaved', { type: 'error' });
      return false;
    }
    if (partialPayment) {
      const i18nOptions = { charged: moneyText(payment.paymentSum), requested: moneyText(attempt.amount) };
      showToaster('labels.gifto.partialCharged', { type: 'warning', i18nOptions });
    }
    dispatch(goOn(invoiceNo, { ...amountsOf(before, payment.paymentSum), endInvoice }));
    // A charge that is tried again keeps its amount, whatever the bill has come to by then.
    dispatch(tellIfOverpaid(invoiceNo));
    return true;
  };
