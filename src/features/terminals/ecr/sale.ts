import { messageOf } from '@/core/api/errors';
import { TERMINAL_ERROR } from '@/core/constants/codes';
import { addPosLog } from '@/core/log/appLogger';
import { NOT_CONNECTED } from '@/core/platform/terminalLink';
import type { ThunkAction } from '@/core/store/thunk';
import { toCents } from '@/core/utils/numbers';
import type { Device } from '@/features/devices/types';
import type { Conversation, MovedMoney, SaleOrder, TerminalAnswer } from '../cardTerminal';
import { refused, unknown } from '../cardTerminal';
import { terminalText } from '../messages';
import type { TerminalDocument } from './document';
import { endTerminalConnection, once, SHORT } from './link';
import { cancelRequest, fallbackResponse, transactionRequest } from './requests';
import { messageKey, refusalOf } from './returnCodes';
import { connectToPos } from './statusChannel';

/** Up to here the terminal has done what it was asked. */
export const LAST_GOOD_CODE = 99;

/** Failures that came before the terminal had heard of anything, and what the cashier reads then. */
const unheard: ReadonlyMap<string, string> = new Map([
  [TERMINAL_ERROR.busy, 'labels.hardware.terminalBusyTryAgain'],
  [NOT_CONNECTED, messageKey('communicationError')],
]);

/** An accepted cancel is the terminal's own word; any other failure leaves open what it has done. */
export function failedAnswer(error: unknown, wasHeard = false): TerminalAnswer {
  const text = messageOf(error);
  if (text === TERMINAL_ERROR.cancel) return refused(messageKey('transactionCancelled'));
  const why = wasHeard ? undefined : unheard.get(text);
  return why ? refused(why) : unknown(text);
}

/** For what somebody has asked the terminal beside a payment: what went wrong between them says the same to all. */
export function readableError(error: unknown): Error {
  const text = messageOf(error);
  const isOnTheWay = Object.values<string>(TERMINAL_ERROR).includes(text) || /\bE[A-Z]{4,}\b/.test(text);
  return new Error(terminalText(unheard.get(text) ?? (isOnTheWay ? messageKey('communicationError') : text)));
}

/** What the terminal says that it took; it may be less than it was asked for. */
export function moneyOf(answer: TerminalDocument, sum: number): MovedMoney {
  const amount = answer.number('Amount') ?? 0;
  const isPart = amount > 0 && amount < toCents(sum);
  return {
    saleAmount: isPart ? amount / 100 : sum,
    tipAmount: (answer.number('AdditionalAmount') ?? 0) / 100,
    stan: answer.text('Stan'),
    card: answer.text('Pan'),
    cardName: answer.text('CardName'),
  };
}

const read = (answer: TerminalDocument, { invoiceNo, sum }: SaleOrder): TerminalAnswer => {
  const code = answer.number('ReturnCode');
  void addPosLog(`Payment terminal responded for transaction => invNo=${invoiceNo}, returnCode=${code}`);
  if (code === undefined || code < 0) return unknown(`Return code ${code}`);
  if (code > LAST_GOOD_CODE) {
    const why = refusalOf(answer.text('Reason'), code) || messageKey('transactionError');
    return { outcome: 'refused', why, merchantPaper: answer.text('MerchReceipt') };
  }
  const papers = { merchantPaper: answer.text('MerchReceipt'), customerPaper: answer.text('CustReceipt') };
  return { outcome: 'approved', money: moneyOf(answer, sum), ...papers };
};

/** The chip can't be read, and the terminal asks whether it may take the magnetic stripe. */
async function startFallbackTransaction(device: Device, order: SaleOrder): Promise<TerminalAnswer> {
  void addPosLog(`Payment terminal requested FALLBACK => invNo=${order.invoiceNo}`);
  try {
    return await answered(device, order, await once(device, { request: fallbackResponse }));
  } catch (error) {
    return failedAnswer(error, true);
  }
}

async function answered(device: Device, order: SaleOrder, answer: TerminalDocument): Promise<TerminalAnswer> {
  if (answer.has('FallbackTransactionRequest')) return startFallbackTransaction(device, order);
  if (answer.has('VoiceTransactionRequest')) {
    void addPosLog('Received VoiceTransactionRequest. Voice transaction is not supported anymore.');
    return refused(messageKey('transactionError'));
  }
  return read(answer, order);
}

/** Charges a card on the terminal. */
export const startTerminalTransaction =
  (order: SaleOrder, { tell }: Conversation): ThunkAction<Promise<TerminalAnswer>> =>
  async (dispatch, getState) => {
    const { device } = order;
    if (!device.ip) return refused(messageKey('communicationError'));
    dispatch(connectToPos(device, tell));
    const request = transactionRequest(getState(), order);
    try {
      return await answered(device, order, await once(device, { request }));
    } catch (error) {
      return failedAnswer(error);
    } finally {
      await endTerminalConnection();
    }
  };

/** Asks the terminal to stop whatever it does; rejects when it doesn't. */
export async function cancelTransaction(device: Device): Promise<void> {
  const answer = await once(device, { request: cancelRequest, timeout: SHORT });
  const code = answer.number('ReturnCode');
  if (code !== 0) throw new Error(refusalOf(answer.text('Reason'), code) || `Return code ${code}`);
}
