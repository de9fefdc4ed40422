/*
 * Moves money, reprints receipts and reads ID cards through a native payment module on the same
 * device. Sales and reversals share one path: ask gets the module, makes a request id, sends the
 * order and passes the answer to judge, which turns it into approved, refused or unknown. Refused
 * means the order didn't go through; unknown means the card may or may not have been charged.
 * Reprints and ID cards bypass that path and reject when they fail.
 */
import { messageOf } from '@/core/api/errors';
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { toCents } from '@/core/utils/numbers';
import { answerWithin } from '../answerWithin';
import type { CardTerminal, MovedMoney, ReversalOrder, SaleOrder, TerminalAnswer } from '../cardTerminal';
import { refused, refusedBy, unknown } from '../cardTerminal';
import { clientOfNativeCard } from '../ecr/idCard';
import { refusalOf } from '../ecr/returnCodes';
import { failedWith, LONGEST_ON_DEVICE, paymentSoftware } from '../nativeAnswers';
import { codeOf } from '../sdk/AdyenSDKBase';

interface NetsAnswer {
  transactionId: string;
  /** A number as a text. */
  returnCode: string;
  description?: string | null;
  stan?: string;
}

declare module '@/core/platform/nativeModules' {
  interface NativeModules {
    /** The payment application beside the till on a Topwise terminal. Sums are in cents. */
    NetsPaymentModule: {
      startSaleRequest(sale: { amount: number; transactionId: string }): Promise<NetsAnswer>;
      startReversalRequest(reversal: { transactionId: string; stan: string }): Promise<NetsAnswer>;
      startReceiptRequest(receipt: { transactionId: string; stan: string }): Promise<{ transactionId: string }>;
      /** The message is JSON. */
      startPrintRequest(print: { customMessage: string }): Promise<{ message?: string }>;
      startReadIdCardRequest(): Promise<{ nameOnCard?: string; idNumber?: string; cardNumber?: string }>;
      cancelReadIdCardRequest(): Promise<unknown>;
      toggleHybridModeRequest(isEnabled: boolean): Promise<{ isEnabled: boolean }>;
      getHybridModeStatusRequest(): Promise<{ isEnabled: boolean }>;
    };
  }
}

export const nets = () => paymentSoftware('NetsPaymentModule').operations;

/**
 * Codes 0 to 99 approve an order; from 100 on the code is a reason for refusal.
 */
const LAST_GOOD_CODE = 99;

/**
 * Milliseconds cut to whole seconds, as a text: 1700000000123 gives "1700000000".
 */
const newRequestId = (): string => String(Math.floor(Date.now() / 1000));

/**
 * The caller prepares the approved answer, as it knows the sums; it is handed back only when both
 * the id and the code fit.
 */
function judge(answer: NetsAnswer, asked: string, approved: TerminalAnswer): TerminalAnswer {
  const { transactionId, returnCode, description } = answer;
  void addPosLog(`NetsTerminal answered ${returnCode} for ${transactionId}`);
  // Checked before the code, so that a good code for another transaction can't approve this one.
  if (transactionId !== asked) return unknown(`The answer is about ${transactionId}, and not ${asked}`);
  const code = Number.parseInt(returnCode, 10);
  // Written as a negation to catch NaN as well: "abc" parses to NaN, for which code < 0 would be
  // false too.
  if (!(code >= 0)) return unknown(`The terminal answered ${returnCode}`);
  if (code <= LAST_GOOD_CODE) return approved;
  const why = refusalOf(description ?? '', code);
  return why ? refused(why) : failedWith(code);
}

type Terminal = ReturnType<typeof nets>;

/** Asks the terminal to move money. Never rejects: what became of it is in the answer. */
async function ask(
  order: (terminal: Terminal, transactionId: string) => Promise<NetsAnswer>,
  approve: (answer: NetsAnswer) => MovedMoney,
): Promise<TerminalAnswer> {
  let terminal: Terminal;
  try {
    // A failure here comes before any order is sent, so it can be told as a refusal and not as
    // unknown.
    terminal = nets();
  } catch (error) {
    return refusedBy(error);
  }
  const transactionId = newRequestId();
  // The approve callback runs before judge has checked the answer, so it must cope with a failed
  // or foreign one and do no more than build the money.
  const heard = order(terminal, transactionId).then(
    (answer) => judge(answer, transactionId, { outcome: 'approved', money: approve(answer) }),
    (error) => {
      void addPosErrorLog(`NetsTerminal ERROR: ${codeOf(error) || 'Unknown code'} - ${messageOf(error)}`);
      // The order may have reached the terminal before the call failed, so the outcome stays open.
      return unknown(messageOf(error));
    },
  );
  return answerWithin(LONGEST_ON_DEVICE, heard);
}

/**
 * The terminal gets cents, while the approved answer keeps the sum as the till gave it: 12.5 goes
 * out as 1250 and comes back as 12.5.
 */
const sell =
  ({ sum }: SaleOrder): ThunkAction<Promise<TerminalAnswer>> =>
  () =>
    ask(
      (terminal, transactionId) => terminal.startSaleRequest({ amount: toCents(sum), transactionId }),
      ({ stan = '', transactionId }) => ({
        saleAmount: sum,
        tipAmount: 0,
        stan,
        terminalTransactionId: transactionId,
      }),
    );

const reverse =
  ({ payment }: ReversalOrder): ThunkAction<Promise<TerminalAnswer>> =>
  async () => {
    const { stan, paymentSum: saleAmount } = payment;
    // An empty stan counts as missing too: that is what a sale records when the terminal names
    // none. The refusal comes before the terminal is contacted.
    if (!stan) return refused('labels.terminalPayment.unableToReverseTransaction');
    return ask(
      (terminal, transactionId) => terminal.startReversalRequest({ transactionId, stan }),
      (answer) => ({ saleAmount, tipAmount: 0, stan: answer.stan ?? stan }),
    );
  };

/** "Anna Maria Tamm": the last word is the family's. */
async function readIdCard(stopped: AbortSignal) {
  const terminal = nets();
  // Stopping only sends a cancel request; the read below still ends by its own answer. A failed
  // cancel is logged and doesn't disturb the read.
  stopped.addEventListener('abort', () => {
    terminal
      .cancelReadIdCardRequest()
      .catch((error) => addPosLog(`NetsTerminal::cancelReadIdCardRequest ERROR: ${messageOf(error)}`));
  });
  const {
    nameOnCard = '',
    idNumber = '',
    cardNumber = '',
  } = await terminal.startReadIdCardRequest().catch((error) => {
    // Whoever has stopped it needn't be told.
    throw codeOf(error) === 'CANCELLED' ? new Error('cancel') : error;
  });
  // The greedy first group takes all but the last word: "Anna Maria Tamm" gives "Anna Maria" and
  // "Tamm". A single word doesn't match and becomes the first name, with an empty last name.
  const [, firstName = nameOnCard, lastName = ''] = /^(.*\S)\s+(\S+)$/.exec(nameOnCard.trim()) ?? [];
  return clientOfNativeCard({ firstName, lastName, identificationCode: idNumber, card: cardNumber });
}

/** A terminal that the till runs on, beside the payment application that charges the cards. */
export const netsTerminal: CardTerminal = {
  sale: sell,
  reverse,
  reprint: {
    by: 'stan',
    print: (payment) => async () => {
      // The terminal must repeat this id; an answer with another one is about some other receipt
      // and rejects the reprint.
      const transactionId = newRequestId();
      const answer = await nets().startReceiptRequest({ transactionId, stan: payment.stan ?? '' });
      if (answer.transactionId !== transactionId)
        throw new Error('Invalid transactionId! Received wrong receipt response');
    },
  },
  readIdCard: (_device, stopped) => () => readIdCard(stopped),
};
