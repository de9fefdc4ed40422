import type { ThunkAction } from '@/core/store/thunk';
import { initialInvoice } from '@/features/invoice/rules/initialRecords';
import { newRowMarks } from '@/features/invoice/rules/marks';
import type { InvoiceRow, ServerInvoice } from '@/features/invoice/types';
import { printRowsToKitchenPrinter } from '@/features/printing/kitchen/kitchenPrinting';

/**
 * Brings a web order to the kitchen whose bill has been paid at another till meanwhile, where nobody could know that it
 * hadn't been there. `choose` says what belongs to the order.
 */
export const cookEnded =
  (bill: ServerInvoice, choose: (rows: readonly InvoiceRow[]) => readonly InvoiceRow[]): ThunkAction =>
  (dispatch) => {
    const rows = (bill.invoiceRows ?? []).map((row) => ({ ...row, own: newRowMarks() }));
    dispatch(printRowsToKitchenPrinter(choose(rows), { ...initialInvoice(), ...bill }));
  };
