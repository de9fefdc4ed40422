import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice, InvoicePayment } from '@/features/invoice/types';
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
import { hasGoneBack } from './hasGoneBack';
import { bookReturn, forgetReturn, noteReturn } from './openReturns';
import { underWay } from './underWay';

/** Its message is what the cashier reads. */
class GiftoReversalError extends Error {
  override name = 'GiftoReversalError';
  constructor(
    readonly payment: InvoicePayment,
    readonly reason: GiftoError,
  ) {
    super(giftoErrorText(reason, false));
  }
}

/** Returns the money of one payment to its card. `note` writes down that this is about to happen. */
async function returnMoney(
  invoiceNo: number,
  payment: InvoicePayment,
  skipDbActions: boolean,
  note?: () => Promise<void>,
): Promise<void> {
  const { rowId, paymentSum, terminalTransactionId: giftoPaymentId } = payment;
  if (!giftoPaymentId) throw new GiftoReversalError(payment, { errorCode: GIFTO_PAYMENT_NOT_FOUND });
  const about = `row ${rowId} payment ${giftoPaymentId} sum ${paymentSum} skipDbActions ${skipDbActions}`;
  const what = `Gifto reversal invoice ${invoiceNo} ${about}`;
  const isDone = await askingForMoney().run(async () => {
    underWay().returning = rowId;
    try {
      await note?.();
      await reverseGifto({ invoiceNo, rowId, giftoPaymentId, skipDbActions });
      void addPosLog(`${what}: reversed`);
      return true;
    } catch (error) {
      const reason = getGiftoError(error);
      void addPosErrorLog(`${what}: ${reason.errorCode}`);
      throw new GiftoReversalError(payment, reason);
    } finally {
      underWay().returning = null;
    }
  });
  if (!isDone) throw new GiftoReversalError(payment, { errorCode: GIFTO_IN_PROGRESS });
}

/** Once a first try may have gone through, only Gifto's own no says that nothing went back. */
const isRefused = ({ errorCode }: GiftoError, isFirst: boolean): boolean =>
  isFirst ? isGiftoReversalRefused(errorCode) : errorCode === 'GIFTO_REJECTED';

/** The same for an open bill: until it is clear what became of it the till keeps that in mind. */
const returnFromOpenBill =
  (payment: InvoicePayment): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    let isFirst = true;
    const note = () => {
      isFirst = !getState().gifto.returning[payment.rowId];
      return dispatch(noteReturn(payment));
    };
    try {
      await returnMoney(payment.invoiceNo, payment, false, note);
    } catch (error) {
      if (error instanceof GiftoReversalError && isRefused(error.reason, isFirst)) dispatch(forgetReturn(payment));
      throw error;
    }
  };

/** Returns a payment of an open bill to its card, and takes it off the bill. */
export const reverseGiftoPayment =
  ({ invoiceNo }: Pick<Invoice, 'invoiceNo'>, payment: InvoicePayment): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const held = selectInvoice(getState(), invoiceNo)?.payments ?? [];
    // Another till may have returned it, and has booked that.
    if (!held.some(({ rowId }) => rowId === payment.rowId)) return;
    try {
      await dispatch(returnFromOpenBill(payment));
    } catch (error) {
      // The answer may have got lost on its way. Where nobody can tell that now, the till goes on looking.
      const isOpen = !!getState().gifto.returning[payment.rowId];
      if (!isOpen || !(await hasGoneBack(payment).catch(() => false))) throw error;
    }
    await dispatch(bookReturn(payment));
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
