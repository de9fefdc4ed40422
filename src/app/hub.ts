import { getApiBaseUrl } from '@/core/api/baseUrl';
import { getTokenFromSession, getUserFromToken, isTokenValidAtLeast10Minutes } from '@/core/api/tokens';
import { isProduction } from '@/core/constants/environment';
import { loadSignalR } from '@/core/hub/signalr';
import { holdSocketManager, SocketManager } from '@/core/hub/socket';
import { addPosLog, isDebugLogEnabled } from '@/core/log/appLogger';
import { reportError } from '@/core/platform/crashReports';
import type { Store } from '@/core/store/holder';
import { systemClock } from '@/core/utils/clock';
import { refreshTokens } from '@/features/auth/operations/tokens';
import { selectIsForCashpoint } from '@/features/auth/selectors';
import { hubListeners } from './hubMessages';

export const hubAddress = (): string => `${getApiBaseUrl()}socket`;

/** The stored one won't do if it is the `refused` one, or has less than ten minutes left. */
export async function freshToken(store: Store, refused?: string | null): Promise<string | null> {
  const token = await getTokenFromSession();
  if (token !== refused && isTokenValidAtLeast10Minutes(getUserFromToken(token))) return token;
  void addPosLog('Token is invalid, refreshing token during socket reconnection');
  await store.dispatch(refreshTokens());
  return getTokenFromSession();
}

/** Lets this till's store talk to the hub. It connects once the back office has answered. */
export function prepareHub(store: Store): void {
  const manager = new SocketManager(store, {
    clock: systemClock,
    loadTransport: loadSignalR,
    address: hubAddress,
    isSwitchedOff: () => store.getState().config.socketOff,
    isLoggedIn: () => selectIsForCashpoint(store.getState()),
    readToken: getTokenFromSession,
    freshToken: (refused) => freshToken(store, refused),
    listeners: hubListeners,
    log: (text) => void addPosLog(text),
    debug: (text) => {
      if (isDebugLogEnabled()) void addPosLog(text(), true);
    },
    reportError: (error, kind) => {
      if (isProduction()) reportError(error, { ErrorType: kind });
      else console.warn(kind, error);
    },
  });
  holdSocketManager(manager);
}
