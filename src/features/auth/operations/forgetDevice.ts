import { messageOf } from '@/core/api/errors';
import { sendRequest } from '@/core/api/request';
import { getTokenFromSession, getUserFromToken, isTokenValid } from '@/core/api/tokens';
import type { ThunkAction } from '@/core/store/thunk';
import { PromiseTimeout } from '@/core/utils/promiseTimeout';
import { logOut } from './logOut';
import { refreshTokens } from './tokens';

const WAIT_FOR_TOKENS = 10_000;

/**
 * Gives the cashpoint back, so that another device can work as it. The promise always resolves. The answer comes after
 * the log-out, when every other answer is dropped.
 */
const untieCashPoint = (): ThunkAction<Promise<void>> => async () => {
  const token = await getTokenFromSession();
  await sendRequest({ url: 'Cashpoint/Untie', method: 'put', isStatusEnough: true }, token).catch((error) =>
    console.warn('The cashpoint was not given back:', messageOf(error)),
  );
};

/** Logs the company out and gives the cashpoint back; resolves when the back office has answered. */
export const forgetDevice = (): ThunkAction<Promise<void>> => async (dispatch, getState) => {
  const token = await getTokenFromSession();
  if (getState().offline.online && !isTokenValid(getUserFromToken(token))) {
    await new PromiseTimeout(dispatch(refreshTokens()), WAIT_FOR_TOKENS).promise.catch(() => {});
  }
  const released = dispatch(untieCashPoint());
  await dispatch(logOut());
  await released;
};
