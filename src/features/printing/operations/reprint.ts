import { errorText } from '@/core/api/errorText';
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { convertTransferClientToClient } from '@/features/clients/actions';
import { requestClientCard, requestTransferClient } from '@/features/clients/operations/readClients';
import type { ClientCard, SelectedClient } from '@/features/clients/types';
import type { Device } from '@/features/devices/types';
import { getClosedInvoiceByInvoiceNoV2 } from '@/features/invoice/operations/readInvoice';
import { initialInvoice, initialRow } from '@/features/invoice/rules/initialRecords';
import type { Invoice } from '@/features/invoice/types';
import { translate } from '@/translations/translate';
import { addToPrinterQueue } from '../actions';
import { fitToPrinter, keepsWidths } from '../rules/widths';
import { choosePrinter, printReceipt } from './printReceipt';

/** What was on the card when the bill ended: that is what its receipt tells. */
function withPursesOf({ clientCardSnapshot: held }: Invoice, card: ClientCard | null): ClientCard | null {
  if (!card || held?.clientCardId !== card.clientCardId) return card;
  const { balance, bonusBalance, bonusPointsBalance } = held;
  return { ...card, balance, bonusBalance, bonusPointsBalance };
}

/** The receipt names its client, who is seldom the one at the till now. */
async function clientOf(invoice: Invoice): Promise<SelectedClient | null> {
  const { clientCardId, transferClientId } = invoice;
  try {
    const card = clientCardId ? withPursesOf(invoice, await requestClientCard({ clientCardId })) : null;
    const transferClient = transferClientId ? await requestTransferClient(transferClientId) : null;
    if (!transferClient) return card;
    return card ? { ...card, transferClientId, transferClient } : convertTransferClientToClient(transferClient);
  } catch (error) {
    void addPosErrorLog(`The client of a receipt was not read: ${error}`);
    return null;
  }
}

/** Prints a closed bill again, as the back office has it. */
export const printInvoiceByNumber =
  (invoiceNo: number, targetReceiptPrinter?: Device): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    try {
      const closed = await getClosedInvoiceByInvoiceNoV2(invoiceNo);
      if (!closed) throw new Error(translate('labels.webOrders.invoiceNotFound'));
      const { invoiceRows = [], ...header } = closed;
      const invoice = { ...initialInvoice(), ...header };
      const rows = invoiceRows.map((row) => ({ ...initialRow(), ...row }));
      const client = await clientOf(invoice);
      await dispatch(printReceipt(invoice, rows, { isClosedInvoice: true, targetReceiptPrinter, client }));
    } catch (error) {
      void addPosLog(`Printing error: the closed bill ${invoiceNo} was not read: ${error}`);
      showToaster(errorText(error), { type: 'error', disableTranslate: true });
    }
  };

/** Prints the last receipt once more, as it was built then. */
export const printLastReceipt =
  (targetReceiptPrinter?: Device): ThunkAction =>
  (dispatch, getState) => {
    const last = getState().receipts.lastReceipt;
    const choice = last && choosePrinter(getState(), targetReceiptPrinter);
    if (!choice) return;
    const { printer, driver } = choice;
    const receipt = keepsWidths(getState(), printer) ? last.receipt : fitToPrinter(last.receipt, driver);
    const name = translate('labels.receipts.receiptOf', { invoiceNo: last.invoiceNo });
    dispatch(addToPrinterQueue(receipt, printer, { name }));
  };
