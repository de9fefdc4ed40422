import { officeSaidNo } from '@/core/api/errors';
import { sendWrite } from '@/core/api/fetchData';
import type { OpenQuestion } from '@/core/outbox/openQuestions';
import type { ThunkAction } from '@/core/store/thunk';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import { findEndedInvoice } from '@/features/invoice/operations/readInvoice';
import { rowForApi } from '@/features/invoice/rules/wire';
import type { InvoiceRow } from '@/features/invoice/types';
import { loadInvoices } from '../../operations/loadInvoices';
import { beyond, quantityElsewhere } from '../rules/beyond';
import type { TooLate } from '../types';
import { moveUnpaidRows } from './moveRows';

/** Nobody charges it on the ended bill meanwhile. */
const withNothing = (row: InvoiceRow) => rowForApi({ ...row, quantity: 0, toLogicPrinter: 0 });

/** True when the back office doesn't take them. */
async function sendAgain(invoiceNo: number, rows: readonly InvoiceRow[], signal: AbortSignal): Promise<boolean> {
  try {
    await sendWrite('post', 'Invoices/AddInvoiceRows', { invoiceNo, invoiceRows: rows.map(withNothing) }, { signal });
    return false;
  } catch (error) {
    if (!officeSaidNo(error)) throw error;
    return true;
  }
}

const settle =
  (invoiceNo: number): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const bill = getState().endedBills.inDoubt[invoiceNo] as TooLate;
    const { header, rows } = bill;
    const isRefused = await withTimeLimit(ANSWER_TIME_LIMIT, (signal) => sendAgain(invoiceNo, rows, signal));
    const found = await withTimeLimit(ANSWER_TIME_LIMIT, () => findEndedInvoice(invoiceNo));
    const there = new Set(found?.invoice.invoiceRows?.map(({ rowId }) => rowId));
    const taken = rows.filter(({ rowId }) => there.has(rowId));
    // Where nothing else tells, a bill may that has them by now.
    const isUnclear = isRefused && taken.length === 0;
    if (isUnclear) await dispatch(loadInvoices(true));
    // More may have come meanwhile: then all go together the next time.
    if (getState().endedBills.inDoubt[invoiceNo] !== bill) return;
    const unpaid = isUnclear
      ? rows.flatMap((row) => beyond(row, quantityElsewhere(getState(), row)))
      : taken.flatMap((row) => beyond(row, 0));
    dispatch(moveUnpaidRows(header, unpaid));
    dispatch({ type: 'EndedBills/SETTLED', invoiceNo, question: 'inDoubt' });
    if (taken.length === 0) return;
    const effect = { url: 'Invoices/DeleteInvoiceRow', method: 'PUT', body: taken.map(withNothing) } as const;
    dispatch({ type: 'InvoiceRow/REMOVE_FROM_ENDED_REQUEST', meta: { offline: { effect } } });
  };

/**
 * What was sent to a bill without an answer, before this till heard that it had ended. If it had got there, and somebody has taken
 * it off or charged it since, the back office doesn't take it a second time. What it does take was never there.
 */
export const ordersInDoubt: OpenQuestion = {
  about: 'What may have got to a bill that ended elsewhere',
  waiting: ({ endedBills }) => Object.keys(endedBills.inDoubt).map(Number),
  look: settle,
};
