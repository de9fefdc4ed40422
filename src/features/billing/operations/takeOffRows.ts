import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { mayBeStored } from '@/features/invoice/rules/stored';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import type { RowOptions } from '@/features/invoice/stateTypes';
import type { InvoiceRow } from '@/features/invoice/types';

/** As they are now: while the kitchen was told, one may have been sent or taken off. */
export function presentRows(state: RootState, invoiceNo: number, rows: readonly InvoiceRow[]): InvoiceRow[] {
  const ids = new Set(rows.map(({ rowId }) => rowId));
  return selectInvoiceRows(state, invoiceNo).filter(({ rowId }) => ids.has(rowId));
}

/** The reason was given for a row as somebody saw it; the back office hears it with the row as it is. */
function withReasons(present: readonly InvoiceRow[], chosen: readonly InvoiceRow[]): InvoiceRow[] {
  const reasons = new Map(chosen.map(({ rowId, deleteComment }) => [rowId, deleteComment]));
  return present.map((row) => {
    const deleteComment = reasons.get(row.rowId);
    return deleteComment ? { ...row, deleteComment } : row;
  });
}

interface TakingOff {
  vxUserId?: number;
  /** The audit trail names these already. */
  deletedRowsInKitchen?: readonly number[];
  /** They stay sold, on another bill. */
  wentOn?: boolean;
  options?: RowOptions;
}

/** Takes rows off their bill at once: the kitchen has heard of it, or needn't. */
export const takeOffRows =
  (
    rows: readonly InvoiceRow[],
    invoiceNo: number,
    { vxUserId, deletedRowsInKitchen = [], wentOn, options = { calculateDiscounts: true } }: TakingOff = {},
  ): ThunkAction =>
  (dispatch, getState) => {
    const change = { invoiceNo, vxUserId, deletedRowsInKitchen, wentOn };
    const present = withReasons(presentRows(getState(), invoiceNo, rows), rows);
    for (const row of present) if (!mayBeStored(row)) dispatch({ type: 'InvoiceRow/REMOVE', row, options, ...change });
    const known = present.filter(mayBeStored);
    if (known.length > 0) dispatch({ type: 'InvoiceRow/DELETE_REQUEST', payload: { ...change, rows: known } });
  };
