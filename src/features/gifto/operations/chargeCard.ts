import { messageOf } from '@/core/api/errors';
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { moneyText } from '@/core/utils/money';
import { incrementPaymentRowId } from '@/features/counters/operations/rowIds';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice, InvoicePayment } from '@/features/invoice/types';
import { setRoomChargePending } from '@/features/payment/actions';
import { askingForMoney } from '@/features/paymentTypes/askingForMoney';
import { translate } from '@/translations/translate';
import { setGiftoAttemptResolved, setGiftoAttemptUnconfirmed } from '../actions';
import { redeemGifto } from '../api';
import type { GiftoError } from '../rules/errors';
import {
  GIFTO_IN_PROGRESS,
  GIFTO_NOT_SENT,
  getGiftoError,
  isDefinitiveGiftoRefusal,
  isUnknownGiftoOutcome,
} from '../rules/errors';
import { bookedHere } from '../rules/payments';
import { selectUnconfirmedGiftoAttempt } from '../selectors';
import type { ChargedPayment, GiftoAttempt, GiftoCard, GiftoCharge } from '../types';
import { finishCharge } from './finishCharge';
import { hasGoneBack } from './hasGoneBack';
import { countInShifts } from './settleCharges';
import { underWay } from './underWay';
import { writtenDown } from './writtenDown';

/** The disk knows that the card may be charged before the back office is asked to. */
const noteAttempt =
  (invoiceNo: number, { pan }: GiftoCard, amount: number): ThunkAction<Promise<GiftoAttempt>> =>
  async (dispatch) => {
    const rowId = await dispatch(incrementPaymentRowId());
    const attempt = { rowId, cardLast4: pan.slice(-4), amount, sentAt: Date.now() };
    dispatch(setGiftoAttemptUnconfirmed(invoiceNo, attempt));
    await writtenDown(`A Gifto charge of invoice ${invoiceNo}`);
    return attempt;
  };

const handleFailure =
  (invoiceNo: number, { rowId }: GiftoAttempt, mayBeCharged: boolean, error: unknown): ThunkAction<GiftoError> =>
  (dispatch) => {
    const failure = getGiftoError(error);
    const { errorCode } = failure;
    const saysNothing = mayBeCharged && errorCode === GIFTO_NOT_SENT;
    if (isDefinitiveGiftoRefusal(errorCode) && !saysNothing) dispatch(setGiftoAttemptResolved(invoiceNo));
    else if (isUnknownGiftoOutcome(errorCode)) {
      void addPosLog(`Gifto payment outcome unknown for invoice ${invoiceNo}, row ${rowId}`);
    }
    return failure;
  };

/** The bill was heard of since the card was to be charged, and lacks the payment. That may also be news from before it. */
const isMissed = (before: Invoice | undefined, bill: Invoice | undefined, { rowId }: GiftoCharge): boolean =>
  bill?.own.knownTime !== before?.own.knownTime && !bill?.payments.some((each) => each.rowId === rowId);

const returned = ({ card, paymentSum }: InvoicePayment): GiftoError => ({
  errorCode: 'GIFTO_RETURNED',
  text: translate('labels.gifto.reversal.resultReturned', { card: card ?? '', sum: moneyText(paymentSum) }),
});

const charge =
  (invoiceNo: number, card: GiftoCard, amount: number): ThunkAction<Promise<GiftoError | null>> =>
  async (dispatch, getState) => {
    if (!getState().offline.online) return { errorCode: GIFTO_NOT_SENT };
    const open = selectUnconfirmedGiftoAttempt(getState(), invoiceNo);
    let attempt = open;
    // The first try may have gone through.
    let mayBeCharged = !!open;
    try {
      attempt ??= await dispatch(noteAttempt(invoiceNo, card, amount));
      const { rowId } = attempt;
      const before = selectInvoice(getState(), invoiceNo);
      const answer = await redeemGifto({ ...card, invoiceNo, rowId, amount: attempt.amount });
      mayBeCharged = true;
      if (!answer) throw new Error('The answer names no payment');
      const payment: ChargedPayment = { ...bookedHere(getState(), invoiceNo), ...answer };
      // Another till may have returned the money since the first try, or while the answer was on its way.
      const mayBeBack = !!open || isMissed(before, selectInvoice(getState(), invoiceNo), answer);
      if (mayBeBack && (await hasGoneBack(payment))) {
        dispatch(setGiftoAttemptResolved(invoiceNo));
        // The other till's shift has what went back.
        dispatch(countInShifts(payment));
        return returned(payment);
      }
      const isBooked = await dispatch(finishCharge(invoiceNo, payment));
      return isBooked ? null : { errorCode: 'GIFTO_NOT_SAVED', text: translate('labels.gifto.chargedNotSaved') };
    } catch (error) {
      if (attempt) return dispatch(handleFailure(invoiceNo, attempt, mayBeCharged, error));
      void addPosErrorLog(`A Gifto charge of invoice ${invoiceNo} did not begin: ${messageOf(error)}`);
      return { errorCode: '' };
    }
  };

/**
 * Charges a gift card for a bill, or asks again about a charge that had no answer: with the same payment, so that the card
 * is charged once. Gives why nothing was booked; null when the payment is on the bill.
 */
export const chargeCard =
  (invoiceNo: number, card: GiftoCard, amount: number): ThunkAction<Promise<GiftoError | null>> =>
  async (dispatch) => {
    const run = async (): Promise<GiftoError | null> => {
      underWay().invoiceNo = invoiceNo;
      dispatch(setRoomChargePending(true));
      try {
        return await dispatch(charge(invoiceNo, card, amount));
      } finally {
        underWay().invoiceNo = null;
        dispatch(setRoomChargePending(false));
      }
    };
    const failure = await askingForMoney().run(run);
    return failure === undefined ? { errorCode: GIFTO_IN_PROGRESS } : failure;
  };

/** The cashier is sure that the card wasn't charged: the bill can be paid another way. */
export const releaseUnconfirmedAttempt =
  (invoiceNo: number): ThunkAction =>
  (dispatch, getState) => {
    const attempt = selectUnconfirmedGiftoAttempt(getState(), invoiceNo);
    if (!attempt || askingForMoney().isRunning()) return;
    const { rowId, cardLast4, amount } = attempt;
    const what = `invoice ${invoiceNo}, row ${rowId}, card XXXX ${cardLast4}, amount ${amount}`;
    void addPosErrorLog(`Gifto attempt released without an answer: ${what}`);
    dispatch(setGiftoAttemptResolved(invoiceNo));
  };
