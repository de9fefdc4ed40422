/*
 * Registers the cashpoint for ZATCA and reads its status into the store; an empty status answer
 * changes nothing.
 */
import { messageOf } from '@/core/api/errors';
import { fetchData, sendWrite } from '@/core/api/fetchData';
import type { ThunkAction } from '@/core/store/thunk';
import type { ZatcaOnboarding, ZatcaStatus } from '../types';

export const loadZatcaStatus = (): ThunkAction<Promise<void>> => async (dispatch) => {
  const data = await fetchData<ZatcaStatus | null>('Zatca/Status');
  if (data) dispatch({ type: 'Cashpoint/LOAD_ZATCA_STATUS_REQUEST', data });
};

/** Registers this cashpoint with the Saudi tax authority. */
export const onboardZatca =
  (body: ZatcaOnboarding): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    // A failed registration reaches the caller. The status is then fetched without waiting, and
    // its failure only gives a warning.
    await sendWrite('post', 'Zatca/OnboardPos', body);
    dispatch(loadZatcaStatus()).catch((error) => console.warn('Zatca status:', messageOf(error)));
  };
