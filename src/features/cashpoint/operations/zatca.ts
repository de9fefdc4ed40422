import { communicate } from '@/core/api/communicate';
import { messageOf } from '@/core/api/errors';
import { fetchData } from '@/core/api/fetchData';
import type { ApiBody } from '@/core/api/types';
import type { ThunkAction } from '@/core/store/thunk';
import type { ZatcaOnboarding, ZatcaStatus } from '../types';

export const loadZatcaStatus = (): ThunkAction<Promise<void>> => async (dispatch) => {
  const data = await fetchData<ZatcaStatus | null>('Zatca/Status');
  if (data) dispatch({ type: 'Cashpoint/LOAD_ZATCA_STATUS_REQUEST', data });
};

/** Registers this cashpoint with the Saudi tax authority. Gives the back office's answer as it came. */
export const onboardZatca =
  (body: ZatcaOnboarding): ThunkAction<Promise<ApiBody<unknown>>> =>
  async (dispatch) => {
    const answer = await communicate({ url: 'Zatca/OnboardPos', method: 'post', data: body });
    dispatch(loadZatcaStatus()).catch((error) => console.warn('Zatca status:', messageOf(error)));
    return answer.data;
  };
