import { PosAction } from '@/core/constants/posActions';
import { resetAndLoadFullData } from '@/core/data/downloadData';
import { addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { checkForWindowsUpdate } from '@/features/updates/operations';
import { exitWaiter } from '@/features/waiter/operations/exitWaiter';
import { reloadData } from '@/features/waiter/operations/reloadData';
import { selectActiveWaiter } from '@/features/waiter/selectors';

const noteInAuditTrail =
  (code: number, description: string): ThunkAction =>
  (dispatch, getState) => {
    const vxUserId = selectActiveWaiter(getState())?.vxUserId ?? null;
    dispatch(addLog(composeLog(code, { description, vxUserId })));
  };

/** Fetches what changed in the back office since the last time. */
export const refreshData = (): ThunkAction<Promise<void>> => (dispatch) => {
  dispatch(noteInAuditTrail(PosAction.manualDataRefresh, 'Manual data refresh'));
  return dispatch(reloadData());
};

/** The same by hand from the settings, where the till looks for a new version of itself as well. */
export const refreshDataAndApp = (): ThunkAction => (dispatch) => {
  void dispatch(refreshData());
  void dispatch(checkForWindowsUpdate(true));
};

/**
 * Fetches everything anew. Nobody can work meanwhile, so the waiter leaves, but not before the back office has answered:
 * the next one could log in, and would lose the products.
 */
export const reloadAllData = (): ThunkAction<Promise<void>> => (dispatch) => {
  dispatch(noteInAuditTrail(PosAction.fullDataReload, 'Manual full data refresh'));
  void addPosLog('RELOADING FULL DATA');
  return dispatch(resetAndLoadFullData(() => dispatch(exitWaiter())));
};
