import { communicate } from '@/core/api/communicate';
import { apiError } from '@/core/api/errors';
import type { TokenRecord } from '@/core/api/types';
import { addPosLog } from '@/core/log/appLogger';
import { getDeviceId } from '@/core/platform/deviceId';
import type { ThunkAction } from '@/core/store/thunk';
import type { BindingAnswer } from '@/features/cashpoint/types';
import { mapActivationError } from '../rules/activationErrors';
import { BINDING_TIMEOUT, startWork, takeCashpoint } from './binding';
import { takeBackRefusal, tellRefusal } from './refusal';
import { getApiUrlByRegion } from './regionApi';

function logReason(error: unknown): void {
  const text = apiError(error)?.response?.data?.error?.messages?.[0]?.text;
  if (text) void addPosLog(`Activation failed with message: ${text}`);
}

/** Binds this device with a code that the back office gave out for one cashpoint. */
export const handleActivate =
  (activationCode: string): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    if (getState().session.registerFetching) return;
    dispatch(takeBackRefusal());
    dispatch({ type: 'LOGIN_REQUEST' });
    try {
      const deviceId = await getDeviceId(true);
      const answer = await communicate<BindingAnswer & TokenRecord>({
        url: 'activate',
        method: 'post',
        data: { activationCode, deviceId },
        options: { timeout: BINDING_TIMEOUT },
      });
      const { data } = answer.data;
      void addPosLog('Activated device with activation code');
      const { token, refreshToken } = data;
      await dispatch(takeCashpoint(data, { token, refreshToken }));
      await dispatch(getApiUrlByRegion());
      dispatch(startWork(data, data));
    } catch (error) {
      logReason(error);
      tellRefusal(mapActivationError(error));
      dispatch({ type: 'LOGIN_FAIL' });
    }
  };
