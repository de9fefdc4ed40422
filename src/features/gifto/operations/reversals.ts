import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { systemClock } from '@/core/utils/clock';
import { findInvoice } from '@/features/invoice/operations/readInvoice';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice, InvoicePayment } from '@/features/invoice/types';
import { cancelInvoicePayment } from '@/features/payment/operations/cancelInvoicePayment';
import { askingForMoney } from '@/features/paymentTypes/askingForMoney';
import { reverseGifto } from '../api';
import type { GiftoCreditResult } from '../rules/creditResults';
import type { GiftoError } from '../rules/errors';
import {
  GIFTO_IN_PROGRESS,
  GIFTO_PAYMENT_NOT_FOUND,
  getGiftoError,
  giftoErrorText,
  isGiftoReversalRefused,
} from '../rules/errors';
import { buildGiftoCreditPayment } from '../rules/payments';

const LOOK_AGAIN_AFTER = 10_000;

/** Its message is what the cashier reads. */
export class GiftoReversalError extends Error {
  override name = 'GiftoReversalError';
  constructor(
    readonly payment: InvoicePayment,
    readonly reason: GiftoError,
  ) {
    super(giftoErrorText(reason, false));
  }
}

/** Returns the money of one payment to its card. */
async function returnMoney(invoiceNo: number, payment: InvoicePayment, skipDbActions: boolean): Promise<void> {
  const { rowId, paymentSum, terminalTransactionId: giftoPaymentId } = payment;
  if (!giftoPaymentId) throw new GiftoReversalError(payment, { errorCode: GIFTO_PAYMENT_NOT_FOUND });
  const about = `row ${rowId} payment ${giftoPaymentId} sum ${paymentSum} skipDbActions ${skipDbActions}`;
  const what = `Gifto reversal invoice ${invoiceNo} ${about}`;
  const isDone = await askingForMoney().run(async () => {
    try {
      await reverseGifto({ invoiceNo, rowId, giftoPaymentId, skipDbActions });
      void addPosLog(`${what}: reversed`);
      return true;
    } catch (error) {
      const reason = getGiftoError(error);
      void addPosErrorLog(`${what}: ${reason.errorCode}`);
      throw new GiftoReversalError(payment, reason);
    }
  });
  if (!isDone) throw new GiftoReversalError(payment, { errorCode: GIFTO_IN_PROGRESS });
}

const isOnBill = (invoice: Partial<Pick<Invoice, 'payments'>> | undefined, { rowId }: InvoicePayment): boolean =>
  !!invoice?.payments?.some((each) => each.rowId === rowId);

/** After an answer that says nothing: the back office takes a payment that went back off its copy of the bill. */
const hasGoneBack =
  (invoiceNo: number, payment: InvoicePayment, { errorCode }: GiftoError): ThunkAction<Promise<boolean>> =>
  async () => {
    if (isGiftoReversalRefused(errorCode)) return false;
    const found = await findInvoice(invoiceNo);
    return !!found?.isOpen && !isOnBill(found.invoice, payment);
  };

/** Off the bill and out of the shifts, once. */
const book = (invoiceNo: number, payment: InvoicePayment) =>
  cancelInvoicePayment({ invoiceNo }, payment, { skipServerRequest: true, returned: payment });

/** The cashier was told that it failed, and nobody could look whether it did: as soon as somebody can, it is booked. */
const lookLater =
  (invoiceNo: number, payment: InvoicePayment, reason: GiftoError): ThunkAction =>
  (dispatch) => {
    const look = async (): Promise<void> => {
      try {
        if (await dispatch(hasGoneBack(invoiceNo, payment, reason))) await dispatch(book(invoiceNo, payment));
      } catch {
        systemClock.setTimeout(() => void look(), LOOK_AGAIN_AFTER);
      }
    };
    systemClock.setTimeout(() => void look(), LOOK_AGAIN_AFTER);
  };

/** Returns a payment of an open bill to its card, and takes it off the bill. */
export const reverseGiftoPayment =
  ({ invoiceNo }: Pick<Invoice, 'invoiceNo'>, payment: InvoicePayment): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    // Another till may have returned it, and has booked that.
    if (!isOnBill(selectInvoice(getState(), invoiceNo), payment)) return;
    try {
      await returnMoney(invoiceNo, payment, false);
    } catch (error) {
      if (!(error instanceof GiftoReversalError)) throw error;
      const { reason } = error;
      const isReturned = await dispatch(hasGoneBack(invoiceNo, payment, reason)).catch(() => {
        dispatch(lookLater(invoiceNo, payment, reason));
        return false;
      });
      if (!isReturned) throw error;
    }
    await dispatch(book(invoiceNo, payment));
  };

/**
 * Returns payments of a closed bill to their cards, one after the other; each tells how it went. What went back is kept at
 * once, until a credit invoice has booked it: a till that dies before the next one must not pay the guest again.
 */
export const reverseClosedGiftoPayments =
  (invoiceNo: number, payments: readonly InvoicePayment[]): ThunkAction<Promise<GiftoCreditResult[]>> =>
  async (dispatch) => {
    const results: GiftoCreditResult[] = [];
    for (const payment of payments) {
      try {
        await returnMoney(invoiceNo, payment, true);
        dispatch({ type: 'Gifto/RETURNED', invoiceNo, payment: buildGiftoCreditPayment(payment) });
        results.push({ payment, ok: true });
      } catch (error) {
        if (!(error instanceof GiftoReversalError)) throw error;
        results.push({ payment, ok: false, reason: error.reason });
      }
    }
    return results;
  };
