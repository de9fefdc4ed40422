import type { OpenQuestion } from '@/core/outbox/openQuestions';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import { findInvoice } from '@/features/invoice/operations/readInvoice';
import { headOfCopy } from '@/features/invoice/rules/mergeInvoices';
import { rowOfCopy } from '@/features/invoice/rules/mergeRows';
import { getInvoicePaidAmount } from '@/features/invoice/rules/payments';
import { withoutTakenOff } from '@/features/invoice/rules/rows';
import { isSameMoment } from '@/features/invoice/rules/sameSale';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { InvoiceRow, ServerInvoice } from '@/features/invoice/types';
import { isKnownWhole } from '../../regrouping/rules/mergeable';
import type { LeftBehind } from '../types';
import { isFromHere } from './fromHere';
import { paidSince, RECENT, rowsOfEnded } from './mergedAway';
import { removeThere } from './removeThere';
import { beyond, countedThere, moveUnpaidRows, takeBackLate } from './unpaidRows';
import { isCopyOf, isSameOrder, quantityOf, wentAlong } from './wasMerged';

/** Made less here, and not sent yet, it is still more there; so it may be after a sending without an answer. */
const knownQuantity = ({ quantity, own: { before, sentLast } }: InvoiceRow): number =>
  Math.max(quantity, before?.quantity ?? quantity, sentLast?.quantity ?? quantity);

/**
 * What this till knows of bills that it merges or voids. Others may have ordered more on them out of its reach, and what is
 * on its way there may arrive though another till has just ended them.
 */
export const leftBehindOf = (
  state: RootState,
  invoiceNos: readonly number[],
  closed: string,
): Record<number, LeftBehind> =>
  Object.fromEntries(
    invoiceNos.map((invoiceNo) => {
      const header = selectInvoice(state, invoiceNo);
      const { deletedRows = [] } = header?.own ?? {};
      const here = selectInvoiceRows(state, invoiceNo);
      const quantities = [...here, ...deletedRows].map((row) => [row.rowId, knownQuantity(row)]);
      const known = header && isKnownWhole(state, header) ? Object.fromEntries(quantities) : undefined;
      return [invoiceNo, { closed, known, rows: here.filter(({ own }) => own.lateness) }];
    }),
  );

const MINUTE = 60_000;

/** What others had ordered on the bill when this till, out of reach, ended it: nobody would pay for that. */
function orderedByOthers(state: RootState, ended: ServerInvoice, known: Readonly<Record<number, number>>) {
  const rows = withoutTakenOff((ended.invoiceRows ?? []).map(rowOfCopy));
  // Of a dish that was shared out there the whole was known here.
  const taken = rows.filter(({ rowId }) => rowId in known);
  const isNews = (row: InvoiceRow) => !taken.some((other) => isSameOrder(row, other)) && !wentAlong(state, row);
  return { added: rows.filter(isNews), raised: taken.flatMap((row) => beyond(row, known[row.rowId] ?? 0)) };
}

/** What others have ordered, as it stands on open bills. What was split off since is named by the row that it comes from. */
const orderedElsewhere = (state: RootState): InvoiceRow[] =>
  [...state.invoiceRows.list.values()]
    .flat()
    .map((row) => ({ ...row, rowId: row.oldRowId ?? row.rowId }))
    .filter((row) => !isFromHere(state, row));

/**
 * What came after the last head of the bill is looked after by the till that sent it, once that is back. Some of the rest it
 * may be about to charge as well, when it hasn't heard that this had arrived.
 */
function turnOfOther(state: RootState, ended: ServerInvoice, left: readonly InvoiceRow[]): number {
  // A head that lacks the rows in its sum went ahead of them, or was still on its way from here as the bill was voided.
  const counted = countedThere(state, ended);
  return left.every(({ rowId }) => counted.has(rowId)) ? MINUTE : 15 * MINUTE;
}

const isPaidFor = ({ canceled, payments }: ServerInvoice): boolean => !canceled && getInvoicePaidAmount(payments) !== 0;

/** How much of what a dish was made more has been charged: by then that counts as ordered when the dish was last changed. */
const quantityRaised = (row: InvoiceRow, charged: readonly InvoiceRow[]): number =>
  quantityOf(charged.filter((other) => isCopyOf({ ...row, addedTime: row.lastUpdateTime }, other)));

/** False while it is still to be seen. */
const chargeLeftBehind =
  (ended: ServerInvoice, bill: LeftBehind): ThunkAction<Promise<boolean>> =>
  async (dispatch, getState) => {
    const { known = {}, since = Date.now() } = bill;
    const head = headOfCopy(ended);
    const { added, raised } = orderedByOthers(getState(), ended, known);
    const left = [...added, ...raised];
    if (left.length === 0) return true;
    // With a void the money goes back. Of that on a merged bill somebody is told, and settles it with the guest; until then
    // it may go back as well.
    if (isPaidFor(ended)) return !getState().endedBills.closedTwice.includes(ended.invoiceNo);
    if (Date.now() - since < turnOfOther(getState(), ended, left)) {
      const { invoiceNo } = ended;
      dispatch({ type: 'EndedBills/LEFT_BEHIND', leftBehind: { [invoiceNo]: { ...bill, since } } });
      return false;
    }
    // A bill that has ended may keep what its own till has charged elsewhere, and been paid for, maybe out of reach.
    const { endedHere, endedElsewhere } = getState().invoices;
    const recent = [...endedHere.slice(-RECENT), ...endedElsewhere.slice(-RECENT), ...(await paidSince(left, head))];
    // What was merged into this one still stands on its old bill, where nobody was charged for it.
    const paid = await dispatch(rowsOfEnded(new Set(recent), isPaidFor));
    const charged = [...paid, ...orderedElsewhere(getState())];
    const unpaid = added.filter((row) => !charged.some((other) => isCopyOf(row, other)));
    const more = raised.flatMap((row) => beyond(row, quantityRaised(row, charged)));
    dispatch(moveUnpaidRows(head, [...unpaid, ...more], 'invoiceLeftMoved'));
    if (unpaid.length > 0) dispatch(removeThere(unpaid));
    return true;
  };

const settle =
  (invoiceNo: number): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const bill = getState().endedBills.leftBehind[invoiceNo] as LeftBehind;
    const found = await withTimeLimit(ANSWER_TIME_LIMIT, () => findInvoice(invoiceNo));
    if (found && !found.isOpen) {
      const isOurEnd = isSameMoment(found.invoice.closed, bill.closed);
      if (!isOurEnd) dispatch(takeBackLate(found.invoice, bill.rows));
      // Whoever voided it knowing its sum alone gave up all of it.
      else if (bill.known && !(await dispatch(chargeLeftBehind(found.invoice, bill)))) return;
    }
    dispatch({ type: 'EndedBills/SETTLED', invoiceNo, question: 'leftBehind' });
  };

/** Bills that were merged or voided here, on which others may have ordered, or which they may have ended before. */
export const ordersOfBillsEndedHere: OpenQuestion = {
  about: 'What was ordered on a merged or void bill',
  waiting: ({ endedBills }) => Object.keys(endedBills.leftBehind).map(Number),
  look: settle,
};
