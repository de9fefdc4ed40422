import { messageOf } from '@/core/api/errors';
import { addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { roundMoney } from '@/core/utils/numbers';
import { withTimeLimit } from '@/core/utils/timeLimit';
import { ADYEN_PAYMENT } from '@/features/devices/rules/models';
import { selectDevices } from '@/features/devices/selectors';
import type { Device } from '@/features/devices/types';
import { CONFIRM_TRANSACTION, updateTransactionType } from '@/features/terminals/actions';
import type { Conversation, MovedMoney, TerminalAnswer } from '@/features/terminals/cardTerminal';
import { cardTerminal, refused, unknown } from '@/features/terminals/cardTerminal';
import type { PendingRecord } from '../types';
import { keep } from './keep';
import { showRun } from './state';

const CANCEL_LIMIT = 10_000;
const LAST_LOOK = 15_000;

const leftAlone = { isAtTerminal: false, status: '', stop: null };

/** Records of earlier versions were only made for these. */
export const terminalOf = ({ deviceId = ADYEN_PAYMENT }: Pick<PendingRecord, 'deviceId'>) => cardTerminal(deviceId);

/** What became of the others is for the cashier alone to say. */
function mayLookUp(pending: PendingRecord): boolean {
  const terminal = terminalOf(pending);
  return !!terminal?.lookUp && (terminal.mayLookUp?.(pending) ?? true);
}

/** Whether the cashier's "no" isn't the end of it: a terminal that wouldn't stop may charge the card a moment later. */
export function mayStillTell(pending: PendingRecord): boolean {
  const terminal = terminalOf(pending);
  return mayLookUp(pending) || (!!terminal?.lookUp && !!terminal.cancel);
}

const deviceOf =
  ({ deviceId = ADYEN_PAYMENT }: PendingRecord): ThunkAction<Device | undefined> =>
  (_dispatch, getState) =>
    selectDevices(getState()).find((device) => device.deviceId === deviceId);

/** Never rejects: whatever becomes of the question says nothing about the money. */
async function heard(answer: Promise<TerminalAnswer>): Promise<TerminalAnswer> {
  try {
    return await answer;
  } catch (error) {
    return unknown(messageOf(error));
  }
}

/** What the cancel button does while the terminal works. The terminal's own answer still decides what happened. */
const stopping =
  (pending: PendingRecord, stopped: AbortController): ThunkAction<(() => void) | null> =>
  (dispatch) => {
    const cancel = terminalOf(pending)?.cancel;
    if (!cancel) return null;
    const stop = () => {
      showRun({ stop: null });
      void addPosLog('Cancelling terminal transaction!');
      const device = dispatch(deviceOf(pending));
      withTimeLimit(CANCEL_LIMIT, () => dispatch(cancel(pending, device))).then(
        () => stopped.abort(),
        (error) => {
          void addPosLog(`The terminal does not stop: ${messageOf(error)}`);
          if (stopped.signal.aborted) return;
          showRun({ status: 'labels.terminalPayment.returnCodeMessage.cancelFailedPleaseWaitError', stop });
        },
      );
    };
    return stop;
  };

const noteIn =
  (pending: PendingRecord) =>
  async (known: Partial<PendingRecord>): Promise<void> => {
    Object.assign(pending, known);
    await keep(pending);
  };

/** Lets a driver speak with its terminal: the cashier sees how far it is, and can stop it. */
export const converse =
  <T>(
    pending: PendingRecord,
    speak: (conversation: Conversation) => ThunkAction<Promise<T>>,
  ): ThunkAction<Promise<T>> =>
  async (dispatch) => {
    const stopped = new AbortController();
    const stop = dispatch(stopping(pending, stopped));
    showRun({ isAtTerminal: true, status: '', stop });
    const conversation: Conversation = {
      tell: (status, mayStop = true) => showRun({ status, stop: mayStop && !stopped.signal.aborted ? stop : null }),
      note: noteIn(pending),
      stopped: stopped.signal,
    };
    try {
      return await dispatch(speak(conversation));
    } finally {
      showRun(leftAlone);
    }
  };

export const askTerminal =
  (
    pending: PendingRecord,
    ask: (conversation: Conversation) => ThunkAction<Promise<TerminalAnswer>>,
  ): ThunkAction<Promise<TerminalAnswer>> =>
  (dispatch) =>
    heard(dispatch(converse(pending, ask)));

type Later = Promise<TerminalAnswer> | undefined;

/** An answer that comes late ends the waiting, if it says something. */
function orLater<T>(work: Promise<T>, later: Later): Promise<T | TerminalAnswer> {
  if (!later) return work;
  const known = later.then((answer) => (answer.outcome === 'unknown' ? new Promise<never>(() => {}) : answer));
  return Promise.race([work, known]);
}

/** Asks the terminal what became of it. Whoever presses cancel leaves it at that. */
export const lookUp =
  (pending: PendingRecord, later?: Later, limit?: number): ThunkAction<Promise<TerminalAnswer>> =>
  async (dispatch) => {
    const terminal = terminalOf(pending);
    if (!terminal?.lookUp || !mayLookUp(pending)) return unknown('This terminal can not be asked again');
    const leave = new AbortController();
    const left = new Promise<TerminalAnswer>((resolve) => {
      leave.signal.addEventListener('abort', () => resolve(unknown('Nobody waits for the terminal any longer')));
    });
    const timer = limit === undefined ? null : setTimeout(() => leave.abort(), limit);
    showRun({ isAtTerminal: true, status: 'labels.transaction.CONNECTING_TO_TERMINAL', stop: () => leave.abort() });
    try {
      const answer = heard(
        dispatch(terminal.lookUp(pending, dispatch(deviceOf(pending)), leave.signal, noteIn(pending))),
      );
      return await orLater(Promise.race([answer, left]), later);
    } finally {
      if (timer) clearTimeout(timer);
      showRun(leftAlone);
    }
  };

/** Without the cashier, and no longer than a terminal takes that answers at all. */
export const lastLook = (pending: PendingRecord, later?: Later): ThunkAction<Promise<TerminalAnswer>> =>
  lookUp(pending, later, LAST_LOOK);

/** As far as the cashier can tell. What the guest added on the terminal itself stands on its receipt only. */
const asAskedFor = ({ saleAmount, tipAmount = 0 }: PendingRecord): MovedMoney => ({
  saleAmount: roundMoney(saleAmount - tipAmount),
  tipAmount,
});

/** The question stands until it is answered, or until the terminal does so itself. */
const askCashier =
  (pending: PendingRecord, later: Later): ThunkAction<Promise<boolean | TerminalAnswer>> =>
  async (dispatch, getState) => {
    const { invoiceNo, saleAmount: sum } = pending;
    const invoice = getState().invoices.headers.get(invoiceNo) ?? { invoiceNo };
    dispatch(updateTransactionType(CONFIRM_TRANSACTION, { invoice, sum }));
    const asked = new Promise<boolean>((answer) => {
      showRun({ question: { pending, answer } });
    });
    const answer = await orLater(asked, later);
    showRun({ question: null });
    dispatch(updateTransactionType());
    return answer;
  };

const cancelled: TerminalAnswer = refused('labels.terminalPayment.returnCodeMessage.transactionCancelled');

/** The cashier has said that nothing was charged: nothing is to be charged later, either. Gives whether the terminal agrees. */
const stopForGood =
  (pending: PendingRecord): ThunkAction<Promise<boolean>> =>
  async (dispatch) => {
    const cancel = terminalOf(pending)?.cancel;
    if (!cancel) return false;
    const device = dispatch(deviceOf(pending));
    try {
      await withTimeLimit(CANCEL_LIMIT, () => dispatch(cancel(pending, device)));
      return true;
    } catch (error) {
      void addPosLog(`The terminal does not stop: ${messageOf(error)}`);
      return false;
    }
  };

/**
 * Finds out what became of money that may have moved: by the terminal, else by the cashier. It stays unknown when the
 * cashier says no and the terminal says nothing: a no may be wrong, and a payment that is still running may succeed.
 */
export const clearUp =
  (pending: PendingRecord, first: TerminalAnswer): ThunkAction<Promise<TerminalAnswer>> =>
  async (dispatch) => {
    if (first.outcome !== 'unknown') return first;
    const { invoiceNo } = pending;
    void addPosLog(`Payment terminal DID NOT respond with a valid result for invoice ${invoiceNo} ${first.why}`);
    const found = await dispatch(lookUp(pending, first.later));
    if (found.outcome !== 'unknown') return found;
    void addPosLog(`What became of the card payment of invoice ${invoiceNo} is for the cashier to say: ${found.why}`);
    const said = await dispatch(askCashier(pending, first.later));
    if (typeof said !== 'boolean') return said;
    void addPosLog(
      `The cashier says that the card payment of invoice ${invoiceNo} ${said ? 'went' : 'did not go'} through`,
    );
    if (said) return { outcome: 'approved', money: asAskedFor(pending) };
    await noteIn(pending)({ isDenied: true });
    const hasStopped = await dispatch(stopForGood(pending));
    if (hasStopped && !mayLookUp(pending)) return cancelled;
    const last = await dispatch(lastLook(pending, first.later));
    const hasNone = last.outcome === 'unknown' && last.hasNone;
    return hasStopped && hasNone && !pending.reversal ? cancelled : last;
  };
