import { PosAction } from '@/core/constants/posActions';
import type { ThunkAction } from '@/core/store/thunk';
import { runWaitingDiscounts } from '@/features/billing/operations/discountRuns';
import { markPrinted } from '@/features/billing/operations/markPrinted';
import { calculateClientCollectedBonus } from '@/features/crm/operations/collectBonus';
import { getInvoiceClientIds } from '@/features/invoice/rules/rows';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import { addLog } from '@/features/logs/actions';
import { composeInvoiceLog } from '@/features/logs/rules/composeLog';
import { printReceiptByInvoice } from '@/features/printing/operations/printReceipt';
import { selectCurrentUser } from '@/features/waiter/selectors';

/** Prints what the guests look through before they pay. */
export const printTempBill =
  (invoiceNo: number): ThunkAction<Promise<void>> =>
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
    dispatch(addLog(composeInvoiceLog(PosAction.printTempInvoice, invoice, rows, currentUser, log)));
    await dispatch(printReceiptByInvoice(invoiceNo, { isTempBill: true, clientIds: getInvoiceClientIds(rows) }));
  };
