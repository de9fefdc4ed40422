import { officeSaidNo } from '@/core/api/errors';
import type { OpenQuestion } from '@/core/outbox/openQuestions';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import { actionTime } from '@/core/utils/timeStamps';
import { findInvoice } from '@/features/invoice/operations/readInvoice';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice, InvoiceRow, ServerInvoice } from '@/features/invoice/types';
import { loadInvoices } from '../../operations/loadInvoices';
import { getTransactions } from '../../reversal/operations/closedInvoices';
import type { MergedAway } from '../types';
import { removeThere } from './removeThere';
import { moveUnpaidRows, raisedSince } from './unpaidRows';
import { hasMergeArrived, isCopyOf, quantityAlong, wentAlong } from './wasMerged';

/** So many bills may have ended elsewhere while this till was sending one. */
export const RECENT = 20;

/** `unclear` are those of the rows of which nobody knows yet whether they went along. */
export function mergedAwayOf(
  state: RootState,
  header: Invoice,
  rows: readonly InvoiceRow[],
  unclear: readonly InvoiceRow[],
): MergedAway {
  // The oldest of several bills takes in the others, and may have been paid since.
  const { headers, endedElsewhere } = state.invoices;
  const targets = [...headers.keys(), ...endedElsewhere.slice(-RECENT)].filter((each) => each < header.invoiceNo);
  return { header, rows, unclear: unclear.map(({ rowId }) => rowId), targets, since: Date.now() };
}

/** A till that was switched off or out of reach is back by then. Later nobody would find the guest any more. */
const LONGEST_WAIT = 15 * 60_000;

/** What stands on those of the bills that have ended, here or elsewhere. */
export const rowsOfEnded =
  (
    bills: Iterable<number>,
    isAsked: (ended: ServerInvoice) => boolean = () => true,
  ): ThunkAction<Promise<InvoiceRow[]>> =>
  async (_dispatch, getState) => {
    const rows: InvoiceRow[] = [];
    for (const invoiceNo of bills) {
      const held = selectInvoice(getState(), invoiceNo);
      if (held && !held.own.isOverThere) continue;
      const found = await withTimeLimit(ANSWER_TIME_LIMIT, () => findInvoice(invoiceNo));
      if (found && isAsked(found.invoice)) rows.push(...((found.invoice.invoiceRows ?? []) as InvoiceRow[]));
    }
    return rows;
  };

/** So many are paid in a quarter of an hour. */
const PAID_MEANWHILE = 50;

const dayOf = (time: number): string => actionTime(time).slice(0, 'YYYY-MM-DD'.length);

/** The bill that took in what was ordered may have been begun and paid while this till was out of reach. */
export async function paidSince(
  rows: readonly InvoiceRow[],
  { vxUserId }: Pick<Invoice, 'vxUserId'>,
): Promise<number[]> {
  // The clocks of the tills may be minutes apart.
  const since = Math.min(...rows.map(({ addedTime }) => Date.parse(addedTime))) - LONGEST_WAIT;
  const query = {
    startDate: dayOf(since),
    endDate: dayOf(Date.now()),
    vxUserId: vxUserId ?? 0,
    pageNumber: 1,
    pageSize: PAID_MEANWHILE,
  };
  try {
    const { results } = await withTimeLimit(ANSWER_TIME_LIMIT, () => getTransactions(query));
    return results.flatMap((paid) => (Date.parse(paid.closed ?? '') > since ? paid.invoiceNo : []));
  } catch (error) {
    if (officeSaidNo(error)) return [];
    throw error;
  }
}

const settle =
  (invoiceNo: number): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    // Rows come while the back office is asked, on both sides.
    const merged = () => getState().endedBills.mergedAway[invoiceNo] as MergedAway;
    const unclear = () => merged().rows.filter(({ rowId }) => merged().unclear.includes(rowId));
    const missing = () => unclear().filter((row) => !wentAlong(getState(), row));
    const { header, targets = [] } = merged();
    let late = missing();
    let ended: InvoiceRow[] = [];
    if (late.length > 0) {
      // The bill that took it in may have been paid and have left. What came may be another one, for what was left behind.
      await dispatch(loadInvoices(true));
      const paid = (await paidSince(late, header)).filter((each) => each < invoiceNo);
      ended = await dispatch(rowsOfEnded(new Set([...targets, ...paid])));
      late = missing().filter((row) => !ended.some((other) => isCopyOf(row, other)));
    }
    const goneOn = unclear().filter((row) => !late.includes(row));
    const raised = goneOn.flatMap((row) => raisedSince(row, quantityAlong(getState(), row, merged().rows, ended)));
    dispatch({ type: 'EndedBills/SETTLED', invoiceNo, question: 'mergedAway' });
    if (late.length + raised.length > 0) dispatch(moveUnpaidRows(header, [...late, ...raised]));
    if (late.length > 0) dispatch(removeThere(late));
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
