import { addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { INGENICO_TERMINAL_PRINTER } from '@/features/devices/rules/models';
import { getInvoiceClientIds, sortRowsByAddedTimeAndMasterRow } from '@/features/invoice/rules/rows';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { translate } from '@/translations/translate';
import { addToPrinterQueue } from '../actions';
import type { OutputList } from '../layout/tokens';
import { buildReceipt } from '../receipt/buildReceipt';
import { invoiceLayoutOf, tokensOf } from '../receipt/layouts';
import { prepareReceipt } from '../receipt/prepareReceipt';
import type { PrinterChoice } from '../rules/printerChoice';
import { getPrinterWithDriverFromState } from '../rules/printerChoice';
import { cutsOnlyAtEnd } from '../rules/widths';

const problem = (text: string): void => void addPosLog(`Printing error (printSplittedInvoices): ${text}`);

const buildBill =
  (invoice: Invoice, choice: PrinterChoice): ThunkAction<Promise<OutputList>> =>
  async (dispatch, getState) => {
    const layout = invoiceLayoutOf(getState());
    const { serviceCharge } = getState().config;
    const rows = sortRowsByAddedTimeAndMasterRow(selectInvoiceRows(getState(), invoice.invoiceNo), serviceCharge);
    const clientIds = getInvoiceClientIds(rows);
    const keywords = await dispatch(prepareReceipt(invoice, rows, { layout, isTempBill: true, clientIds }));
    return buildReceipt(getState(), layout, rows, keywords, choice);
  };

/** Prints what each part of a split table has to pay: one long paper, where the printer can cut it. */
export const printSplittedInvoices =
  (invoiceNos: readonly number[]): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    if (tokensOf(invoiceLayoutOf(getState())).length === 0) return problem('No receipt rows on print sequence');
    const choice = getPrinterWithDriverFromState(getState());
    if (!choice) return problem('printers not found or UseIngenicoPrint config is incorrect');
    const bills: { name: string; receipt: OutputList }[] = [];
    for (const invoiceNo of invoiceNos) {
      const invoice = selectInvoice(getState(), invoiceNo);
      const name = translate('labels.receipts.tempBillOf', { invoiceNo });
      if (invoice) bills.push({ name, receipt: await dispatch(buildBill(invoice, choice)) });
      else void addPosLog(`PrintersActions.printSplittedInvoices => invoice not found (${invoiceNo})`);
    }
    const { printer } = choice;
    const isOneByOne = printer.deviceId === INGENICO_TERMINAL_PRINTER || cutsOnlyAtEnd(getState(), printer);
    const together = { name: bills.map(({ name }) => name).join(', '), receipt: bills.flatMap((bill) => bill.receipt) };
    for (const { name, receipt } of isOneByOne ? bills : [together]) {
      dispatch(addToPrinterQueue(receipt, printer, { name }));
    }
  };
