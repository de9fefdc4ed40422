import { PosAction } from '@/core/constants/posActions';
import { dataReload } from '@/core/data/dataReload';
import { addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { addLog } from '@/features/logs/actions';
import { composeLog } from '@/features/logs/rules/composeLog';
import { selectActiveWaiter } from '@/features/waiter/selectors';

/** Throws away the bills that this till holds and all that waits to be sent, and fetches what the back office has. */
export const resetState = (): ThunkAction => (dispatch, getState) => {
  const { outbox } = getState().offline;
  const vxUserId = selectActiveWaiter(getState())?.vxUserId ?? null;
  const record = { description: 'Invoices reset', vxUserId, quantity: outbox.length };
  dispatch(addLog(composeLog(PosAction.invoicesReset, record)));
  void addPosLog(`Resetting offline outbox. Outbox content: \n${JSON.stringify(outbox)}`);
  dispatch({ type: 'Offline/RESET_STATE' });
  dispatch({ type: 'RESET_INVOICES' });
  dispatch(dataReload());
  showToaster('labels.user.resetDone', { type: 'success' });
};
