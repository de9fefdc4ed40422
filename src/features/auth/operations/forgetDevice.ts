import { communicate } from '@/core/api/communicate';
import { messageOf } from '@/core/api/errors';
import { getTokenFromSession, getUserFromToken, isTokenValid } from '@/core/api/tokens';
import type { ThunkAction } from '@/core/store/thunk';
import { PromiseTimeout } from '@/core/utils/promiseTimeout';
import { logOut } from './logOut';
import { refreshTokens } from './tokens';

const WAIT_FOR_TOKENS = 10_000;

/** Gives the cashpoint back, so that another device can work as it. The promise always resolves. */
export const untieCashPoint = (): ThunkAction<Promise<void>> => async () => {
  await communicate({ url: 'Cashpoint/Untie', method: 'put' }).catch((error) =>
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
