import type { OpenQuestion } from '@/core/outbox/openQuestions';
import type { ThunkAction } from '@/core/store/thunk';
import { hasMergeArrived, wentAlong } from '../../operations/unpaidOrders';
import type { MergedAway } from '../../types';
import { moveUnpaidRows, removeThere } from './unpaidRows';

/** A till that was switched off or out of reach is back by then. Later nobody would find the guest any more. */
const LONGEST_WAIT = 15 * 60_000;

const settle =
  (invoiceNo: number): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const { header, rows, unclear } = getState().endedBills.mergedAway[invoiceNo] as MergedAway;
    const late = rows.filter((row) => unclear.includes(row.rowId) && !wentAlong(getState(), row));
    if (late.length > 0) {
      dispatch(moveUnpaidRows(header, late));
      dispatch(removeThere(late));
    }
    dispatch({ type: 'EndedBills/SETTLED', invoiceNo, question: 'mergedAway' });
  };

/**
 * What was ordered here just before another till merged the bill. Whether that one took it along shows on the bill that
 * took in the rest, which may come much later, and with its payment: on a bill of its own the guest would pay twice.
 */
export const ordersOfMergedBills: OpenQuestion = {
  about: 'What was ordered before the merge',
  // Looked at as soon as the rows come: the bill that has them may be closed a moment later.
  waiting: (state) =>
    Object.values(state.endedBills.mergedAway).flatMap(({ header, rows, since }) =>
      hasMergeArrived(state, rows) || Date.now() - since > LONGEST_WAIT ? header.invoiceNo : [],
    ),
  look: settle,
};
