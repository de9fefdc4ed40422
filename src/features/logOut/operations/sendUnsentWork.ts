import { messageOf } from '@/core/api/errors';
import { addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { untilState } from '@/core/store/untilState';
import { withTimeLimit } from '@/core/utils/timeLimit';
import { sendPendingInvoices } from '@/features/billing/operations/submitInvoice';
import { startShiftSync } from '@/features/shifts/operations/syncUnsentShifts';
import { isAllSent } from '../unsentWork';

const LONGEST_WAIT = 15_000;

/** A last chance for what waits, before somebody throws it away. The promise always resolves, after 15 s at most. */
export const sendUnsentWork = (): ThunkAction<Promise<void>> => async (dispatch, getState) => {
  dispatch({ type: 'EndedBills/LOG_OUT_ASKED' });
  if (!getState().offline.online || isAllSent(getState())) return;
  dispatch(sendPendingInvoices()).catch((error) =>
    addPosLog(`Sending bills before the log-out failed: ${messageOf(error)}`),
  );
  // Also what rests because it was refused.
  dispatch({ type: 'Offline/SEND' });
  dispatch({ type: 'Offline/COMPLETE_RETRY' });
  dispatch(startShiftSync());
  await withTimeLimit(LONGEST_WAIT, (signal) => untilState(isAllSent, signal)).catch(() => {});
};
