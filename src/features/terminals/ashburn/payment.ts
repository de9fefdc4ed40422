import { messageOf } from '@/core/api/errors';
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { toCents } from '@/core/utils/numbers';
import { sleep } from '@/core/utils/time';
import { withTimeLimit } from '@/core/utils/timeLimit';
import { incrementPaymentRowId } from '@/features/counters/operations/rowIds';
import { answerWithin } from '../answerWithin';
import type {
  Conversation,
  MovedMoney,
  PendingPayment,
  ReversalOrder,
  SaleOrder,
  TerminalAnswer,
} from '../cardTerminal';
import { refused, refusedBy, unknown } from '../cardTerminal';
import { failedWith, LONGEST_ON_DEVICE } from '../nativeAnswers';
import { codeOf } from '../sdk/AdyenSDKBase';
import type { AshburnSale } from './application';
import { AshburnError, AshburnErrorMessages, askAshburn, setApplicationMode } from './application';
import { printText } from './papers';

const CURRENCIES: ReadonlyMap<string, string> = new Map([
  ['EUR', '978'],
  ['AED', '784'],
]);

/** With these the card may have been charged all the same. */
const SAYS_NOTHING = ['TIMEOUT', 'INTERNAL_ERROR', 'UNEXP_ERROR'];

const failedAnswer = (error: unknown): TerminalAnswer => {
  const code = codeOf(error);
  const isRefusal = AshburnErrorMessages.has(code) && !SAYS_NOTHING.includes(code);
  return isRefusal ? refusedBy(error) : unknown(messageOf(error));
};

/** Both copies of the receipt come as one text, each behind its mark. */
function papersIn(text = ''): { merchantPaper?: string; customerPaper?: string } {
  const customer = text.indexOf('\\cl');
  const merchant = text.indexOf('\\mc');
  const end = customer < 0 ? undefined : customer;
  return {
    ...(merchant >= 0 && { merchantPaper: text.slice(merchant, end) }),
    ...(customer >= 0 && { customerPaper: text.slice(customer) }),
  };
}

function judge(sale: AshburnSale | null, money: MovedMoney): TerminalAnswer {
  if (sale?.state === 'DECLINED') return failedWith(sale.actionCode || '-');
  if (sale?.state !== 'APPROVED') return unknown(`The terminal answered ${sale?.state}`);
  const { STAN: stan = '', cardPAN: card = '', cardName = '', operationId } = sale;
  return {
    outcome: 'approved',
    money: { ...money, stan, card, cardName, terminalTransactionId: String(operationId ?? '') },
    ...papersIn(sale.receiptText),
  };
}

const CLOSING_LIMIT = 30_000;
const TRIES = 10;
const BETWEEN_TRIES = 1000;

/** A document that stays open keeps the terminal from the next payment. */
async function closeDocument(documentNr: string, operationId: string | null): Promise<void> {
  const close = async (signal: AbortSignal): Promise<void> => {
    for (let tried = 1; !signal.aborted; tried += 1) {
      try {
        await askAshburn('close doc', (application) => application.openCloseDocActivity(documentNr, operationId));
        return;
      } catch (error) {
        if (codeOf(error) !== 'RESPONSE_MISSING' || tried === TRIES) throw error;
        await sleep(BETWEEN_TRIES);
      }
    }
  };
  await withTimeLimit(CLOSING_LIMIT, close).catch((error) => {
    void addPosErrorLog(`The terminal's document ${documentNr} may still be open: ${messageOf(error)}`);
  });
}

/** Rejects with the reason, for the cashier, when the terminal takes no payment now. */
async function makeReady(): Promise<void> {
  if (await askAshburn('isReadyForPayment', (application) => application.isReadyForPaymentActivity())) return;
  void setApplicationMode('ECR');
  throw new AshburnError('INTERNAL_ERROR', 'Ashburn is not ready for payment');
}

interface Document {
  documentNr: string;
  currencyCode: string;
  money: MovedMoney;
}

/** The application needs a moment between two questions. */
const PAUSE = 1000;

/** Never rejects: what became of the payment is in the answer. */
async function charge(
  { documentNr, currencyCode, money }: Document,
  note: Conversation['note'],
): Promise<TerminalAnswer> {
  const start = Date.now();
  // Once nobody waits any longer, the record may be that of the next payment.
  const noteInTime: Conversation['note'] = async (ids) => {
    if (Date.now() - start < LONGEST_ON_DEVICE) await note(ids);
  };
  await sleep(PAUSE);
  const cents = toCents(money.saleAmount + money.tipAmount);
  const { answer, sale } = await askAshburn('openSaleActivity', (application) =>
    application.openSaleActivity(cents, currencyCode, documentNr),
  ).then(
    (given) => ({ answer: judge(given, money), sale: given }),
    (error) => ({ answer: failedAnswer(error), sale: null }),
  );
  const operationId = sale?.operationId == null ? null : String(sale.operationId);
  const known = answer.outcome === 'approved' ? { outcome: answer.outcome, money: answer.money } : answer;
  await noteInTime({ openDocument: { operationId, answer: sale && known } });
  await closeDocument(documentNr, operationId);
  await noteInTime({ openDocument: null });
  const { customerPaper } = papersIn(sale?.receiptText);
  if (answer.outcome === 'refused' && customerPaper) {
    void printText(customerPaper).catch((error) => addPosErrorLog(`The receipt of a refusal: ${messageOf(error)}`));
  }
  return answer;
}

/** Charges a card: the payment is a document on the terminal, which has to be closed whatever becomes of it. */
export const sellByAshburn =
  ({ invoiceNo, sum, tip, currency }: SaleOrder, { note }: Conversation): ThunkAction<Promise<TerminalAnswer>> =>
  async (dispatch) => {
    const currencyCode = CURRENCIES.get(currency);
    if (!currencyCode) return refused('labels.terminalPayment.returnCodeMessage.currencyError');
    try {
      await withTimeLimit(LONGEST_ON_DEVICE, makeReady);
    } catch (error) {
      return refusedBy(error);
    }
    const documentNr = `${invoiceNo}_${await dispatch(incrementPaymentRowId())}`;
    void addPosLog(`START Ashburn terminal transaction for invoice ${invoiceNo} with sum ${sum + tip}`);
    await note({ transactionId: documentNr, openDocument: { operationId: null, answer: null } });
    const money = { saleAmount: sum, tipAmount: tip };
    return answerWithin(LONGEST_ON_DEVICE, charge({ documentNr, currencyCode, money }, note));
  };

/**
 * Closes what an end of the till has left open. The terminal may take an unconfirmed payment back when its document closes:
 * without an answer from before, only the cashier can tell what became of it.
 */
export const closeInterruptedDocument =
  (
    { transactionId = '', openDocument }: PendingPayment,
    note: Conversation['note'],
  ): ThunkAction<Promise<TerminalAnswer>> =>
  async () => {
    await closeDocument(transactionId, openDocument?.operationId ?? null);
    await note({ openDocument: null });
    return openDocument?.answer ?? unknown('The terminal had not answered');
  };

/** Takes a payment back whole, with its tip. */
export const reverseByAshburn =
  ({ payment, tipPayment }: ReversalOrder): ThunkAction<Promise<TerminalAnswer>> =>
  async () => {
    const { terminalTransactionId: id, paymentSum: saleAmount } = payment;
    if (!id) return refused('labels.terminalPayment.unableToReverseTransaction');
    void addPosLog(`START Ashburn void for operationId ${id} with amount ${saleAmount}`);
    const giveBack = async (): Promise<TerminalAnswer> => {
      try {
        const answer = await askAshburn('void', (application) => application.openVoidActivity(id));
        if (!answer) return unknown('The terminal gave no answer');
        const { STAN: stan = '', operationId } = answer;
        const money = { saleAmount, tipAmount: tipPayment?.paymentSum ?? 0, stan };
        return { outcome: 'approved', money: { ...money, terminalTransactionId: String(operationId ?? '') } };
      } catch (error) {
        return failedAnswer(error);
      }
    };
    return answerWithin(LONGEST_ON_DEVICE, giveBack());
  };
