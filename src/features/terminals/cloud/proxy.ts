import { communicate } from '@/core/api/communicate';
import { apiError, messageOf } from '@/core/api/errors';
import type { ApiAnswer } from '@/core/api/types';
import { addPosLog } from '@/core/log/appLogger';
import type { RootState } from '@/core/store/state';
import { translate } from '@/translations/translate';
import type { NexoAnswer } from '../nexo/answers';
import { errorText, foreignErrorText, TerminalError } from '../nexo/errors';
import { parseAdditionalResponse, textIn } from '../nexo/packedTexts';
import type { NexoRequest } from '../nexo/requests';
import type { CloudAddress } from './device';
import { merchantOf } from './device';

const LIMIT = 90_000;

export interface SendOptions {
  timeout?: number;
  signal?: AbortSignal;
}

/** What the maker's cloud says when it could not bring a message to its terminal. */
const EVENTS = [
  {
    text: 'Failed to send message to POI. There may be a network issue or it may not have the websocket connected',
    code: 'TerminalOffline',
  },
  { text: 'Did not receive a response from the POI.', code: 'TerminalNoAnswer' },
  { text: 'Timed out waiting for response from POI.', code: 'TransactionTimeout' },
  { text: 'Unknown POIID ', code: 'UnknownPOIIDSent' },
] as const;

function eventError(details = ''): TerminalError {
  const message = textIn(parseAdditionalResponse(details), 'message');
  const event = EVENTS.find(({ text }) => message.replaceAll('+', ' ').includes(text));
  if (event) return new TerminalError(event.code, errorText(event.code));
  return new TerminalError('EventNotification', message || errorText('UnknownResponse'));
}

interface RelayFailure {
  status?: number;
  errorCode?: string;
  message?: string;
}

/** Why the back office or the cloud behind it refused a message, as the user should read it. */
export function relayText(error: unknown): string {
  if (error instanceof TerminalError) return error.message;
  const { status, errorCode, message } = (apiError(error)?.response?.data ?? {}) as RelayFailure;
  if (status === 401) return translate('labels.hardware.adyenKeyNotFound');
  return (
    foreignErrorText(errorCode) ||
    message ||
    translate('labels.terminalPayment.returnCodeMessage.communicationError', { code: '' }).trim()
  );
}

/** What the terminals' maker has answered, with the back office's own wrapping or without. */
export const relayedIn = <T>({ data: body }: ApiAnswer<T>): T =>
  typeof body === 'object' && body !== null && 'data' in body ? body.data : (body as T);

interface Relayed {
  /** Below the merchant's account: "/devices/…/sync". */
  path: string;
  apiAddress: string;
  message?: NexoRequest;
  method?: 'GET' | 'POST';
}

/** Has the back office pass a message on: it alone holds the merchant's key. */
export async function sendRequest<T>(
  state: RootState,
  { path, apiAddress, message, method = 'POST' }: Relayed,
  { timeout = LIMIT, signal }: SendOptions = {},
): Promise<T> {
  const url = `${apiAddress.replace('{merchantId}', encodeURIComponent(merchantOf(state)))}${path}`;
  try {
    const answer = await communicate<T>({
      url: 'Adyen/Proxy',
      method: 'POST',
      data: { url, payload: JSON.stringify(message ?? {}), method },
      options: { timeout, signal },
      // A terminal that has stopped its work has nothing more to say.
      isStatusEnough: message?.SaleToPOIRequest.MessageHeader.MessageCategory === 'Abort',
    });
    return relayedIn(answer);
  } catch (error) {
    void addPosLog(`AdyenTerminal Request failed to ${url} with message ${messageOf(error)}`);
    throw error;
  }
}

/** Brings a message to a terminal, and gives its answer. Rejects with a `TerminalError` when it didn't get there. */
export async function askTerminal(
  state: RootState,
  { poiid, apiAddress }: CloudAddress,
  message: NexoRequest,
  options?: SendOptions,
): Promise<NexoAnswer | null> {
  const path = `/devices/${encodeURIComponent(poiid)}/sync`;
  const answer = await sendRequest<NexoAnswer | null>(state, { path, apiAddress, message }, options);
  // Whose identity card it was is nobody's business.
  const isPrivate = message.SaleToPOIRequest.MessageHeader.MessageCategory === 'CardAcquisition';
  if (!isPrivate) void addPosLog(`AdyenTerminal::API_RESPONSE = ${JSON.stringify(answer)}`, true);
  const event = answer?.SaleToPOIRequest?.EventNotification;
  if (!event) return answer;
  void addPosLog(`AdyenTerminal::EventNotification = ${JSON.stringify(event)}`);
  throw eventError(event.EventDetails);
}
