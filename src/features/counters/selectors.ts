import { INVOICE_ID_SIZE } from '@/core/constants/ids';
import type { RootState } from '@/core/store/state';

/** The cashpoint whose blocks this till's numbers come from. */
export const selectNumberBlock = ({ cashpoint }: RootState): number | undefined =>
  cashpoint.config.cashpointId ?? cashpoint.assigned?.cashpointId;

/** Whether the bill was begun at this till. */
export const isNumberedHere = (state: RootState, invoiceNo: number): boolean =>
  Math.floor(invoiceNo / INVOICE_ID_SIZE) === selectNumberBlock(state);

/** Where the numbers of the next cashpoint begin. */
export const invoiceNumbersEnd = (state: RootState): number => ((selectNumberBlock(state) ?? 0) + 1) * INVOICE_ID_SIZE;

/** Whether so many new bills would run out of numbers. The last one of the block is never given out. */
export const isInvoiceCounterAtEnd = (state: RootState, count = 1): boolean =>
  (state.counters.invoiceNo ?? 0) + count > invoiceNumbersEnd(state) - 1;
