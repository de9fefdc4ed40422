import { communicate } from '@/core/api/communicate';
import { apiError } from '@/core/api/errors';
import type { TokenRecord } from '@/core/api/types';
import { addPosLog } from '@/core/log/appLogger';
import { getDeviceId } from '@/core/platform/deviceId';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import type { BindingAnswer } from '@/features/cashpoint/types';
import { mapActivationError } from '../rules/activationErrors';
import { BINDING_TIMEOUT, startWork, takeCashpoint } from './binding';
import { getApiUrlByRegion } from './regionApi';

const FAILURE = { type: 'error', icon: 'lock-alert-outline', placement: 'top' } as const;

function tellRefusal(error: unknown): void {
  const text = apiError(error)?.response?.data?.error?.messages?.[0]?.text;
  if (text) void addPosLog(`Activation failed with message: ${text}`);
  const reason = mapActivationError(error);
  if ('text' in reason) showToaster(reason.text, { ...FAILURE, disableTranslate: true });
  else showToaster(reason.key, FAILURE);
}

/** Binds this device with a code that the back office gave out for one cashpoint. */
export const handleActivate =
  (activationCode: string): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    if (getState().session.registerFetching) return;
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
      tellRefusal(error);
      dispatch({ type: 'LOGIN_FAIL' });
    }
  };
