/*
 * Reads and changes the pauses of cashpoints through one address of the back office. A change is
 * split in two: this till's own pause goes into the store at once and is sent as an offline
 * effect, while the pauses of other cashpoints are written first and stored after that has
 * succeeded. Reads and changes share a counter per store, by which a read notices that its list
 * has been overtaken.
 */
import type { ConfigType } from 'dayjs';
import dayjs from 'dayjs';
import { messageOf } from '@/core/api/errors';
import { fetchData, sendWrite } from '@/core/api/fetchData';
import { addPosLog } from '@/core/log/appLogger';
import { service } from '@/core/services';
import { perStore } from '@/core/store/holder';
import type { ThunkAction } from '@/core/store/thunk';
import { withTimeLimit } from '@/core/utils/timeLimit';
import { exitWaiter } from '@/features/waiter/operations/exitWaiter';
import { PAUSE_API_DATE_TIME_FORMAT } from '../rules/pauseEnd';
import { hasPendingOwnPauseWrite, isPosPauseEnabled, selectOwnCashpointId, selectPauseStatuses } from '../selectors';
import type { PauseStatus } from '../types';

const URL = 'v2/Cashpoint/Status';

/** The page's buttons rest as long. */
const LONGEST_WAIT = 20_000;

/** How often this till has changed a pause: a list that was asked for before knows nothing of it. */
const changes = perStore(() => ({ count: 0 }));

export const fetchCashpointStatuses =
  (): ThunkAction<Promise<readonly PauseStatus[]>> => async (dispatch, getState) => {
    if (!isPosPauseEnabled(getState())) return [];
    // While the own change is still unsent, the back office would answer with the old state and
    // undo it here, so the known list is returned unasked.
    if (hasPendingOwnPauseWrite(getState())) return selectPauseStatuses(getState());
    // Has to be read before the request. If it is 3 here and a pause is set meanwhile, it is 4
    // when the list arrives: the list is dropped and the caller gets the statuses of the store.
    const { count } = changes();
    dispatch({ type: 'PosPause/FETCH_REQUEST' });
    try {
      const payload = (await fetchData<PauseStatus[] | null>(URL)) ?? [];
      const isOutdated = changes().count !== count;
      const ownCashpointId = selectOwnCashpointId(getState());
      if (isOutdated) dispatch({ type: 'PosPause/FETCH_OUTDATED' });
      else dispatch({ type: 'PosPause/FETCH_SUCCESS', payload, ownCashpointId, fetchedAt: dayjs().format() });
      return selectPauseStatuses(getState());
    } catch (error) {
      // Ends the request in the store, then passes the error on; each caller decides whether a
      // failed read matters.
      dispatch({ type: 'PosPause/FETCH_FAIL' });
      void addPosLog(`PosPause: status fetch failed: ${messageOf(error)}`);
      throw error;
    }
  };

interface Pause {
  posPaused: boolean;
  pausedUntil: string | null;
}

/** Holds at once; the back office hears of it as soon as it can be reached. */
const pauseOwn =
  (ownId: number, pause: Pause): ThunkAction =>
  (dispatch, getState) => {
    // Read before the pause is set, so that the log-out below depends on who was active until
    // then.
    const hasWaiter = getState().waiter.activeWaiter !== null;
    changes().count += 1;
    dispatch({
      type: 'PosPause/SET',
      payload: { posIds: [ownId], ...pause },
      ownCashpointId: ownId,
      meta: {
        offline: {
          effect: { url: URL, method: 'POST', body: pause, toasterMessageFail: 'labels.posPause.saveFailed' },
        },
      },
    });
    // Resuming ends here, and so does pausing with nobody logged in. Otherwise the invoice page is
    // left first, and the waiter goes after it.
    if (!pause.posPaused || !hasWaiter) return;
    void addPosLog('PosPause: own POS paused, logging active user out');
    service('leaveInvoicePage')?.('/users');
    dispatch(exitWaiter());
  };

/**
 * Nothing changes in the store until the write has succeeded, so a failure or a run-out time limit
 * leaves the statuses as they were.
 */
const pauseOthers =
  (posIds: readonly number[], pause: Pause): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    dispatch({ type: 'PosPause/REMOTE_REQUEST' });
    try {
      await withTimeLimit(LONGEST_WAIT, (signal) => sendWrite('post', URL, { posIds, ...pause }, { signal }));
    } catch (error) {
      dispatch({ type: 'PosPause/REMOTE_FAIL' });
      const what = `ids=${posIds.join(',')}, paused=${pause.posPaused}`;
      void addPosLog(`PosPause: set failed (${what}): ${messageOf(error)}`);
      throw error;
    }
    // Counted after the write, so that a list asked for while it was under way is dropped too. The
    // fetch below starts with the new count and is accepted.
    changes().count += 1;
    dispatch({
      type: 'PosPause/SET',
      payload: { posIds, ...pause },
      ownCashpointId: selectOwnCashpointId(getState()),
    });
    // What was written holds, whether or not the list can be read now.
    dispatch(fetchCashpointStatuses()).catch(() => {});
  };

interface PauseRequest {
  posIds?: readonly number[];
  posPaused: boolean;
  pausedUntil?: ConfigType;
}

/** Without ids this till alone. Rejects when the others could not be told. */
const setCashpointPause =
  ({ posIds = [], posPaused, pausedUntil }: PauseRequest): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const ownId = selectOwnCashpointId(getState());
    // An end is sent with a pause alone; resuming sends null, and so does a pause without a
    // planned end.
    const pause = {
      posPaused,
      pausedUntil: posPaused && pausedUntil ? dayjs(pausedUntil).format(PAUSE_API_DATE_TIME_FORMAT) : null,
    };
    // With own id 7 and ids [7, 9], till 7 is paused at once, then [9] is written and awaited. If
    // that fails, the own pause stays. Without a known own id, all ids given go the second way.
    if (ownId !== null && (!posIds.length || posIds.includes(ownId))) dispatch(pauseOwn(ownId, pause));
    const others = posIds.filter((id) => id !== ownId);
    if (others.length) await dispatch(pauseOthers(others, pause));
  };

/**
 * An empty list doesn't mean nobody: it pauses this till.
 */
export const pauseCashpoints = (posIds: readonly number[], pausedUntil?: ConfigType) =>
  setCashpointPause({ posIds, posPaused: true, pausedUntil });

export const resumeCashpoints = (posIds: readonly number[]) => setCashpointPause({ posIds, posPaused: false });

export const resumeOwnCashpoint = () => setCashpointPause({ posPaused: false });

const clearPosPauseState = () => ({ type: 'PosPause/CLEAR' }) as const;

/** What a till knows when it starts; without the back office that is what it knew last. */
export const startPosPause = (): ThunkAction<Promise<void>> => async (dispatch, getState) => {
  // A till without an assignment keeps its state untouched; the clearing below is for an assigned
  // one where the feature is off.
  if (!getState().cashpoint.assigned) return;
  if (!isPosPauseEnabled(getState())) dispatch(clearPosPauseState());
  else await dispatch(fetchCashpointStatuses()).catch(() => {});
};
