import { messageOf } from '@/core/api/errors';
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { roundMoney } from '@/core/utils/numbers';
import type { Device } from '@/features/devices/types';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { amountsOf } from '@/features/payment/rules/amounts';
import type { PaymentAmounts } from '@/features/payment/types';
import type { SaleOrder, TerminalAnswer } from '@/features/terminals/cardTerminal';
import { cardTerminal } from '@/features/terminals/cardTerminal';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { clearPendingPayment, followingBill } from '../pending/record';
import type { PendingRecord } from '../types';
import { book, noteAnswer, numbered } from './booking';
import { bookEarlier } from './earlier';
import { passOnAndTell } from './goOnAndTell';
import { begin } from './keep';
import { tellNotBooked, tellRecovered, unresolvedText } from './messages';
import { printPapers } from './papers';
import { askTerminal, clearUp, mayStillTell } from './talk';

/** What a card is to be charged for: a bill, or money on a client's card. */
export interface Charge extends Omit<SaleOrder, 'currency' | 'isTopUp'> {
  /** The client's card that is loaded. */
  clientCardId?: string;
}

export type Approved = Extract<TerminalAnswer, { outcome: 'approved' }>;

export interface Charged {
  answer: Approved;
  device: Device;
  /** What it has paid of its bill. */
  amounts?: PaymentAmounts;
}

export function draftRecord(state: RootState, { device, invoiceNo, sum, tip, clientCardId }: Charge): PendingRecord {
  const vxUserId = selectActiveWaiter(state)?.vxUserId;
  return {
    deviceId: device.deviceId,
    messageCategory: 'Payment',
    invoiceNo,
    saleAmount: roundMoney(sum + tip),
    tipAmount: tip,
    currency: state.config.defaultCurrency.currencyCode,
    cashpointId: `${state.cashpoint.assigned?.cashpointId ?? ''}`,
    isTopUp: clientCardId !== undefined,
    ...(clientCardId === undefined ? {} : { clientCardId }),
    ...(vxUserId === undefined ? {} : { vxUserId }),
    startTime: new Date().toISOString(),
    attemptCount: 0,
  };
}

/** A terminal that had been given up has moved the money after all. The next payment may be running by now. */
const watchFor =
  (first: TerminalAnswer, pending: PendingRecord): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    const answer = first.outcome === 'unknown' ? await first.later : undefined;
    if (answer?.outcome !== 'approved') return;
    const { status, amounts } = await dispatch(bookEarlier(dispatch(numbered(pending, answer.money))));
    if (status === 'recorded') tellRecovered(pending);
    if (amounts) dispatch(passOnAndTell(pending.invoiceNo));
  };

export const hearLater =
  (first: TerminalAnswer, pending: PendingRecord): ThunkAction =>
  (dispatch) => {
    followingBill(pending, dispatch(watchFor(first, pending))).catch((error) => {
      void addPosErrorLog(`Late card money of invoice ${pending.invoiceNo} is not booked: ${messageOf(error)}`);
    });
  };

/** Says why no money was taken, as far as anybody knows. */
const notCharged =
  (pending: PendingRecord, answer: Exclude<TerminalAnswer, Approved>): ThunkAction<Promise<string>> =>
  async () => {
    if (answer.outcome === 'unknown' && mayStillTell(pending)) return unresolvedText(pending);
    // The terminal has said no; where it can't be asked, the cashier has.
    await clearPendingPayment(pending);
    return answer.outcome === 'refused' ? answer.why : 'labels.terminalPayment.returnCodeMessage.transactionCancelled';
  };

/** The money has moved: whatever fails from here on is no reason to ask for it again. */
const bookCharge =
  (
    pending: PendingRecord,
    answer: Approved,
    before: Invoice | undefined,
  ): ThunkAction<Promise<Omit<Charged, 'device'>>> =>
  async (dispatch, getState) => {
    const { money } = answer;
    try {
      const answered = await dispatch(noteAnswer(pending, money));
      const invoice = selectInvoice(getState(), pending.invoiceNo) ?? before;
      const endInvoice = await dispatch(book(answered, invoice));
      return { answer, ...(invoice ? { amounts: { ...amountsOf(invoice, money.saleAmount), endInvoice } } : {}) };
    } catch (error) {
      void addPosErrorLog(`The card was charged for invoice ${pending.invoiceNo}, and not booked: ${messageOf(error)}`);
      tellNotBooked(pending, money);
      throw error;
    }
  };

/** Charges a card, and books what it has paid. Rejects with the reason, for the cashier, when nothing was booked. */
export const charge =
  (order: Charge): ThunkAction<Promise<Charged>> =>
  async (dispatch, getState) => {
    const { device, invoiceNo, sum, tip } = order;
    const terminal = cardTerminal(device.deviceId);
    if (!terminal) throw new Error('labels.terminalPayment.returnCodeMessage.communicationError');
    const before = selectInvoice(getState(), invoiceNo);
    const pending = draftRecord(getState(), order);
    void addPosLog(`START Payment terminal transaction for invoice ${invoiceNo} with sum ${sum}, tip ${tip}`);
    await begin(pending);
    const { currency, isTopUp } = pending;
    const sale = { device, invoiceNo, sum, tip, currency, isTopUp };
    const first = await dispatch(askTerminal(pending, (conversation) => terminal.sale(sale, conversation)));
    const answer = await dispatch(clearUp(pending, first));
    if (answer.outcome === 'approved') return { ...(await dispatch(bookCharge(pending, answer, before))), device };
    dispatch(hearLater(first, pending));
    const why = await dispatch(notCharged(pending, answer));
    if (answer.outcome === 'refused') await dispatch(printPapers(answer, device));
    throw new Error(why);
  };
