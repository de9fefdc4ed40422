import { ROW_ID_SIZE } from '@/core/constants/ids';
import type { RootState } from '@/core/store/state';
import { selectNumberBlock } from '@/features/counters/selectors';
import { isPaid } from '@/features/invoice/rules/rowStatus';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import type { InvoiceRow } from '@/features/invoice/types';

/** Each till numbers the rows and payments that it puts on a bill, and answers for them. */
export const isFromHere = (state: RootState, { rowId }: Pick<InvoiceRow, 'rowId'>): boolean =>
  Math.floor(rowId / ROW_ID_SIZE) === selectNumberBlock(state);

/** Something of this till stands on the bill for which nobody has paid yet, as far as it has heard. */
export const hasUnpaidOrders = (state: RootState, invoiceNo: number): boolean =>
  selectInvoiceRows(state, invoiceNo).some(
    (row) => !isPaid(row.rowStatus) && row.discountPrice !== 0 && isFromHere(state, row),
  );

/**
 * The row stands on another bill, too, under an id of another till: that one knew of it when it merged the bill, though
 * the sending that brought it there wasn't over yet.
 */
export const wentAlong = (state: RootState, { invoiceNo, productId, addedTime, vxUserId }: InvoiceRow): boolean =>
  [...state.invoiceRows.list.values()]
    .flat()
    .some(
      (row) =>
        row.invoiceNo !== invoiceNo &&
        row.productId === productId &&
        row.addedTime === addedTime &&
        row.vxUserId === vxUserId &&
        !isFromHere(state, row),
    );
