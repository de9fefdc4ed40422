import type { OpenQuestion } from '@/core/outbox/openQuestions';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import { findEndedInvoice } from '@/features/invoice/operations/readInvoice';
import { rowOfCopy } from '@/features/invoice/rules/mergeRows';
import { isPaid } from '@/features/invoice/rules/rowStatus';
import { withoutTakenOff } from '@/features/invoice/rules/rows';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { InvoiceRow, ServerInvoice } from '@/features/invoice/types';
import { quantityElsewhere } from '../rules/beyond';
import type { LeftUnpaid } from '../types';
import { isFromHere } from './fromHere';
import { settlementThere } from './settledSum';

/**
 * What another till was paid without: it stands on the paid bill without a mark, and the money fits if it goes.
 * Where that doesn't tell, it is left to the till that ended the bill, which knows.
 */
function paidWithout(state: RootState, ended: ServerInvoice, { rows, isTaken }: LeftUnpaid): InvoiceRow[] {
  const ids = new Set(rows.map(({ rowId }) => rowId));
  const there = (ended.invoiceRows ?? []).map(rowOfCopy);
  const late = withoutTakenOff(there).filter((row) => ids.has(row.rowId) && !isPaid(row.rowStatus));
  // What was merged away stands on another bill, and is left out here later.
  if (ended.canceled || !ended.payments?.length) return isTaken ? late : [];
  if (settlementThere(state, ended).isEven) return [];
  const invoiceRows = there.filter((row) => !late.includes(row));
  return settlementThere(state, { ...ended, invoiceRows }).isEven ? late : [];
}

/** The hub says that another till has just ended the bill. */
export const noteUnpaid =
  (invoiceNo: number): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const header = selectInvoice(state, invoiceNo);
    if (!header || header.closed || header.canceled) return;
    const rows = withoutTakenOff(selectInvoiceRows(state, invoiceNo)).filter(
      (row) => !isPaid(row.rowStatus) && row.own.synced && isFromHere(state, row),
    );
    if (rows.length > 0) dispatch({ type: 'EndedBills/LEFT_UNPAID', header, rows, heard: Date.now() });
  };

/** After that it is the turn of the till that ended the bill. */
const TURN = 60_000;

/** That one has looked by then, if it still does. */
const TURN_OF_OTHER = 300_000;

const settle =
  (invoiceNo: number): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const left = getState().endedBills.leftUnpaid[invoiceNo] as LeftUnpaid;
    const { header, rows, heard, isTaken } = left;
    const sinceThen = Math.abs(Date.now() - heard);
    // The bill that has them now may be paid, and gone from here, before the other till has had its turn. Of what came in one
    // request that till knew all or nothing: what it left out had been taken off.
    const hasMoved = (row: LeftUnpaid['rows'][number]) => quantityElsewhere(getState(), row) > 0;
    const isCharged = isTaken ? rows.some(hasMoved) : rows.every(hasMoved);
    if (isTaken && !isCharged && sinceThen < TURN_OF_OTHER) return;
    const isOurTurn = !isCharged && (isTaken || sinceThen < TURN);
    const found = isOurTurn ? await withTimeLimit(ANSWER_TIME_LIMIT, () => findEndedInvoice(invoiceNo)) : null;
    const late = found && !found.isOpen ? paidWithout(getState(), found.invoice, left) : [];
    if (late.length > 0) dispatch({ type: 'EndedBills/TOO_LATE', header, rows: late });
    dispatch({ type: 'EndedBills/SETTLED', invoiceNo, question: 'leftUnpaid' });
  };

/** Whoever ordered what a paid bill was closed without sees to it at once, while the guest is still there. */
export const ordersOfBillsEndedElsewhere: OpenQuestion = {
  about: 'What was ordered on a bill that has ended elsewhere',
  waiting: ({ endedBills }) => Object.keys(endedBills.leftUnpaid).map(Number),
  look: settle,
};
