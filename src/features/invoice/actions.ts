import type { ThunkAction } from '@/core/store/thunk';
import type { AddRowsOptions, InvoiceRowChange, RowOptions } from './stateTypes';
import type { InvoiceRow } from './types';

/** Puts rows onto a bill, all at once: no screen sees a dish without its sides. */
export const addRowsBulk = (
  rows: Partial<InvoiceRow>[],
  invoiceNo: number,
  options: AddRowsOptions = { calculateDiscounts: true },
) => {
  const { calculateDiscounts = false, addLogs = false } = options;
  return {
    type: 'InvoiceRow/ADD_ROWS_BULK',
    rows,
    invoiceNo,
    options: { ...options, calculateDiscounts, addLogs },
  } as const;
};

/** Changes one row. */
export const editInvoiceRow = (change: InvoiceRowChange, { calculateDiscounts = true }: RowOptions = {}) =>
  ({ type: 'InvoiceRow/EDIT', payload: change, options: { calculateDiscounts } }) as const;

/** Changes several rows, each in its own way. */
export const editInvoiceRowsBulk =
  (changes: InvoiceRowChange[], { calculateDiscounts = true }: RowOptions = {}): ThunkAction =>
  (dispatch) => {
    const invoiceNo = changes[0]?.invoiceNo;
    if (!invoiceNo) return;
    dispatch({ type: 'InvoiceRow/EDIT_ROWS_BULK', payload: changes, invoiceNo, options: { calculateDiscounts } });
  };

/** Lays the same fields over several rows of a bill. */
export const editRows = (
  obj: Partial<InvoiceRow>,
  rowIds: readonly number[],
  invoiceNo: number,
  updateInvoiceSum = true,
  calculateDiscounts = false,
) => ({ type: 'InvoiceRow/EDIT_MULTIPLE', obj, rowIds, invoiceNo, updateInvoiceSum, calculateDiscounts }) as const;

/** Queues the sending of a bill; the outbox reads the bill when its turn comes. */
export const submitInvoiceDispatch = (invoiceNo: number, headerOnly = false) => {
  const effect = { invoiceSubmit: true, invoiceNo, headerOnly } as const;
  return { type: 'Invoice/ADD_TO_QUEUE', meta: { offline: { effect } } } as const;
};
