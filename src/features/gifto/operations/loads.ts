import { messageOf } from '@/core/api/errors';
import { fetchData } from '@/core/api/fetchData';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';

/** Without an answer the till goes on with what it knows. */
export const loadGiftoConfig = (): ThunkAction<Promise<void>> => async (dispatch) => {
  try {
    const config = await fetchData<{ paymentTypeId?: number | null } | null>('Gifto/Config');
    dispatch({ type: 'Gifto/SET_CONFIG', paymentTypeId: config?.paymentTypeId ?? null });
  } catch (error) {
    void addPosErrorLog(`Loading Gifto config failed: ${messageOf(error)}`);
  }
};
