import { PosAction } from '@/core/constants/posActions';
import type { ThunkAction } from '@/core/store/thunk';
import { runWaitingDiscounts } from '@/features/billing/operations/discountRuns';
import { markPrinted } from '@/features/billing/operations/markPrinted';
import { calculateClientCollectedBonus } from '@/features/crm/operations/collectBonus';
import { setLastReceiptPrinterRowId } from '@/features/devices/actions';
import type { Device } from '@/features/devices/types';
import { getInvoiceClientIds } from '@/features/invoice/rules/rows';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import { addLog } from '@/features/logs/actions';
import { composeInvoiceLog } from '@/features/logs/rules/composeLog';
import { printReceipt } from '@/features/printing/operations/printReceipt';
import { selectCurrentUser } from '@/features/waiter/selectors';
import { guestOf } from '../rows/rules/rowEntries';

export interface TempBills {
  /** The guests of each paper; without it there is one for all. */
  papers?: readonly (readonly number[])[];
  printer?: Device;
}

/** Prints what the guests look through before they pay. */
export const printTempBills =
  (invoiceNo: number, { papers, printer }: TempBills = {}): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    dispatch(runWaitingDiscounts(invoiceNo));
    // The bill tells the client what they will earn with it.
    dispatch(calculateClientCollectedBonus(invoiceNo));
    dispatch(markPrinted(invoiceNo));
    const invoice = selectInvoice(getState(), invoiceNo);
    if (!invoice) return;
    const rows = selectInvoiceRows(getState(), invoiceNo);
    const { currentUser } = selectCurrentUser(getState());
    const log = { description: 'Tempbill print' };
    if (printer) dispatch(setLastReceiptPrinterRowId(printer.rowId ?? null));
    for (const clientIds of papers ?? [getInvoiceClientIds(rows)]) {
      dispatch(addLog(composeInvoiceLog(PosAction.printTempInvoice, invoice, rows, currentUser, log)));
      const theirs = papers ? rows.filter((row) => clientIds.includes(guestOf(row))) : rows;
      await dispatch(printReceipt(invoice, theirs, { isTempBill: true, clientIds, targetReceiptPrinter: printer }));
    }
  };
