/*
 * Sells, gives back, looks up and cancels card payments on a terminal that answers over the local
 * network. An order only starts the work; its outcome comes from asking for the status by `uti`
 * until the payment is over or the time is up. A sale learns its `uti` from the order, while a
 * reversal brings the one of the sale. Both note it before they wait, because a later look-up has
 * nothing else to ask by. Answers keep "refused", where no money moved, apart from "unknown",
 * where it may have.
 */
import { messageOf } from '@/core/api/errors';
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { toCents } from '@/core/utils/numbers';
import { sleep } from '@/core/utils/time';
import type { Device } from '@/features/devices/types';
import type { Conversation, PendingPayment, ReversalOrder, SaleOrder, TerminalAnswer } from '../cardTerminal';
import { refused, refusedBy, unknown } from '../cardTerminal';
import type { LinkAddress } from './link';
import { askLink, linkOf, PayntPaxError } from './link';
import { printPayntReceipt } from './papers';
import type { PaymentStatus, Status } from './status';
import { followPayment, readStatus, resultOf } from './status';

const CANCELLED = 'labels.terminalPayment.returnCodeMessage.transactionCancelled';
/** A cancelled payment may have been approved just before. */
const LAST_WORD_WITHIN = 5000;

/**
 * A 404 or a connection that was never made is a refusal. A 500 or an answer lost on the way is
 * unknown, since the card may have been charged all the same.
 */
const failedAnswer = (error: unknown): TerminalAnswer =>
  error instanceof PayntPaxError && error.isRefusal ? refused(error.message) : unknown(messageOf(error));

const hasEnded = ({ id }: Status): boolean => id !== undefined && id !== null;
/**
 * The sale that is being reversed has ended long ago and has its id already, so `hasEnded` alone
 * would stop the waiting at the first answer.
 */
const hasGoneBack = (status: Status): boolean => hasEnded(status) && status.voided === true;

/** Gives the number by which the terminal knows what it was asked. */
const order = (address: LinkAddress, body: object): Promise<Partial<PaymentStatus>> =>
  askLink<PaymentStatus>(address, {
    method: 'POST',
    operation: 'transaction',
    query: { disablePrinting: true, tid: address.tid },
    body,
  });

/** Shows the cashier how far the terminal is, until the payment has ended or was cancelled. */
async function follow(
  address: LinkAddress,
  uti: string,
  { tell, stopped }: Conversation,
  sum: number,
): Promise<{ answer: TerminalAnswer; status: Status | null }> {
  let stoppedAt = 0;
  let isCancelled = false;
  const status = await followPayment(address, {
    uti,
    since: Date.now(),
    isOver: hasEnded,
    hear(heard) {
      const { statusDescription: text } = heard ?? {};
      if (text && text !== 'null') tell(text, false);
      if (!stopped.aborted) return false;
      // Keeps the first moment at which the stop was seen. Set anew in each round, the five
      // seconds would never run out.
      stoppedAt ||= Date.now();
      const isLate = Date.now() - stoppedAt >= LAST_WORD_WITHIN;
      // Only a terminal that still answers, and still names no end, counts as cancelled. If the
      // last question was lost, the outcome stays unknown.
      isCancelled = isLate && heard !== null;
      return isLate;
    },
  });
  // An end that was heard goes before the cancelling: a payment approved three seconds after the
  // stop is reported as approved.
  if (status && hasEnded(status)) return { answer: resultOf(status, sum), status };
  return { answer: isCancelled ? refused(CANCELLED) : unknown('The payment has no end'), status };
}

/** Charges a card on the terminal. */
export const startPayntPaxLocalLinkPayment =
  ({ device, sum }: SaleOrder, conversation: Conversation): ThunkAction<Promise<TerminalAnswer>> =>
  async (dispatch) => {
    conversation.tell('labels.transaction.continuePaymentInTerminal');
    let address: LinkAddress;
    let uti: string | undefined;
    try {
      address = linkOf(device);
      const amountTrans = toCents(sum);
      ({ uti } = await order(address, { transType: 'SALE', amountTrans, amountCashback: 0 }));
    } catch (error) {
      void addPosLog(`Failed to start Local Link payment => ${messageOf(error)}`);
      return failedAnswer(error);
    }
    // The terminal took the order but gave no readable number, so the payment may be running and
    // can't be followed.
    if (!uti) return unknown('Failed to start transaction');
    await conversation.note({ uti });
    const { answer, status } = await follow(address, uti, conversation, sum);
    // An approved answer carries its papers along; a refused one doesn't, so its receipt is
    // printed from here. Nobody waits for it, and a failing printer changes nothing in the answer.
    if (answer.outcome === 'refused' && status?.merchantReceipt) {
      dispatch(printPayntReceipt(status.merchantReceipt, device)).catch((error) => {
        void addPosErrorLog(`Error sending receipt to terminal: ${messageOf(error)}`);
      });
    }
    return answer;
  };

const returned = (status: Status, sum: number): TerminalAnswer => ({
  outcome: 'approved',
  money: {
    saleAmount: sum,
    tipAmount: 0,
    card: status.primaryAccountNumber ?? '',
    terminalTransactionId: status.uti ?? '',
  },
  merchantPaper: status.merchantReceipt,
  customerPaper: status.cardholderReceipt,
});

/** Whether the money has gone back by the time at which the terminal gives up. */
async function followReversal(address: LinkAddress, uti: string, sum: number, since: number): Promise<TerminalAnswer> {
  const status = await followPayment(address, { uti, since, isOver: hasGoneBack });
  // Here the time is up. Without an id nobody can tell what happened; with an id but not voided,
  // the sale still stands.
  if (!status || !hasEnded(status)) return unknown('Transaction timeout');
  return status.voided ? returned(status, sum) : refused('labels.paymentCancellation.cancelFail');
}

/** Of a payment of some days ago the terminal may have nothing to tell, and give it back all the same. */
function nothingKnown(error: unknown): Status {
  // Needs a status, so the terminal itself must have answered, as with a 404. A terminal that
  // can't be reached is a refusal without one, and ends the reversal before anything is ordered.
  if (error instanceof PayntPaxError && error.isRefusal && error.status) return {};
  throw error;
}

const REVERSAL_TAKES = 5000;

/** Gives a payment back to its card, once: the terminal says whether it has done so before. */
export const reversePayntPaxLocalLinkPayment =
  ({ device, payment }: ReversalOrder, { note }: Conversation): ThunkAction<Promise<TerminalAnswer>> =>
  async () => {
    const { terminalTransactionId: uti, paymentSum: sum } = payment;
    if (!uti) return refused('labels.terminalPayment.unableToReverseTransaction');
    const since = Date.now();
    let address: LinkAddress;
    try {
      address = linkOf(device);
      // A payment that has gone back already is answered as approved without a second order.
      const before = await readStatus(address, uti).catch(nothingKnown);
      if (hasGoneBack(before)) return returned(before, sum);
    } catch (error) {
      // Nothing has been ordered yet, so even a lost answer leaves the money where it was.
      return refusedBy(error);
    }
    await note({ uti });
    void addPosLog(`Start Card Payment Reversal Request. UTI=${uti}`);
    try {
      await order(address, { uti, transType: 'REVERSAL' });
    } catch (error) {
      void addPosErrorLog(`Failed to reverse Local Link payment => ${messageOf(error)}. TransactionID=${uti}`);
      return failedAnswer(error);
    }
    // `since` was taken before the order, so this pause counts towards the 90 seconds.
    await sleep(REVERSAL_TAKES);
    return followReversal(address, uti, sum, since);
  };

/** What became of an order whose answer was lost. */
export const lookUpPayntPayment =
  (
    { uti, saleAmount, startTime, reversal }: PendingPayment,
    device: Device | undefined,
    signal: AbortSignal,
  ): ThunkAction<Promise<TerminalAnswer>> =>
  async () => {
    if (!uti) return unknown('The terminal gave it no number');
    const address = linkOf(device);
    const since = Date.parse(startTime);
    if (reversal) return followReversal(address, uti, reversal.payment.paymentSum, since);
    // The time runs from the start of the payment: one begun two minutes ago is asked about just
    // once. The signal is looked at after each answer, and an end heard in that round still
    // counts.
    const status = await followPayment(address, { uti, since, isOver: hasEnded, hear: () => signal.aborted });
    return status && hasEnded(status) ? resultOf(status, saleAmount) : unknown('Transaction timeout');
  };

/** Asks the terminal to let go of the payment that waits for a card. */
export const cancelPendingPayntPaxLocalLinkRequest =
  (device: Device | undefined): ThunkAction<Promise<void>> =>
  async () => {
    const address = linkOf(device);
    await askLink(address, { method: 'DELETE', operation: 'transaction', query: { tid: address.tid } });
    void addPosLog('Local Link payment cancelled');
  };
