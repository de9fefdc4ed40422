import { addPosErrorLog } from '@/core/log/appLogger';
import { perStore } from '@/core/store/holder';
import { saved } from '@/core/store/persistence';
import type { ThunkAction } from '@/core/store/thunk';
import { createRunGuard } from '@/core/utils/runGuard';
import { withTimeLimit } from '@/core/utils/timeLimit';
import { selectIsLoggedIn } from '@/features/auth/selectors';
import { postShifts } from '../api';
import type { ShiftRecord } from '../types';

const SEND_TIME_LIMIT = 120_000;

const sending = perStore(createRunGuard);

/**
 * Killed between the sending and the writing, a till would forget the sale that the change speaks of. With a broken disk
 * the back office is the only place where it is safe.
 */
const untilSaved = (): Promise<void> =>
  saved().catch((error) => void addPosErrorLog(`Sending shifts that could not be stored: ${error}`));

const send =
  (queue: readonly ShiftRecord[]): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    await untilSaved();
    dispatch({ type: 'Shift/POST_REQUEST' });
    // What a shift without a number has taken goes out with the whole shift once it has one.
    const changes = queue.filter(({ shiftNo }) => shiftNo !== 0);
    try {
      const data = await withTimeLimit(SEND_TIME_LIMIT, (signal) => postShifts(changes, signal));
      dispatch({ type: 'Shift/POST_SUCCESS', data, sent: queue });
      dispatch({ type: 'CLEAR_SHIFTS', actionTime: queue.at(-1)?.actionTime ?? '', sent: queue });
    } catch (error) {
      dispatch({ type: 'Shift/POST_FAIL', error: 'error' });
      throw error;
    }
  };

/** Sends what the back office hasn't heard of the shifts. While that runs, later changes wait, and follow at once. */
export const syncUnsentShifts = (): ThunkAction<Promise<void>> => async (dispatch, getState) => {
  const state = getState();
  const { shiftsToSend } = state.shifts;
  const guard = sending();
  if (guard.isRunning() || shiftsToSend.length === 0 || !selectIsLoggedIn(state) || !state.offline.online) return;
  await guard.run(() => dispatch(send(shiftsToSend)));
  if (getState().shifts.shiftsToSend.length > 0) dispatch(startShiftSync());
};

/** The same for those who don't wait for it: what fails stays queued for the next time. */
export const startShiftSync = (): ThunkAction => (dispatch) => {
  dispatch(syncUnsentShifts()).catch((error) => void addPosErrorLog(`Shifts not sent: ${error}`));
};
