import { ROW_ID_SIZE } from '@/core/constants/ids';
import type { RootState } from '@/core/store/state';
import { selectNumberBlock } from '@/features/counters/selectors';
import type { InvoiceRow } from '@/features/invoice/types';

export const blockOf = ({ rowId }: Pick<InvoiceRow, 'rowId'>): number => Math.floor(rowId / ROW_ID_SIZE);

/** Each till numbers the rows and payments that it puts on a bill, and answers for them. */
export const isFromHere = (state: RootState, row: Pick<InvoiceRow, 'rowId'>): boolean =>
  blockOf(row) === selectNumberBlock(state);
