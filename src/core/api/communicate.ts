import { perStore } from '@/core/store/holder';
import { statusOf } from './errors';
import { markLogin } from './logins';
import { renewTokens } from './renewTokens';
import { logFailure, sendRequest } from './request';
import { getTokenFromSession } from './tokens';
import type { ApiAnswer, ApiCall } from './types';

/** Their 401 is about what was typed or about the login itself: new tokens wouldn't help. */
const WITHOUT_RENEWAL = new Set(['register', 'activate', 'token']);

const HOPELESS_FOR = 60_000;

/** What was refused with new tokens, too, and when: as each renewal makes requests, one of these would bring the next. */
const refusedAnyway = perStore(() => new Map<string, number>());

const isHopeless = ({ url }: ApiCall): boolean =>
  Math.abs(Date.now() - (refusedAnyway().get(url) ?? Number.NEGATIVE_INFINITY)) < HOPELESS_FOR;

/**
 * Every request to the back office. One that is refused for its token goes again, once, with a new one. The promise
 * rejects with the HTTP client's error.
 */
export async function communicate<T = unknown>(call: ApiCall, afterRenewal = false): Promise<ApiAnswer<T>> {
  const login = markLogin();
  const token = await getTokenFromSession();
  let answer: ApiAnswer<T>;
  try {
    answer = await sendRequest<T>(call, token);
  } catch (error) {
    const isRefused = statusOf(error) === 401 && !WITHOUT_RENEWAL.has(call.url) && !login.hasEnded();
    if (isRefused && afterRenewal) refusedAnyway().set(call.url, Date.now());
    if (!isRefused || afterRenewal || isHopeless(call)) {
      logFailure(call, error);
      throw error;
    }
    await renewTokens(token).catch((failure) => {
      // What the back office says of the login is no answer to this request, which it has refused for its old token.
      throw statusOf(failure) === undefined ? failure : error;
    });
    return communicate<T>(call, true);
  }
  if (login.isWiped()) throw new Error(`Logged out before the answer to "${call.url}" came`);
  return answer;
}
