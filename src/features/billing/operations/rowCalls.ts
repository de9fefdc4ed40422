import { sendWrite } from '@/core/api/fetchData';
import { saved } from '@/core/store/persistence';
import type { ThunkAction } from '@/core/store/thunk';
import { rowForApi } from '@/features/invoice/rules/wire';
import type { InvoiceRow } from '@/features/invoice/types';

/**
 * Till the disk knows what is on its way. Called after what is sent was marked so, it knows of the sending as well: after
 * a sudden restart that counts as possibly stored. Called just before, it spares the disk a write for the mark. With a
 * broken disk the back office is the only place where the sale is safe.
 */
export async function untilKnownToDisk(signal: AbortSignal | undefined): Promise<void> {
  await saved().catch(() => {});
  signal?.throwIfAborted();
}

export const addInvoiceRowsToApi =
  (invoiceNo: number, rows: readonly InvoiceRow[], signal?: AbortSignal): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    dispatch({ type: 'InvoiceRow/SUBMIT_REQUEST', invoiceNo, rows });
    try {
      await untilKnownToDisk(signal);
      const body = { invoiceNo, invoiceRows: rows.map(rowForApi) };
      await sendWrite('post', 'Invoices/AddInvoiceRows', body, { signal });
    } catch (error) {
      dispatch({ type: 'InvoiceRow/SUBMIT_FAIL', invoiceNo, rows });
      throw error;
    }
    dispatch({ type: 'InvoiceRow/SUBMIT_SUCCESS', invoiceNo, rows });
  };

export const updateRowsToApi =
  (invoiceNo: number, rows: readonly InvoiceRow[], signal?: AbortSignal): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    const known = untilKnownToDisk(signal);
    dispatch({ type: 'InvoiceRow/UPDATE_REQUEST', invoiceNo, rows });
    try {
      await known;
      await sendWrite('put', 'Invoices/UpdateInvoiceRow', rows.map(rowForApi), { signal });
    } catch (error) {
      dispatch({ type: 'InvoiceRow/UPDATE_FAIL', invoiceNo, rows });
      throw error;
    }
    dispatch({ type: 'InvoiceRow/UPDATE_SUCCESS', invoiceNo, rows });
  };

export const removeRowsFromApi =
  (invoiceNo: number, rows: readonly InvoiceRow[], signal?: AbortSignal): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    await untilKnownToDisk(signal);
    await sendWrite('put', 'Invoices/DeleteInvoiceRow', rows.map(rowForApi), { signal });
    dispatch({ type: 'InvoiceRow/DELETE_SUCCESS', invoiceNo, rows });
  };
