import { PaymentTypeId } from '@/core/constants/enums';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { roundMoney } from '@/core/utils/numbers';
import type { BookRefund } from '@/features/billing/reversal/operations/creditInvoice';
import type { Device } from '@/features/devices/types';
import type { InvoicePayment } from '@/features/invoice/types';
import { addCardPaymentReversalLog } from '@/features/logs/actions';
import { askingForMoney } from '@/features/paymentTypes/askingForMoney';
import type { Returning } from '@/features/paymentTypes/waysOfPaying';
import { cardTerminal } from '@/features/terminals/cardTerminal';
import { terminalText } from '@/features/terminals/messages';
import { clearPendingPayment, loadPendingPayment } from '../pending/record';
import { book, noteAnswer } from '../run/booking';
import type { Approved } from '../run/charge';
import { draftRecord, hearLater } from '../run/charge';
import { findOut, settleEarlier } from '../run/earlier';
import { begin, keep } from '../run/keep';
import { tellNotBooked, unresolvedText } from '../run/messages';
import { printPapers } from '../run/papers';
import { cardRun, endRun, showRun, watchRun } from '../run/state';
import { askTerminal, clearUp } from '../run/talk';
import type { AnsweredRecord, PendingRecord } from '../types';
import { findPaymentsOfBill } from './paymentsOfBill';
import { isReversed } from './reversalPayments';

export interface CardReversal {
  payment: InvoicePayment;
  /** All of its bill: the tip that was given with it goes back, too. */
  payments: readonly InvoicePayment[];
  /** The terminal that took it. */
  device: Device | undefined;
  /** Its bill was still open as somebody looked at it, be it only at another till. */
  isBillOpen?: boolean;
}

const refuse = (): never => {
  throw new Error(terminalText('labels.terminalPayment.unableToReverseTransaction'));
};

/** The tip that was charged together with the payment. */
const tipOf = ({ payment, payments }: CardReversal): InvoicePayment | null =>
  payments.find(
    ({ paymentType, stan, terminalTransactionId }) =>
      paymentType === PaymentTypeId.emvTip &&
      (stan === payment.stan || (!!terminalTransactionId && terminalTransactionId === payment.terminalTransactionId)),
  ) ?? null;

/** Since somebody looked at the bill its payment may have gone back, also at another till. */
const hasGoneBack =
  ({ payment }: CardReversal): ThunkAction<Promise<boolean>> =>
  async (dispatch, getState) => {
    const { payments } = await dispatch(findPaymentsOfBill(payment.invoiceNo));
    return isReversed(getState(), payment, payments);
  };

/** Its bill has got another number since somebody looked at it: what has the old one is another guest's. */
const isElsewhere = ({ invoices }: RootState, { invoiceNo, stan, paymentTime }: InvoicePayment): boolean =>
  // Each terminal counts by itself: the number alone may be another payment's.
  !!paymentTime &&
  [...invoices.headers.values()].some(
    (bill) =>
      bill.invoiceNo !== invoiceNo &&
      bill.payments.some((each) => each.stan === stan && each.paymentTime === paymentTime),
  );

function draftReversal(state: RootState, reversal: CardReversal, device: Device): PendingRecord {
  const { payment, isBillOpen = false } = reversal;
  const tipPayment = cardTerminal(device.deviceId)?.returnsTips ? tipOf(reversal) : null;
  const tip = tipPayment?.paymentSum ?? 0;
  return {
    ...draftRecord(state, { device, invoiceNo: payment.invoiceNo, sum: payment.paymentSum, tip }),
    messageCategory: 'Reversal',
    saleAmount: roundMoney(payment.paymentSum + tip),
    reversal: { payment, tipPayment, wasOpen: isBillOpen },
  };
}

interface Returned {
  answered: AnsweredRecord;
  /** Its papers, while the terminal's word is fresh. */
  answer?: Approved;
}

/** Has the terminal give the money back. The record stays until that is booked. */
const giveBack =
  (reversal: CardReversal): ThunkAction<Promise<Returned>> =>
  async (dispatch, getState) => {
    const { payment, device } = reversal;
    const terminal = device && cardTerminal(device.deviceId);
    if (!terminal || !payment.stan) return refuse();
    const pending = draftReversal(getState(), reversal, device);
    await begin(pending);
    const order = { device, payment, tipPayment: pending.reversal?.tipPayment ?? null };
    const first = await dispatch(askTerminal(pending, (conversation) => terminal.reverse(order, conversation)));
    const answer = await dispatch(clearUp(pending, first));
    if (answer.outcome === 'approved') {
      try {
        return { answer, answered: await dispatch(noteAnswer(pending, answer.money)) };
      } catch (error) {
        tellNotBooked(pending, answer.money);
        throw error;
      }
    }
    // Where the terminal can be asked, the next try does so before it gives anything back.
    if (answer.outcome === 'unknown' && terminal.lookUp) throw new Error(unresolvedText(pending));
    await clearPendingPayment(pending);
    dispatch(hearLater(first, pending));
    const why =
      answer.outcome === 'refused' ? answer.why : 'labels.terminalPayment.returnCodeMessage.transactionCancelled';
    throw new Error(terminalText(why));
  };

/** The money has gone back: a retry only books it. */
const bookReturned =
  (answered: AnsweredRecord): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    try {
      await dispatch(book(answered, undefined));
    } catch (error) {
      tellNotBooked(answered, answered.money);
      throw error;
    }
  };

/** The cashier reads what the terminal says, and may stop it. Gives the function that ends that. */
function follow({ tell, onStop }: Returning): () => void {
  onStop(() => cardRun().stop?.());
  return watchRun(({ status }) => tell(terminalText(status)));
}

/** Gives the same money back once, however often somebody tries; nothing when that had happened before. */
const reverseOnce =
  (reversal: CardReversal): ThunkAction<Promise<Returned | null>> =>
  async (dispatch, getState) => {
    const earlier = await dispatch(settleEarlier());
    const isSame = earlier?.pending.reversal?.payment.rowId === reversal.payment.rowId;
    if (isSame && (earlier?.status === 'recorded' || earlier?.status === 'alreadyRecorded')) return null;
    if (isElsewhere(getState(), reversal.payment)) return refuse();
    if (await dispatch(hasGoneBack(reversal))) return null;
    return dispatch(giveBack(reversal));
  };

/** Whoever reads the till's journal, and the guest, see what was given back. */
const finish =
  ({ payment, device }: CardReversal, { answer }: Returned): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    if (!answer) return;
    dispatch(addCardPaymentReversalLog(payment));
    if (device) await dispatch(printPapers(answer, device, { isReversal: true }));
  };

const BUSY = 'labels.hardware.terminalBusyTryAgain';

/** Lets one reversal through, and ends it in the state whatever becomes of it. */
const inRun =
  <T>(invoiceNo: number, returning: Returning, work: () => Promise<T>): ThunkAction<Promise<T>> =>
  async (dispatch) => {
    const run = async (): Promise<{ result: T }> => {
      dispatch({ type: 'Payment/START_EMV_PAYMENT_CANCELLATION' });
      showRun({ invoiceNo });
      const unfollow = follow(returning);
      try {
        return { result: await work() };
      } finally {
        unfollow();
        endRun();
        dispatch({ type: 'RESET_TERMINAL_TRANSACTION_STATUS' });
      }
    };
    const done = await askingForMoney().run(run);
    if (!done) throw new Error(terminalText(BUSY));
    return done.result;
  };

/**
 * Gives a card payment back on the terminal that took it, and books that: on its bill, or at the back office for one that is
 * closed. Rejects with the reason, for the cashier, when no money has gone back.
 */
export const reverseCardPayment =
  (reversal: CardReversal, returning: Returning): ThunkAction<Promise<void>> =>
  (dispatch) =>
    dispatch(
      inRun(reversal.payment.invoiceNo, returning, async () => {
        const returned = await dispatch(reverseOnce(reversal));
        if (!returned) return;
        await dispatch(bookReturned(returned.answered));
        await dispatch(finish(reversal, returned));
      }),
    );

/** What an earlier try has left: this very payment went back, or may have, and stands on no bill yet. */
export async function unsettledReversal({ invoiceNo, rowId }: InvoicePayment): Promise<PendingRecord | null> {
  const pending = await loadPendingPayment();
  const payment = pending?.reversal?.payment;
  return payment?.invoiceNo === invoiceNo && payment.rowId === rowId ? pending : null;
}

/** Books what an earlier try has given back. The terminal knows how it ended, else the cashier; rejects when neither does. */
export const settleReversal =
  (invoiceNo: number): ThunkAction<Promise<void>> =>
  (dispatch) =>
    dispatch(
      inRun(invoiceNo, { tell: () => {}, onStop: () => {} }, async () => {
        const earlier = await dispatch(settleEarlier());
        if (earlier?.status === 'escalated') throw new Error(unresolvedText(earlier.pending));
      }),
    );

const takeUp =
  ({ payment }: CardReversal): ThunkAction<Promise<Returned | null>> =>
  async (dispatch) => {
    const pending = await unsettledReversal(payment);
    const answered = pending && (await dispatch(findOut(pending)));
    return answered && { answered };
  };

const onCreditInvoice =
  (answered: AnsweredRecord): BookRefund =>
  (invoiceNo) =>
  async (dispatch) => {
    const credited = { ...answered, invoiceNo };
    await keep(credited);
    await dispatch(bookReturned(credited));
  };

/**
 * Gives the card payment of a closed bill back together with its goods: `makeCredit` makes the credit invoice, and hands
 * `createCreditInvoice` what it gets. Rejects with the reason when no money has gone back, else as `makeCredit` does; then
 * another try gives the same money to the next credit invoice, and it is booked on the closed bill if none ever comes.
 */
export const reverseWithCredit =
  <T>(
    reversal: CardReversal,
    returning: Returning,
    makeCredit: (refund: BookRefund) => Promise<T>,
  ): ThunkAction<Promise<T>> =>
  (dispatch) =>
    dispatch(
      inRun(reversal.payment.invoiceNo, returning, async () => {
        const returned = (await dispatch(takeUp(reversal))) ?? (await dispatch(reverseOnce(reversal)));
        if (!returned) return refuse();
        try {
          return await makeCredit(onCreditInvoice(returned.answered));
        } finally {
          await dispatch(finish(reversal, returned));
        }
      }),
    );
