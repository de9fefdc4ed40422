import { communicate } from '@/core/api/communicate';
import { markLogin } from '@/core/api/logins';
import type { TokenRecord } from '@/core/api/types';
import { getDeviceInfo } from '@/core/platform/deviceInfo';
import type { ThunkAction } from '@/core/store/thunk';
import type { BindingAnswer } from '@/features/cashpoint/types';
import { BINDING_TIMEOUT, startWork, takeCashpoint } from './binding';

/** Makes this device work as that cashpoint, whichever device did so before. */
export const activateDevice =
  (cashpointId: number): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    if (getState().cashpoint.deviceActivationFetching) return;
    dispatch({ type: 'Cashpoint/ACTIVATION_REQUEST' });
    const login = markLogin();
    try {
      const info = await getDeviceInfo();
      const answer = await communicate<BindingAnswer & { tokenPair: TokenRecord }>({
        url: 'registerDevice',
        method: 'post',
        data: { deviceInfo: JSON.stringify(info), cashpointId, deviceId: info.uniqueId },
        options: { timeout: BINDING_TIMEOUT },
      });
      const { data } = answer.data;
      await dispatch(takeCashpoint(data, data.tokenPair));
      dispatch(startWork(data, data.tokenPair));
    } catch (error) {
      if (!login.hasEnded()) dispatch({ type: 'Cashpoint/ACTIVATION_FAIL' });
      throw error;
    }
  };
