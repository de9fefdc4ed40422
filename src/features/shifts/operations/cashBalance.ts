import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { untilState } from '@/core/store/untilState';
import { fetchCashBalance } from '../api';
import { syncUnsentShifts } from './syncUnsentShifts';

const isAllHeard = ({ shifts }: RootState): boolean => shifts.shiftsToSend.length === 0;

/**
 * What is in the drawer by the back office's count. The last shift has often ended a moment ago: asked before it hears of
 * that, the back office would tell the cash of the shift before. Rejects when it can't hear of it now.
 */
export const readCashBalance =
  (signal: AbortSignal): ThunkAction<Promise<number>> =>
  async (dispatch, getState) => {
    await dispatch(syncUnsentShifts());
    await untilState((state) => isAllHeard(state) || !state.offline.online, signal);
    if (!isAllHeard(getState())) throw new Error('The back office has not heard of the last shift');
    return fetchCashBalance();
  };
