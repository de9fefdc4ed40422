import { TERMINAL_ERROR } from '@/core/constants/codes';
import { service } from '@/core/services';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { sleep } from '@/core/utils/time';
import { setting } from '@/features/config/settings';
import type { Device } from '@/features/devices/types';
import type { Invoice } from '@/features/invoice/types';
import { showTerminalError } from '../messages';
import { reachableTerminal } from './device';
import type { TerminalDocument } from './document';
import type { IdCardClient } from './idCard';
import { clientOfIdCard } from './idCard';
import { endTerminalConnection, once } from './link';
import { readCardRequest } from './requests';
import { messageKey, refusalOf } from './returnCodes';
import { cancelTransaction, failedAnswer, LAST_GOOD_CODE } from './sale';

declare module '@/core/services' {
  interface OptionalServices {
    /** Finds the client whose card was read at the terminal, and puts them on the bill where they may be. */
    addClientOfIdCard: (invoice: Invoice, card: { cardNo: string; identificationCode: string }) => Promise<void>;
  }
}

/** The terminal isn't ready for the next card at once. */
const PAUSE = 2000;

const isWanted = (state: RootState): boolean =>
  state.offline.online && state.cashpoint.assigned?.idCardReader !== false && setting(state, 'emvLoyaltyCardCheck');

const failure = (error: unknown): Error => {
  const answer = failedAnswer(error);
  return new Error(answer.outcome === 'refused' ? answer.why : messageKey('communicationError'));
};

async function readCard(device: Device, state: RootState, sum: number): Promise<TerminalDocument> {
  const answer = await once(device, { request: readCardRequest(state, sum) }).catch((error) => {
    throw failure(error);
  });
  const code = answer.number('ReturnCode');
  if (code === 0 || code === 1) return answer;
  throw new Error(refusalOf(answer.text('Reason'), code) || messageKey('smartcardReaderError'));
}

/** Before a payment: a client's own card may be read at the terminal, and bring its discounts. */
export const readCardForTransaction =
  (invoice: Invoice, sum: number, device: Device): ThunkAction<Promise<void>> =>
  async (_dispatch, getState) => {
    if (!isWanted(getState())) return;
    try {
      const answer = await readCard(device, getState(), sum);
      const [identificationCode, cardNo] = [answer.text('IDCode'), answer.text('CardNumber')];
      if (answer.has('IDCard')) await endTerminalConnection();
      if (identificationCode && cardNo) {
        await service('addClientOfIdCard')?.(invoice, { cardNo, identificationCode });
      }
    } catch (error) {
      await endTerminalConnection();
      throw error;
    }
    await sleep(PAUSE);
  };

/** Reads an identity card for the client's form. Rejects when there is none to read. */
export const createReadIDCardRequest =
  (_device: Device, stopped: AbortSignal): ThunkAction<Promise<IdCardClient>> =>
  async (_dispatch, getState) => {
    const terminal = reachableTerminal(getState());
    // Once it is accepted the request is over; else nobody waits for the terminal any longer.
    const stop = () => void cancelTransaction(terminal).catch(() => endTerminalConnection(true));
    stopped.addEventListener('abort', stop);
    try {
      const request = readCardRequest(getState());
      const answer = await once(terminal, { request, showBusyMessage: true });
      const code = answer.number('ReturnCode') ?? 0;
      if (!answer.has('IDCard')) {
        if (stopped.aborted) throw new Error(TERMINAL_ERROR.cancel);
        showToaster('labels.clients.notIdCardError', { type: 'error' });
        throw new Error(`${code}`);
      }
      if (code <= LAST_GOOD_CODE) return clientOfIdCard(answer);
      showTerminalError(refusalOf(answer.text('Reason'), code), code);
      throw new Error(`${code}`);
    } finally {
      await endTerminalConnection();
    }
  };
