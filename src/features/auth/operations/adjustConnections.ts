import { withEndSlash } from '@/core/api/baseUrl';
import { isAlive } from '@/core/api/isAlive';
import { getTokenFromSession, getUserFromToken, isTokenValidAtLeast10Minutes } from '@/core/api/tokens';
import { closeSocket, openSocket } from '@/core/hub/socket';
import { socketStatusMessage } from '@/core/hub/status';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { getConfigCaseInsensitive } from '@/core/utils/config';
import { fetchSection } from '@/features/config/operations/sections';
import { getApiUrlByRegion } from './regionApi';
import { refreshTokens } from './tokens';

/** With the hub off there is nothing that would have to find the new address. */
const adjustAddress =
  (wanted: string | null, isHubOff: boolean): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const held = getState().config.customApi;
    if (wanted === held) return;
    if (wanted && !(await isAlive(wanted))) {
      showToaster('labels.invalidCustomAPI', { type: 'error' });
      return;
    }
    dispatch({ type: 'Config/SET_CUSTOM_API', api: wanted });
    if (!isHubOff) dispatch(closeSocket());
    if (!wanted) void dispatch(getApiUrlByRegion());
  };

const reopenHub = (): ThunkAction<Promise<void>> => async (dispatch) => {
  dispatch(socketStatusMessage('offline'));
  let token = await getTokenFromSession();
  if (!isTokenValidAtLeast10Minutes(getUserFromToken(token))) {
    await dispatch(refreshTokens());
    token = await getTokenFromSession();
  }
  dispatch(openSocket(undefined, token));
};

/** A company may have a back office of its own, and may do without the hub. */
export const adjustConnectionsIfNeeded = (): ThunkAction<Promise<void>> => async (dispatch, getState) => {
  const entries = await fetchSection('VX5', ['customApi', 'socketOff']);
  const address = getConfigCaseInsensitive(entries, 'customApi').textValue;
  const socketOff = getConfigCaseInsensitive(entries, 'socketOff').booleanValue ?? false;
  const wasOff = getState().config.socketOff;

  await dispatch(adjustAddress(address ? withEndSlash(address) : null, socketOff || wasOff));
  dispatch({ type: 'Config/SET_SOCKET', socketOff });
  if (socketOff && !wasOff) dispatch(closeSocket());
  if (!socketOff && wasOff) await dispatch(reopenHub());
};
