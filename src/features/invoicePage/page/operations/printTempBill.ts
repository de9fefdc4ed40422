import { PosAction } from '@/core/constants/posActions';
import { addPosErrorLog } from '@/core/log/appLogger';
import { service } from '@/core/services';
import type { ThunkAction } from '@/core/store/thunk';
import { runWaitingDiscounts } from '@/features/billing/operations/discountRuns';
import { resolveClientCardForInvoice } from '@/features/clients/rules/invoiceClient';
import { editInvoiceRowsBulk } from '@/features/invoice/actions';
import { isPrinted, setPrinted } from '@/features/invoice/rules/rowStatus';
import { getInvoiceClientIds } from '@/features/invoice/rules/rows';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import { addLog } from '@/features/logs/actions';
import { composeInvoiceLog } from '@/features/logs/rules/composeLog';
import { printReceiptByInvoice } from '@/features/printing/operations/printReceipt';
import { selectCurrentUser } from '@/features/waiter/selectors';

/** The bill tells the client what they will earn with it; without an answer it is printed all the same. */
const collectBonus =
  (invoiceNo: number): ThunkAction<Promise<void>> =>
  async (_dispatch, getState) => {
    const state = getState();
    const invoice = selectInvoice(state, invoiceNo);
    const card = invoice && resolveClientCardForInvoice(state.clientCards.selectedClient, invoice);
    if (!card) return;
    try {
      await service('calculateClientCollectedBonus')?.(invoice, selectInvoiceRows(state, invoiceNo), card);
    } catch (error) {
      void addPosErrorLog(`The bonus of invoice ${invoiceNo} is unknown: ${error}`);
    }
  };

/** From here on some waiters may no longer take anything off. */
const markPrinted =
  (invoiceNo: number): ThunkAction =>
  (dispatch, getState) => {
    const unseen = selectInvoiceRows(getState(), invoiceNo).filter(({ rowStatus }) => !isPrinted(rowStatus));
    const changes = unseen.map(({ rowId, rowStatus }) => ({ invoiceNo, rowId, rowStatus: setPrinted(rowStatus) }));
    dispatch(editInvoiceRowsBulk(changes, { calculateDiscounts: false }));
  };

/** Prints what the guests look through before they pay. */
export const printTempBill =
  (invoiceNo: number): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    dispatch(runWaitingDiscounts(invoiceNo));
    await dispatch(collectBonus(invoiceNo));
    dispatch(markPrinted(invoiceNo));
    const invoice = selectInvoice(getState(), invoiceNo);
    if (!invoice) return;
    const rows = selectInvoiceRows(getState(), invoiceNo);
    const { currentUser } = selectCurrentUser(getState());
    const log = { description: 'Tempbill print' };
    dispatch(addLog(composeInvoiceLog(PosAction.printTempInvoice, invoice, rows, currentUser, log)));
    await dispatch(printReceiptByInvoice(invoiceNo, { isTempBill: true, clientIds: getInvoiceClientIds(rows) }));
  };
