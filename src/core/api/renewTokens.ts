import { addPosLog } from '@/core/log/appLogger';
import { service } from '@/core/services';
import { perStore } from '@/core/store/holder';
import { showToaster } from '@/core/toaster/toaster';
import { apiError, messageOf, statusOf } from './errors';
import { markLogin } from './logins';
import { logFailure, sendRequest } from './request';
import { checkTokens, getTokenFromSession, getTokenPair } from './tokens';
import type { ApiAnswer, ApiCall, TokenPair, TokenRecord } from './types';

const TOKEN_REQUEST_TIMEOUT = 60_000;

const renewal = perStore((): { underWay: Promise<void> | null } => ({ underWay: null }));

async function tokenRefresh(pair: TokenPair): Promise<ApiAnswer<TokenRecord>> {
  if (!pair.token || !pair.refreshToken) {
    const message = 'Application is missing refreshToken or Token, unable to request new tokens';
    void addPosLog(message);
    await service('loseLogin')();
    throw new Error(message);
  }
  const { token, refreshToken } = pair;
  const call: ApiCall = {
    url: 'token',
    method: 'post',
    data: { refreshToken, token },
    options: { timeout: TOKEN_REQUEST_TIMEOUT },
  };
  try {
    return await sendRequest<TokenRecord>(call, await getTokenFromSession());
  } catch (error) {
    logFailure(call, error);
    throw error;
  }
}

const REFUSALS = new Set<number | undefined>([400, 401, 403]);

/** The back office doesn't take the login back: another device may work as this cashpoint, and both would sell as one. */
async function endIfRefused(error: unknown): Promise<void> {
  if (!REFUSALS.has(statusOf(error))) return;
  const reason = JSON.stringify(apiError(error)?.response?.data ?? '');
  void addPosLog(`Token refresh rejected with ${statusOf(error)}: ${reason}`);
  void addPosLog(`Error on token refresh, logging company out: ${messageOf(error)}`);
  showToaster('labels.auth.deviceNotLinkedToCashpoint', {
    type: 'error',
    icon: 'lock-alert-outline',
    placement: 'top',
    duration: 15_000,
  });
  await service('loseLogin')();
}

/**
 * The pair stays until its successor is stored: without an answer nobody knows whether the back office has exchanged it,
 * and the next renewal asks again with the same one.
 */
async function exchange(refused: string | null | undefined): Promise<void> {
  const login = markLogin();
  const pair = await getTokenPair();
  if (refused !== undefined && pair.token && pair.token !== refused) return;
  const answer = await tokenRefresh(pair).catch(async (error) => {
    if (!login.hasEnded()) await endIfRefused(error);
    throw error;
  });
  if (login.hasEnded()) throw new Error('Logged out while the tokens were renewed');
  const record = answer.data.data;
  checkTokens(record);
  await service('manageTokens')(record);
}

/**
 * The back office takes each refresh token once, so whoever needs new tokens while an exchange is under way shares it.
 * With the token that a request was refused with, nothing is exchanged when a newer one is stored already.
 */
export function renewTokens(refused?: string | null): Promise<void> {
  const shared = renewal();
  if (shared.underWay) return shared.underWay;
  const run = exchange(refused).finally(() => {
    if (shared.underWay === run) shared.underWay = null;
  });
  shared.underWay = run;
  return run;
}

/** After a log-out nobody waits for the exchange of the login that has ended. */
export function forgetRenewal(): void {
  renewal().underWay = null;
}
