import { store } from '@/core/store/holder';
import { editRows } from '@/features/invoice/actions';
import { submitInvoice } from '@/features/invoice/operations/submitInvoice';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import { printReceiptByInvoice } from '@/features/printing/operations/printReceipt';
import type { Sale } from './sell';
import { sell } from './sell';

/** Sends an order to the kitchen and prints its bill for the guest, as the buttons of the bill do. */
export async function orderAndPrint(sales: Sale[]): Promise<number> {
  const invoiceNo = await sell(sales);
  const rowIds = selectInvoiceRows(store.getState(), invoiceNo).map(({ rowId }) => rowId);
  store.dispatch(editRows({ toLogicPrinter: 1 }, rowIds, invoiceNo));
  store.dispatch(submitInvoice(invoiceNo));
  await store.dispatch(printReceiptByInvoice(invoiceNo, { isTempBill: true }));
  return invoiceNo;
}
