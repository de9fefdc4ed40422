import { addPosErrorLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { withTimeLimit } from '@/core/utils/timeLimit';
import { submitInvoice } from '@/features/billing/operations/submitInvoice';
import { setLastReceiptPrinterRowId } from '@/features/devices/actions';
import type { Device } from '@/features/devices/types';
import { setClosingInvoice } from '@/features/invoice/activeInvoiceStore';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import { printDiscountCodes } from '@/features/printing/operations/printDiscountCodes';
import { buildAndStoreReceipt, printReceiptByInvoice } from '@/features/printing/operations/printReceipt';
import { printVouchers } from '@/features/printing/operations/printVouchers';
import { closePayment } from '../actions';
import type { ClosingBill } from './types';

/** From here on the bill may go to the back office, and leave the till. */
const letGo =
  ({ closePaymentConfirmation }: ClosingBill): ThunkAction =>
  (dispatch) => {
    setClosingInvoice(null);
    dispatch(closePayment());
    closePaymentConfirmation();
  };

/** A receipt may wait for a code from the back office; the next guest doesn't. */
const LONGEST_WAIT = 10_000;

const print =
  (invoiceNo: number, printer: Device | undefined): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    if (printer) dispatch(setLastReceiptPrinterRowId(printer.rowId ?? null));
    try {
      const options = { targetReceiptPrinter: printer };
      await withTimeLimit(LONGEST_WAIT, () => dispatch(printReceiptByInvoice(invoiceNo, options)));
    } catch (error) {
      void addPosErrorLog(`Nobody waits for the receipt of invoice ${invoiceNo} any longer: ${error}`);
    }
  };

/** The receipt can still be had as the last one. */
export const keepReceipt =
  (invoiceNo: number): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const invoice = selectInvoice(getState(), invoiceNo);
    if (!invoice) return;
    try {
      const rows = selectInvoiceRows(getState(), invoiceNo);
      await withTimeLimit(LONGEST_WAIT, () => dispatch(buildAndStoreReceipt(invoice, rows)));
    } catch (error) {
      void addPosErrorLog(`The receipt of invoice ${invoiceNo} was not kept: ${error}`);
    }
  };

/** Nobody wants the receipt, which is only kept. What the guest has bought or earned on paper comes out all the same. */
const printAllButReceipt =
  (invoiceNo: number): ThunkAction<Promise<void>> =>
  (dispatch, getState) => {
    const { voucherSales, closed, generatedDiscountCodes } = selectInvoice(getState(), invoiceNo) ?? {};
    dispatch(printVouchers(voucherSales ?? [], closed));
    if (generatedDiscountCodes?.length) dispatch(printDiscountCodes(generatedDiscountCodes));
    return dispatch(keepReceipt(invoiceNo));
  };

export const finishWithPrint =
  (bill: ClosingBill, printer?: Device): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    await dispatch(print(bill.invoiceNo, printer));
    dispatch(letGo(bill));
  };

export const finishWithoutPrint =
  (bill: ClosingBill): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    await dispatch(printAllButReceipt(bill.invoiceNo));
    dispatch(letGo(bill));
  };

/** The page has gone, and the dialog with it: the guest still gets the receipt, and the back office the bill. */
export const finishOnUnmount =
  (
    { invoiceNo, closePaymentConfirmation }: ClosingBill,
    prints: boolean,
    printer?: Device,
  ): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    if (prints) await dispatch(print(invoiceNo, printer));
    else await dispatch(printAllButReceipt(invoiceNo));
    setClosingInvoice(null);
    closePaymentConfirmation(true);
    dispatch(submitInvoice(invoiceNo));
  };
