import { addPosLog } from '@/core/log/appLogger';
import { perStore } from '@/core/store/holder';
import { showToaster } from '@/core/toaster/toaster';
import { apiError, statusOf } from './errors';
import { markLogin } from './logins';
import { renewTokens } from './renewTokens';
import { logFailure, sendRequest } from './request';
import { getTokenFromSession } from './tokens';
import type { ApiAnswer, ApiCall } from './types';

/** Their 401 is about what was typed or about the login itself: new tokens wouldn't help. */
const WITHOUT_RENEWAL = new Set(['register', 'activate', 'token']);
const PAUSE_BETWEEN_NOTICES = 300_000;

const notices = perStore(() => ({ notLinkedAt: Number.NEGATIVE_INFINITY }));

function tellIfNotLinked(error: unknown): void {
  const told = notices();
  if (statusOf(error) !== 403 || Date.now() - told.notLinkedAt < PAUSE_BETWEEN_NOTICES) return;
  told.notLinkedAt = Date.now();
  void addPosLog(`Token refresh rejected with 403: ${JSON.stringify(apiError(error)?.response?.data ?? '')}`);
  showToaster('labels.auth.deviceNotLinkedToCashpoint', {
    type: 'error',
    icon: 'lock-alert-outline',
    placement: 'top',
    duration: 15_000,
  });
}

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
    await renewTokens(token).catch((refusal) => {
      tellIfNotLinked(refusal);
      throw refusal;
    });
    return communicate<T>(call, true);
  }
  if (login.isWiped()) throw new Error(`Logged out before the answer to "${call.url}" came`);
  return answer;
}
