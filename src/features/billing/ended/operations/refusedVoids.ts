import type { OpenQuestion } from '@/core/outbox/openQuestions';
import type { ThunkAction } from '@/core/store/thunk';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import { findInvoice } from '@/features/invoice/operations/readInvoice';
import { selectInvoice } from '@/features/invoice/selectors';
import { startShiftSync } from '@/features/shifts/operations/syncUnsentShifts';
import { tellClosedElsewhere } from '../../operations/serverCopies';
import { selectTakenBack, tellIfPaidElsewhere } from './settledSum';
import { takeBackLate } from './unpaidRows';

const settle =
  (invoiceNo: number): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const rows = getState().endedBills.refusedVoids[invoiceNo] ?? [];
    // It counts as voided no longer.
    dispatch(startShiftSync());
    const takenBack = selectTakenBack(getState());
    const found = await withTimeLimit(ANSWER_TIME_LIMIT, () => findInvoice(invoiceNo));
    if (found && !found.isOpen && !found.invoice.canceled) {
      tellClosedElsewhere(found.invoice);
      const late = dispatch(takeBackLate(found.invoice, rows));
      // Other changes may have got there before the void, and after the money.
      const left = found.invoice.invoiceRows?.filter((row) => !late.some(({ rowId }) => rowId === row.rowId));
      dispatch(tellIfPaidElsewhere({ ...found.invoice, invoiceRows: left }, takenBack));
    }
    dispatch({ type: 'EndedBills/SETTLED', invoiceNo, question: 'refusedVoids' });
  };

/**
 * Bills that were voided here after another till had been paid for them: of what was ordered here the guest may not have
 * been asked for all, and the cooks were told to leave it.
 */
export const refusedVoids: OpenQuestion = {
  about: 'The void that came too late',
  waiting: (state) =>
    Object.keys(state.endedBills.refusedVoids)
      .map(Number)
      .filter((invoiceNo) => !selectInvoice(state, invoiceNo)),
  look: settle,
};
