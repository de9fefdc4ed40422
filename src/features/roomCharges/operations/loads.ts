/*
 * Loads the list of hotels into the store, and whether the Mews and the Opera integrations are
 * active. A check dispatches its result only once its request has been answered; startCheck sets
 * such a check going and sends its failure to the log, so that its caller needs no handler.
 */
import { messageOf } from '@/core/api/errors';
import { fetchData } from '@/core/api/fetchData';
import { incrementalLoad } from '@/core/data/incrementalLoad';
import { listOf } from '@/core/data/records';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import type { Hotel } from '../types';

const readHotels = listOf<Hotel>({ hotelId: 'number', hotelName: 'string' });

export const loadHotels = incrementalLoad('Hotels', readHotels, (hotels) => ({
  type: 'Hotels/LOAD_HOTELS_SUCCESS',
  hotels,
}));

export const checkMewsStatus = (): ThunkAction<Promise<void>> => async (dispatch) => {
  // A null answer, or one without the flag, counts as inactive.
  const status = await fetchData<{ isActive?: boolean } | null>('Mews/Status');
  dispatch({ type: 'Mews/SET_MEWS_STATUS', isActive: !!status?.isActive });
};

export const checkOperaStatus = (): ThunkAction<Promise<void>> => async (dispatch) => {
  dispatch({ type: 'Opera/SET_OPERA_STATUS', isActive: !!(await fetchData<boolean | null>('Opera/IsActive')) });
};

/** A hotel system that is down holds nothing up: what was last known of it holds on. */
export const startCheck =
  (check: () => ThunkAction<Promise<void>>): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    // Not awaited: the promise given back resolves while the check is still running, so nobody may
    // take it as a sign that the status is known.
    dispatch(check()).catch((error) => addPosErrorLog(`A hotel system could not be looked at: ${messageOf(error)}`));
  };
