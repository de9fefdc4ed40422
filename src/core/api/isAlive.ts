import { failedInside, noAnswer } from './errors';
import { sendRequest } from './request';

const TIMEOUT = 10_000;

const tellsOfError = (text: string): boolean => {
  try {
    return !!JSON.parse(text)?.error;
  } catch {
    return false;
  }
};

/**
 * Rejects unless the back office is there, at the till's own address or another. Nothing is read from the answer, so it may
 * come in any form, such as plain text; only a page, as a hotel's network shows one to log in, is somebody else's.
 */
export async function askAlive(timeout = TIMEOUT, api?: string): Promise<void> {
  const call = { url: 'Alive', api, options: { timeout }, responseType: 'text', isStatusEnough: true } as const;
  const answer = await sendRequest(call, null);
  const text = typeof answer.data === 'string' ? (answer.data as string).trim() : '';
  if (text.startsWith('<')) throw noAnswer('A page came in the place of an answer', answer.config);
  if (tellsOfError(text)) throw failedInside(answer);
}

/** Whether a back office answers at that address; asked before the till moves there. */
export const isAlive = (api: string): Promise<boolean> =>
  askAlive(TIMEOUT, api).then(
    () => true,
    () => false,
  );
