import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import type { PendingPayment, TerminalAnswer } from '../cardTerminal';
import { unknown } from '../cardTerminal';
import { terminalError } from '../nexo/errors';
import { buildNexoAbortRequest, buildNexoTransactionStatusRequest, getMessageHeader } from '../nexo/requests';
import type { AskedAfter } from '../nexo/status';
import { referenceOf, untilKnown } from '../nexo/status';
import type { CloudAddress } from './device';
import { addressOf } from './device';
import { askTerminal } from './proxy';

const ADYEN_RECOVERY_TIMEOUT = 60_000;

interface Patience {
  signal: AbortSignal;
  limit: number;
  /** What the cashier reads when the terminal has never heard of it. */
  neverHeard: string;
  wasBusy?: boolean;
}

const askAfter =
  (pending: AskedAfter & Partial<CloudAddress>, patience: Patience): ThunkAction<Promise<TerminalAnswer>> =>
  async (_dispatch, getState) => {
    const [address, reference] = [addressOf(pending), referenceOf(pending)];
    if (!address || !reference) return unknown('The terminal does not know it by any name');
    return untilKnown({
      pending,
      ...patience,
      ask(over) {
        const header = getMessageHeader(getState(), address.poiid, 'TransactionStatus');
        return askTerminal(getState(), address, buildNexoTransactionStatusRequest(header, reference), { signal: over });
      },
    });
  };

/** What became of an order whose answer was lost. */
export const queryPendingPaymentStatus = (pending: PendingPayment, signal: AbortSignal) =>
  askAfter(pending, {
    signal,
    limit: ADYEN_RECOVERY_TIMEOUT,
    neverHeard: 'labels.terminalPayment.returnCodeMessage.transactionCancelled',
  });

const SURE_WITHIN = 10_000;
/** Nobody pays as fast as that, with the next guest at the terminal by then. */
const AT_ONCE = 5000;

interface Refusal {
  /** For the cashier. */
  why: string;
  condition: string | undefined;
  /** When the order left. */
  since: number;
}

/**
 * A browser repeats a request by itself when its connection breaks, and the till doesn't hear of it. The terminal turns the
 * second order down because it works on the first, or has carried that out: then the first one counts.
 */
export const unlessHeardBefore = (order: AskedAfter & CloudAddress, { why, condition, since }: Refusal) =>
  askAfter(order, {
    signal: new AbortController().signal,
    limit: SURE_WITHIN,
    neverHeard: why,
    wasBusy: condition === 'Busy' && Date.now() - since < AT_ONCE,
  });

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
