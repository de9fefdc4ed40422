import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { selectInvoice } from '@/features/invoice/selectors';
import type { InvoicePayment } from '@/features/invoice/types';
import { paymentFacts } from '@/features/paymentTypes/facts';
import type { Returning } from '@/features/paymentTypes/waysOfPaying';
import { openCharge, wayOfPaying, waysOfPaying } from '@/features/paymentTypes/waysOfPaying';
import type { PlainTranslationKey } from '@/translations/key';
import { translate } from '@/translations/translate';
import { cancelInvoicePayment } from './cancelInvoicePayment';

const paymentsOf = (state: RootState, invoiceNo: number): readonly InvoicePayment[] =>
  selectInvoice(state, invoiceNo)?.payments ?? [];

/** Whether a payment can be taken off its bill here. */
export const isPaymentDeletable = (state: RootState, payment: InvoicePayment): boolean =>
  wayOfPaying(state, payment.paymentType)?.mayGoBack?.(state, payment) ??
  !paymentFacts(payment.paymentType).isKeptByTaker;

/** The cashier opens the drawer when this is through. Meanwhile another till may have ended the bill, or paid the guest back. */
const handOver =
  (payment: InvoicePayment): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    if (await dispatch(cancelInvoicePayment(payment, payment))) return;
    const invoice = selectInvoice(getState(), payment.invoiceNo);
    const isOver = !invoice || invoice.own.isOverThere;
    throw new Error(
      translate(isOver ? 'labels.invoice.invoiceClosedFromAnotherPOS' : 'labels.paymentCancellation.cancelFail'),
    );
  };

/** Takes a payment off its bill: whoever took the money gives it back, else the cashier does. */
export const giveBack =
  (payment: InvoicePayment, returning: Returning): ThunkAction<Promise<void>> =>
  (dispatch, getState) => {
    const way = wayOfPaying(getState(), payment.paymentType);
    return dispatch(way?.giveBack ? way.giveBack(payment, returning) : handOver(payment));
  };

/** Why the bill can't be voided now, with the money that was paid on it. */
export function whyNotVoid(state: RootState, invoiceNo: number): PlainTranslationKey | null {
  if (openCharge(state, invoiceNo) !== null) return 'labels.gifto.otherPaymentLocked';
  const payments = paymentsOf(state, invoiceNo);
  for (const { typeId, whyNotVoid: refusalOf } of waysOfPaying()) {
    const own = payments.filter(({ paymentType }) => paymentType === typeId(state));
    const refusal = own.length > 0 && refusalOf?.(state, own);
    if (refusal) return refusal;
  }
  return null;
}

/**
 * Before a bill is voided: money that was taken by a service goes back there, one payment after the other. The first
 * that doesn't ends it, and the bill stays with what is left.
 */
export const giveBackBeforeVoid =
  (invoiceNo: number, returning: Returning): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    // What binds the bill has gone back already, or the bill couldn't be voided.
    const isTakenByService = ({ paymentType, paymentSum }: InvoicePayment) =>
      paymentSum > 0 && !paymentFacts(paymentType).bindsBill && !!wayOfPaying(getState(), paymentType)?.giveBack;
    for (const payment of paymentsOf(getState(), invoiceNo).filter(isTakenByService)) {
      await dispatch(giveBack(payment, returning));
    }
  };
