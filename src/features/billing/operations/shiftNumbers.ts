import { addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { withTimeLimit } from '@/core/utils/timeLimit';
import { submitInvoiceDispatch } from '@/features/invoice/actions';
import type { Invoice } from '@/features/invoice/types';
import { loadShifts } from '@/features/shifts/operations/loadShifts';
import { selectWaiterShiftNo } from '@/features/shifts/selectors';

const LONGEST_WAIT = 10_000;

/** It ended in a shift that began in an outage. */
export const lacksShiftNumber = ({ closed, shift, own }: Invoice): boolean =>
  !!closed && !shift && !!own.endedInShiftOf;

/** Once the shifts have theirs. A sale that is just on its way without one would stay here for good, so it goes again. */
export const giveShiftNumbers = (): ThunkAction => (dispatch, getState) => {
  const state = getState();
  for (const header of state.invoices.headers.values()) {
    const shift = lacksShiftNumber(header) && selectWaiterShiftNo(state, header.own.endedInShiftOf);
    if (!shift) continue;
    dispatch({ type: 'Invoice/EDIT_LOCAL', invoiceNo: header.invoiceNo, obj: { shift } });
    dispatch(submitInvoiceDispatch(header.invoiceNo));
  }
};

/** Without its shift's number a sale would stand in no waiter's report. It goes without one rather than not at all. */
export const awaitShiftNumbers = (): ThunkAction<Promise<void>> => async (dispatch) => {
  await withTimeLimit(LONGEST_WAIT, () => dispatch(loadShifts())).catch((error) =>
    addPosLog(`Sales go without the number of their shift: ${error}`),
  );
};
