import { addPosErrorLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { isDeletedForFiscal } from '@/features/invoice/rules/rowStatus';
import { sortRowsByAddedTimeAndMasterRow } from '@/features/invoice/rules/rows';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { selectAwaitsAcceptance, selectOrderUnderway } from '@/features/webOrders/selectors';
import { toldOf } from './known';
import { printOrder } from './printOrder';
import type { OrderedRow } from './types';

export interface KitchenAnswer {
  /** Rows whose deletion the audit trail has by now. */
  deletedRowsInKitchen: readonly number[];
}

const NOTHING: KitchenAnswer = { deletedRowsInKitchen: [] };

/**
 * Tells the kitchen what it hasn't heard of these rows. It is done when the call returns, so that the bill is sent with
 * what the kitchen knows.
 */
export const printRowsToKitchenPrinter =
  (rows: readonly OrderedRow[], invoice: Invoice, isCancel = false): ThunkAction<KitchenAnswer> =>
  (dispatch) => {
    try {
      return { deletedRowsInKitchen: dispatch(printOrder({ rows, invoice, isCancel })) };
    } catch (error) {
      const { invoiceNo } = invoice;
      void addPosErrorLog(`KitchenPrinterActions => the order of ${invoiceNo} was not built: ${error}`);
      showToaster('labels.receipts.orderNotBuilt', { type: 'error', untilRead: true, i18nOptions: { invoiceNo } });
      return NOTHING;
    }
  };

/** Tells the kitchen what it hasn't heard of a bill. */
export const printKitchenReceipt =
  (invoiceNo: number): ThunkAction =>
  (dispatch, getState) => {
    const invoice = selectInvoice(getState(), invoiceNo);
    const underway = selectOrderUnderway(getState(), invoiceNo);
    // What was taken off an order by then is left out of its ticket.
    const rows = selectInvoiceRows(getState(), invoiceNo).filter(
      ({ rowId, quantity }) => quantity >= (underway[rowId] ?? quantity),
    );
    if (!invoice || rows.length === 0 || selectAwaitsAcceptance(getState(), invoiceNo)) return;
    const { serviceCharge } = getState().config;
    dispatch(printRowsToKitchenPrinter(sortRowsByAddedTimeAndMasterRow(rows, serviceCharge), invoice));
  };

/**
 * Tells the kitchen to leave what it was told of rows that are taken off a bill. Nobody cooks the service charge, or what
 * was taken back before and stays on the bill by law.
 */
export const cancelKitchenReceipt =
  (rows: readonly OrderedRow[]): ThunkAction<KitchenAnswer> =>
  (dispatch, getState) => {
    const invoice = selectInvoice(getState(), rows[0]?.invoiceNo);
    if (!invoice) return NOTHING;
    const { serviceCharge } = getState().config;
    const told = rows
      .filter(({ productId, rowStatus }) => productId !== serviceCharge?.productId && !isDeletedForFiscal(rowStatus))
      .map((row) => ({ ...row, toLogicPrinter: toldOf(getState(), row) }));
    return dispatch(printRowsToKitchenPrinter(told, invoice, true));
  };
