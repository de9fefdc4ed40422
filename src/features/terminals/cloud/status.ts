import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import type { PendingPayment, TerminalAnswer } from '../cardTerminal';
import { terminalError } from '../nexo/errors';
import { buildNexoAbortRequest, buildNexoTransactionStatusRequest, getMessageHeader } from '../nexo/requests';
import { referenceOf, untilKnown } from '../nexo/status';
import { addressOf } from './device';
import { askTerminal } from './proxy';

export const ADYEN_RECOVERY_TIMEOUT = 60_000;

/** What became of an order whose answer was lost. */
export const queryPendingPaymentStatus =
  (pending: PendingPayment, signal: AbortSignal): ThunkAction<Promise<TerminalAnswer>> =>
  async (_dispatch, getState) => {
    const [address, reference] = [addressOf(pending), referenceOf(pending)];
    if (!address || !reference) return { outcome: 'unknown', why: 'The terminal does not know it by any name' };
    return untilKnown({
      pending,
      signal,
      limit: ADYEN_RECOVERY_TIMEOUT,
      neverHeard: 'labels.terminalPayment.returnCodeMessage.transactionCancelled',
      ask(over) {
        const header = getMessageHeader(getState(), address.poiid, 'TransactionStatus');
        return askTerminal(getState(), address, buildNexoTransactionStatusRequest(header, reference), { signal: over });
      },
    });
  };

/** Asks the terminal to stop. Whatever it says to that, the payment's own answer tells what happened. */
export const cancelTransaction =
  (pending: PendingPayment): ThunkAction<Promise<void>> =>
  async (_dispatch, getState) => {
    const [address, reference] = [addressOf(pending), referenceOf(pending)];
    if (!address || !reference) throw terminalError('DeviceMissing');
    const header = getMessageHeader(getState(), address.poiid, 'Abort');
    const answer: unknown = await askTerminal(getState(), address, buildNexoAbortRequest(header, reference));
    if (!answer || answer === 'ok') return;
    showToaster('labels.terminalPayment.returnCodeMessage.cancelFailedPleaseWaitError', { type: 'error' });
  };
