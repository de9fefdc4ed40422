import { officeSaidNo } from '@/core/api/errors';
import { sendWrite } from '@/core/api/fetchData';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import type { FoundInvoice } from '@/features/invoice/operations/readInvoice';
import { rowForApi } from '@/features/invoice/rules/wire';
import type { InvoiceRow } from '@/features/invoice/types';

/** Nobody charges it on the ended bill meanwhile. */
const withNothing = (row: InvoiceRow) => rowForApi({ ...row, quantity: 0, toLogicPrinter: 0 });

/** True when the back office takes them. */
async function sendAgain(invoiceNo: number, rows: readonly InvoiceRow[], signal: AbortSignal): Promise<boolean> {
  try {
    await sendWrite('post', 'Invoices/AddInvoiceRows', { invoiceNo, invoiceRows: rows.map(withNothing) }, { signal });
    return true;
  } catch (error) {
    if (!officeSaidNo(error)) throw error;
    return false;
  }
}

/**
 * Reads an ended bill, and tells what never got there of the rows that were sent without an answer. They are sent once more
 * first: if they had got there, and somebody has taken them off or charged them since, the back office doesn't take them again.
 */
export async function findNeverArrived(
  invoiceNo: number,
  rows: readonly InvoiceRow[],
  find: () => Promise<FoundInvoice | null>,
): Promise<{ found: FoundInvoice | null; neverArrived: readonly InvoiceRow[] }> {
  if (rows.length === 0) return { found: await find(), neverArrived: [] };
  const isTaken = await withTimeLimit(ANSWER_TIME_LIMIT, (signal) => sendAgain(invoiceNo, rows, signal));
  const found = await find();
  const there = new Set(found?.invoice.invoiceRows?.map(({ rowId }) => rowId));
  const taken = rows.filter(({ rowId }) => there.has(rowId));
  // Neither taken nor there, they may never have come, or stand on another bill by now: that is seen as they get their own.
  return { found, neverArrived: isTaken || taken.length > 0 ? taken : rows };
}
