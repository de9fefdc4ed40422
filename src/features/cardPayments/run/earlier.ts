import { messageOf } from '@/core/api/errors';
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { selectInvoice } from '@/features/invoice/selectors';
import { amountsOf } from '@/features/payment/rules/amounts';
import type { PaymentAmounts } from '@/features/payment/types';
import { unknown } from '@/features/terminals/cardTerminal';
import { untilIdCardIsRead } from '@/features/terminals/idCardReading';
import { findPlaceOfMoney, isBookedHere } from '../pending/placeOfMoney';
import { clearPendingPayment, loadPendingPayment } from '../pending/record';
import type { AnsweredRecord, PendingRecord } from '../types';
import { book, noteAnswer } from './booking';
import { passOnAndTell } from './goOnAndTell';
import { tellEscalated } from './messages';
import { showRun } from './state';
import { clearUp, lastLook } from './talk';

export interface Settled {
  status: 'recorded' | 'alreadyRecorded' | 'escalated' | 'cleared';
  /** What it has paid of its bill, where that is still here. */
  amounts?: PaymentAmounts;
}

/**
 * Books money of an earlier payment, unless it stands on its bill already. What a bill has ended without is told to whoever
 * is at the till. Rejects when that can't be found out now; the record stays then.
 */
export const bookEarlier =
  (answered: AnsweredRecord): ThunkAction<Promise<Settled>> =>
  async (dispatch, getState) => {
    const { invoiceNo, reversal, money } = answered;
    const place = await dispatch(findPlaceOfMoney(answered));
    void addPosLog(`Earlier card payment of invoice ${invoiceNo}: ${place}`);
    if (place === 'missing') {
      const invoice = selectInvoice(getState(), invoiceNo);
      const endInvoice = await dispatch(book(answered, invoice));
      const amounts = invoice && !reversal && { ...amountsOf(invoice, money.saleAmount), endInvoice };
      return { status: 'recorded', ...(amounts ? { amounts } : {}) };
    }
    if (place === 'over') tellEscalated(answered);
    await clearPendingPayment(answered);
    return { status: place === 'over' ? 'escalated' : 'alreadyRecorded' };
  };

export const isAnswered = (pending: PendingRecord): pending is AnsweredRecord => !!pending.money && !!pending.numbers;

/**
 * What has moved, by the terminal or the cashier; null when nothing has, and then the record is gone. `isForTerminal`: the
 * cashier isn't asked.
 */
export const findOut =
  (pending: PendingRecord, isForTerminal = false): ThunkAction<Promise<AnsweredRecord | null>> =>
  async (dispatch, getState) => {
    if (isAnswered(pending)) return pending;
    if (pending.money) return dispatch(noteAnswer(pending, pending.money));
    const look = isForTerminal ? lastLook(pending) : clearUp(pending, unknown('It was under way when the till ended'));
    const found = await dispatch(look);
    if (found.outcome === 'approved') return dispatch(noteAnswer(pending, found.money));
    const isOpen = found.outcome === 'unknown' && !found.hasNone && !isBookedHere(getState(), pending);
    // The cashier's no may have been wrong, and from here on only this message names the money.
    if (isForTerminal && isOpen) tellEscalated(pending);
    // Where nobody else knows, the cashier has said no: the same isn't asked again.
    await clearPendingPayment(pending);
    return null;
  };

/** What is to be paid next. */
type Next = Pick<PendingRecord, 'invoiceNo'> & Partial<Pick<PendingRecord, 'isTopUp'>>;

/**
 * Whoever has said no isn't asked again in front of another guest, and might say yes by mistake. Where the same is to be paid
 * once more, it is the last chance not to charge a card twice.
 */
const isSaid = ({ isDenied, reversal, isTopUp, invoiceNo }: PendingRecord, next: Next | undefined): boolean =>
  !!isDenied && !reversal && !!next && next.invoiceNo !== invoiceNo && !(isTopUp && next.isTopUp);

const settle =
  (pending: PendingRecord, next: Next | undefined): ThunkAction<Promise<Settled>> =>
  async (dispatch, getState) => {
    const answered = await dispatch(findOut(pending, isSaid(pending, next)));
    if (answered) return dispatch(bookEarlier(answered));
    // Its terminal may have approved it while somebody was asked.
    return { status: isBookedHere(getState(), pending) ? 'alreadyRecorded' : 'cleared' };
  };

export interface Earlier extends Settled {
  pending: PendingRecord;
}

/** Whose bill can't be looked at now is told to whoever is at the till, and guests go on paying. */
const settleOrTell =
  (pending: PendingRecord, next: Next | undefined): ThunkAction<Promise<Settled>> =>
  async (dispatch) => {
    showRun({ isEarlier: true });
    try {
      return await dispatch(settle(pending, next));
    } catch (error) {
      void addPosErrorLog(`Earlier card payment of invoice ${pending.invoiceNo}: ${messageOf(error)}`);
      tellEscalated(pending);
      await clearPendingPayment(pending);
      return { status: 'escalated' };
    } finally {
      showRun({ isEarlier: false });
    }
  };

/**
 * Before a terminal is asked for anything new: an earlier payment whose end nobody knows is settled, by the terminal or by
 * the cashier. The bill that it has paid goes to the back office, unless it is the very one that is to be paid `next`:
 * whoever asks goes on with that.
 */
export const settleEarlier =
  (next?: Next): ThunkAction<Promise<Earlier | null>> =>
  async (dispatch) => {
    await untilIdCardIsRead();
    const pending = await loadPendingPayment();
    if (!pending) return null;
    const settled = await dispatch(settleOrTell(pending, next));
    if (settled.amounts && pending.invoiceNo !== next?.invoiceNo) dispatch(passOnAndTell(pending.invoiceNo));
    return { pending, ...settled };
  };
