import { messageOf } from '@/core/api/errors';
import { noteLoginEnded } from '@/core/api/logins';
import { forgetRenewal } from '@/core/api/renewTokens';
import { getTokenFromSession, removeTokenPair } from '@/core/api/tokens';
import { closeSocket } from '@/core/hub/socket';
import { service } from '@/core/services';
import type { ThunkAction } from '@/core/store/thunk';
import { setLanguage } from '@/translations/setLanguage';

declare module '@/core/services' {
  interface OptionalServices {
    unsubscribeFromPushTopics: () => Promise<unknown>;
    wipeAdyenSDKSession: (reason: string) => Promise<unknown>;
  }
}

const ignored = (error: unknown): void => console.warn('While logging out:', messageOf(error));

const ended = (wiped: boolean): void => {
  noteLoginEnded(wiped);
  forgetRenewal();
};

const emptyOutbox = (): ThunkAction => (dispatch) => {
  dispatch({ type: 'Offline/RESET_STATE' });
  dispatch(setLanguage('en'));
};

const emptySlices = (): ThunkAction => (dispatch) => {
  ended(true);
  dispatch({ type: 'LOG_OUT' });
};

/** Makes the till as new: what it held belongs to a company or a cashpoint that it no longer works for. */
export const emptyTill = (): ThunkAction => (dispatch) => {
  dispatch(emptyOutbox());
  dispatch(emptySlices());
};

/** The log-out that a person has confirmed. Sales that never reached the back office go with it. */
export const logOut = (): ThunkAction<Promise<void>> => async (dispatch) => {
  service('unsubscribeFromPushTopics')?.().catch(ignored);
  service('wipeAdyenSDKSession')?.('logout').catch(ignored);
  const reading = getTokenFromSession();
  dispatch(emptyOutbox());
  // Requests that were started just before, such as the cashpoint's release, have read their token by then.
  await reading;
  dispatch(emptySlices());
  const removed = removeTokenPair();
  dispatch(closeSocket());
  await removed;
};

/**
 * The back office has refused the login, and nobody here asked for that. All that was sold stays, and waits until the
 * same cashpoint is bound again.
 */
export const loseLogin = (): ThunkAction<Promise<void>> => async (dispatch, getState) => {
  const { auth, cashpoint } = getState();
  const binding = cashpoint.assigned && {
    companyCode: auth.user?.companyCode ?? null,
    cashpointId: cashpoint.assigned.cashpointId,
  };
  ended(false);
  dispatch({ type: 'LOGIN_LOST', binding });
  const removed = removeTokenPair();
  dispatch(closeSocket());
  await removed;
};
