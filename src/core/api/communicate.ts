import { statusOf } from './errors';
import { markLogin } from './logins';
import { renewTokens } from './renewTokens';
import { logFailure, sendRequest } from './request';
import { getTokenFromSession } from './tokens';
import type { ApiAnswer, ApiCall } from './types';

/** Their 401 is about what was typed or about the login itself: new tokens wouldn't help. */
const WITHOUT_RENEWAL = new Set(['register', 'activate', 'token']);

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
    const mayRenew = statusOf(error) === 401 && !afterRenewal && !WITHOUT_RENEWAL.has(call.url) && !login.hasEnded();
    if (!mayRenew) {
      logFailure(call, error);
      throw error;
    }
    await renewTokens(token);
    return communicate<T>(call, true);
  }
  if (login.isWiped()) throw new Error(`Logged out before the answer to "${call.url}" came`);
  return answer;
}
