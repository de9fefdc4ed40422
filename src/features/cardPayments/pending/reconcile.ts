import { messageOf } from '@/core/api/errors';
import { backgroundWorker } from '@/core/backgroundWorker';
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import { store } from '@/core/store/holder';
import type { ThunkAction } from '@/core/store/thunk';
import { askingForMoney } from '@/features/paymentTypes/askingForMoney';
import type { MovedMoney } from '@/features/terminals/cardTerminal';
import { noteAnswer } from '../run/booking';
import type { Settled } from '../run/earlier';
import { bookEarlier, isAnswered } from '../run/earlier';
import { goOnAndTell } from '../run/goOnAndTell';
import { keep } from '../run/keep';
import { tellEscalated, tellRecovered, tellUnresolved } from '../run/messages';
import { endRun, showRun } from '../run/state';
import { lookUp } from '../run/talk';
import type { PendingRecord } from '../types';
import { clearPendingPayment, loadPendingPayment } from './record';

const ADYEN_PENDING_MAX_ATTEMPTS = 5;
const ADYEN_PENDING_MAX_AGE_MS = 86_400_000;

/** `ambiguous`: nobody knows yet, and the record stays. `skipped`: something is being paid right now. */
export type AdyenReconcileResult = Settled['status'] | 'ambiguous' | 'skipped' | 'none';

const isGivenUp = ({ attemptCount, startTime }: PendingRecord): boolean =>
  attemptCount > ADYEN_PENDING_MAX_ATTEMPTS || Date.now() - Date.parse(startTime) >= ADYEN_PENDING_MAX_AGE_MS;

const escalate =
  (pending: PendingRecord): ThunkAction<Promise<AdyenReconcileResult>> =>
  async () => {
    const { invoiceNo, attemptCount, transactionId } = pending;
    const what = `invoiceNo=${invoiceNo} attempts=${attemptCount} transactionId=${transactionId ?? ''}`;
    void addPosErrorLog(`AdyenPendingPayment::escalated unresolved record ${what}`);
    tellEscalated(pending);
    await clearPendingPayment(pending);
    return 'escalated';
  };

/** What became of it, by the terminal alone: nobody is asked before somebody wants to take money again. */
const askAgain =
  (pending: PendingRecord, isStart: boolean): ThunkAction<Promise<MovedMoney | 'cleared' | 'ambiguous'>> =>
  async (dispatch) => {
    const answer = await dispatch(lookUp(pending));
    if (answer.outcome === 'approved') return answer.money;
    if (answer.outcome === 'refused') {
      await clearPendingPayment(pending);
      return 'cleared';
    }
    void addPosLog(`AdyenPendingPayment::ambiguous outcome retained for invoiceNo=${pending.invoiceNo}: ${answer.why}`);
    if (isStart) tellUnresolved(pending);
    return 'ambiguous';
  };

const reconcile =
  (isStart: boolean): ThunkAction<Promise<AdyenReconcileResult>> =>
  async (dispatch) => {
    const held = await loadPendingPayment();
    if (!held) return 'none';
    // A waiter may look at a handheld ten times while the terminal is off: only starts count.
    const isCounted = isStart && !held.money;
    const pending = isCounted ? { ...held, attemptCount: held.attemptCount + 1 } : held;
    if (!held.money && isGivenUp(pending)) return dispatch(escalate(pending));
    if (isCounted) await keep(pending);
    const money = held.money ?? (await dispatch(askAgain(pending, isStart)));
    if (typeof money === 'string') return money;
    const answered = isAnswered(pending) ? pending : await dispatch(noteAnswer(pending, money));
    const { status, amounts } = await dispatch(bookEarlier(answered));
    if (status === 'recorded') tellRecovered(pending);
    if (amounts) dispatch(goOnAndTell(pending.invoiceNo, amounts));
    return status;
  };

/**
 * Settles a card payment whose end was lost with the till, or in the background. Never while a payment runs, which may be the
 * very one. The promise always resolves.
 */
export const reconcilePendingAdyenPayment =
  (isStart = true): ThunkAction<Promise<AdyenReconcileResult>> =>
  async (dispatch) => {
    const run = async (): Promise<AdyenReconcileResult> => {
      showRun({ isEarlier: true });
      try {
        return await dispatch(reconcile(isStart));
      } catch (error) {
        void addPosErrorLog(`AdyenPendingPayment::reconcile error retained: ${messageOf(error)}`);
        return 'ambiguous';
      } finally {
        endRun();
      }
    };
    return (await askingForMoney().run(run)) ?? 'skipped';
  };

/** Each return to the foreground is another chance to hear what became of it. */
export const registerAdyenPendingPaymentLifecycle = (): ThunkAction => () => {
  backgroundWorker.subscribeToAppStateChange('adyenPendingPayment', (state) => {
    if (state === 'active') void store.dispatch(reconcilePendingAdyenPayment(false));
  });
};
