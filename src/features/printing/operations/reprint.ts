import { addPosLog } from '@/core/log/appLogger';
import { service } from '@/core/services';
import type { ThunkAction } from '@/core/store/thunk';
import { resetClientCards } from '@/features/clients/actions';
import type { Device } from '@/features/devices/types';
import { getClosedInvoiceByInvoiceNoV2 } from '@/features/invoice/operations/readInvoice';
import { initialInvoice, initialRow } from '@/features/invoice/rules/initialRecords';
import type { Invoice } from '@/features/invoice/types';
import { translate } from '@/translations/translate';
import { addToPrinterQueue } from '../actions';
import { isPicturePrinter } from '../rules/printerDriver';
import { fitToPrinter } from '../rules/widths';
import { choosePrinter, printReceipt } from './printReceipt';

declare module '@/core/services' {
  interface OptionalServices {
    /** These two read a client again and select them. */
    getClientCardById: (clientCardId: number, invoice: Invoice) => Promise<unknown>;
    getTransferClientById: (transferClientId: number) => Promise<unknown>;
  }
}

/** The receipt names its client, who may not be the one at the till now. True when another one was selected for it. */
const selectClientOf =
  (invoice: Invoice): ThunkAction<Promise<boolean>> =>
  async (_, getState) => {
    const { clientCardId, transferClientId } = invoice;
    const selected = getState().clientCards.selectedClient;
    try {
      if (clientCardId && selected?.clientCardId !== clientCardId) {
        await service('getClientCardById')?.(clientCardId, invoice);
        return true;
      }
      if (!transferClientId || selected?.transferClientId === transferClientId) return false;
      await service('getTransferClientById')?.(transferClientId);
      return true;
    } catch (error) {
      console.error('The client of a receipt was not loaded:', error);
      return false;
    }
  };

/** Prints a closed bill again, as the back office has it. */
export const printInvoiceByNumber =
  (invoiceNo: number, targetReceiptPrinter?: Device): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    try {
      const closed = await getClosedInvoiceByInvoiceNoV2(invoiceNo);
      if (!closed) throw new Error('the back office lacks it');
      const { invoiceRows = [], ...header } = closed;
      const invoice = { ...initialInvoice(), ...header };
      const rows = invoiceRows.map((row) => ({ ...initialRow(), ...row }));
      const isSelectedForIt = await dispatch(selectClientOf(invoice));
      const closeModal = isSelectedForIt ? () => void dispatch(resetClientCards()) : undefined;
      await dispatch(printReceipt(invoice, rows, { isClosedInvoice: true, targetReceiptPrinter, closeModal }));
    } catch (error) {
      void addPosLog(`Printing error: the closed bill ${invoiceNo} was not read: ${error}`);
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
    const receipt = isPicturePrinter(printer) ? last.receipt : fitToPrinter(last.receipt, driver);
    const name = translate('labels.receipts.receiptOf', { invoiceNo: last.invoiceNo });
    dispatch(addToPrinterQueue(receipt, printer, { name }));
  };
