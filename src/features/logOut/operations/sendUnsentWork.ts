import { messageOf } from '@/core/api/errors';
import { addPosLog } from '@/core/log/appLogger';
import { store } from '@/core/store/holder';
import type { ThunkAction } from '@/core/store/thunk';
import { withTimeLimit } from '@/core/utils/timeLimit';
import { sendPendingInvoices } from '@/features/billing/operations/submitInvoice';
import { startShiftSync } from '@/features/shifts/operations/syncUnsentShifts';
import { isAllSent } from '../unsentWork';

const LONGEST_WAIT = 15_000;

const untilAllSent = (signal: AbortSignal): Promise<void> =>
  new Promise((resolve) => {
    const look = (): void => {
      if (!isAllSent(store.getState())) return;
      stop();
      resolve();
    };
    const stop = store.subscribe(look);
    signal.addEventListener('abort', stop);
    look();
  });

/** A last chance for what waits, before somebody throws it away. The promise always resolves, after 15 s at most. */
export const sendUnsentWork = (): ThunkAction<Promise<void>> => async (dispatch, getState) => {
  if (!getState().offline.online || isAllSent(getState())) return;
  dispatch(sendPendingInvoices()).catch((error) =>
    addPosLog(`Sending bills before the log-out failed: ${messageOf(error)}`),
  );
  dispatch({ type: 'Offline/COMPLETE_RETRY' });
  dispatch(startShiftSync());
  await withTimeLimit(LONGEST_WAIT, untilAllSent).catch(() => {});
};
