import { communicate } from '@/core/api/communicate';
import { apiError, messageOf } from '@/core/api/errors';
import { checkTokens } from '@/core/api/tokens';
import type { TokenRecord } from '@/core/api/types';
import { appVersion } from '@/core/constants/environment';
import { addPosLog } from '@/core/log/appLogger';
import { getDeviceId } from '@/core/platform/deviceId';
import type { ThunkAction } from '@/core/store/thunk';
import { startDeviceActivation } from '@/features/cashpoint/actions';
import type { BindingAnswer } from '@/features/cashpoint/types';
import { setConfigWithPath } from '@/features/config/actions';
import { getApiVersion } from '@/features/config/operations/loads';
import { activateDevice } from './activateDevice';
import { BINDING_TIMEOUT, startWork, takeCashpoint } from './binding';
import type { Refusal } from './refusal';
import { takeBackRefusal, tellRefusal } from './refusal';
import { getApiUrlByRegion } from './regionApi';
import { manageTokens } from './tokens';

type CompanyLogin = BindingAnswer & { tokenPair: TokenRecord };

function reasonOf(error: unknown): Refusal {
  const failed = apiError(error);
  const answer = failed?.response;
  if (answer?.data) void addPosLog(`Identity login failed with message: ${answer.data.resultMsg}`);
  if (failed && !answer) return { key: 'labels.auth.noInternetConnection' };
  return { key: answer?.status === 401 ? 'labels.auth.incorrectCredentials' : 'labels.auth.loginApiError' };
}

const goOn = (error: unknown): void => console.warn('While binding:', messageOf(error));

/** Without a cashpoint of its own the device offers the company's; the only free one is taken at once. */
const chooseCashpoint =
  ({ cashpoints, tokenPair }: CompanyLogin): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    checkTokens(tokenPair);
    dispatch(setConfigWithPath(['appVersion'], appVersion));
    dispatch(startDeviceActivation(cashpoints ?? []));
    await dispatch(manageTokens(tokenPair));
    await dispatch(getApiUrlByRegion());
    await dispatch(getApiVersion()).catch(goOn);
    const [only, ...others] = cashpoints ?? [];
    if (!only || only.posDeviceId || others.length) return;
    // When it fails, the choice of cashpoints says so and offers it again.
    await dispatch(activateDevice(only.cashpointId)).catch(goOn);
  };

/** Binds this device with the company's own user name and password. */
export const handleLogin =
  (clientId: string, clientSecret: string): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    if (getState().session.registerFetching) return;
    dispatch(takeBackRefusal());
    dispatch({ type: 'LOGIN_REQUEST' });
    try {
      const deviceId = await getDeviceId(true);
      const answer = await communicate<CompanyLogin>({
        url: 'register',
        method: 'post',
        data: { clientId, clientSecret, deviceId },
        options: { timeout: BINDING_TIMEOUT },
      });
      const { data } = answer.data;
      void addPosLog(`Logged in to ${clientId}`);
      if (!data.assignedCashpoint) {
        await dispatch(chooseCashpoint(data));
        return;
      }
      await dispatch(takeCashpoint(data, data.tokenPair));
      await dispatch(getApiUrlByRegion());
      dispatch(startWork(data, data.tokenPair));
    } catch (error) {
      tellRefusal(reasonOf(error));
      dispatch({ type: 'LOGIN_FAIL' });
    }
  };
