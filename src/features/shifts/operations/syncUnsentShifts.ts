import { wasTurnedDown } from '@/core/api/errors';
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

const post =
  (queue: readonly ShiftRecord[]): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    // What a shift without a number has taken goes out with the whole shift once it has one.
    const changes = queue.filter(({ shiftNo }) => shiftNo !== 0);
    const data = await withTimeLimit(SEND_TIME_LIMIT, (signal) => postShifts(changes, signal));
    dispatch({ type: 'Shift/POST_SUCCESS', data, sent: queue });
    dispatch({ type: 'CLEAR_SHIFTS', actionTime: queue.at(-1)?.actionTime ?? '', sent: queue });
  };

/** A change that the back office won't take stays in the queue. It mustn't keep an evening's sales there as well. */
const postEach =
  (queue: readonly ShiftRecord[]): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    for (const change of queue) {
      await dispatch(post([change])).catch((error) => {
        if (!wasTurnedDown(error)) throw error;
        void addPosErrorLog(`Shift ${change.shiftNo}: the change of ${change.actionTime} was refused`);
      });
    }
  };

const send =
  (queue: readonly ShiftRecord[]): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    await untilSaved();
    dispatch({ type: 'Shift/POST_REQUEST' });
    try {
      await dispatch(post(queue));
    } catch (error) {
      if (wasTurnedDown(error) && queue.length > 1) await dispatch(postEach(queue)).catch(() => {});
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
  const tried = new Set(shiftsToSend);
  try {
    await guard.run(() => dispatch(send(shiftsToSend)));
  } finally {
    if (getState().shifts.shiftsToSend.some((change) => !tried.has(change))) dispatch(startShiftSync());
  }
};

/** The same for those who don't wait for it: what fails stays queued for the next time. */
export const startShiftSync = (): ThunkAction => (dispatch) => {
  dispatch(syncUnsentShifts()).catch((error) => void addPosErrorLog(`Shifts not sent: ${error}`));
};
