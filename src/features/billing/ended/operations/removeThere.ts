import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { roundQuantity } from '@/core/utils/numbers';
import { editInvoiceRowsBulk } from '@/features/invoice/actions';
import { rowForApi } from '@/features/invoice/rules/wire';
import type { InvoiceRow } from '@/features/invoice/types';
import { presentRows } from '../../operations/takeOffRows';

/** Queued, so that an outage doesn't leave them on both bills. */
export const removeThere = (rows: readonly InvoiceRow[]) => {
  const effect = { url: 'Invoices/DeleteInvoiceRow', method: 'PUT', body: rows.map(rowForApi) };
  return { type: 'InvoiceRow/REMOVE_FROM_ENDED_REQUEST', meta: { offline: { effect } } } as const;
};

/** The back office still has them on a bill that has ended, and they have one of their own by now, or soon. */
export const movedOffEnded = ({ offline, endedBills }: RootState): ReadonlySet<number> => {
  const leaving = offline.outbox.flatMap(({ type, meta }) => {
    const { effect } = meta.offline;
    const isRemoval = type === 'InvoiceRow/REMOVE_FROM_ENDED_REQUEST' && 'body' in effect;
    return isRemoval ? (effect.body as InvoiceRow[]) : [];
  });
  const tooLate = Object.values(endedBills.tooLate).flatMap(({ rows }) => rows);
  return new Set([...leaving, ...tooLate].map(({ rowId }) => rowId));
};

/** Parts of dishes have moved: whoever ended the bill would charge for all that stands there beyond what it knew. */
export const lowerThere =
  (invoiceNo: number, parts: readonly InvoiceRow[]): ThunkAction =>
  (dispatch, getState) => {
    const left = presentRows(getState(), invoiceNo, parts).map(({ rowId, ...row }) => {
      const moved = parts.find((part) => part.rowId === rowId) as InvoiceRow;
      const quantity = roundQuantity(row.quantity - moved.quantity);
      return { invoiceNo, rowId, quantity, toLogicPrinter: row.toLogicPrinter - moved.toLogicPrinter };
    });
    if (left.length === 0) return;
    dispatch(editInvoiceRowsBulk(left, { calculateDiscounts: false }));
    const body = presentRows(getState(), invoiceNo, parts).map(rowForApi);
    const effect = { url: 'Invoices/UpdateInvoiceRow', method: 'PUT', body } as const;
    dispatch({ type: 'InvoiceRow/LOWER_ON_ENDED_REQUEST', meta: { offline: { effect } } });
  };

declare module '@/core/store/actions' {
  interface Actions {
    /** Queues the removal of rows from a bill that another till has ended. */
    'InvoiceRow/REMOVE_FROM_ENDED_REQUEST': object;
    /** The same for what is too much of a dish there. */
    'InvoiceRow/LOWER_ON_ENDED_REQUEST': object;
  }
}
