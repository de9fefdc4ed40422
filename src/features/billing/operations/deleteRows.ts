import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { setting } from '@/features/config/settings';
import { takeRowIds } from '@/features/counters/operations/rowIds';
import { editInvoiceRow } from '@/features/invoice/actions';
import { pauseServiceCharge } from '@/features/invoice/activeInvoiceStore';
import { counterRows } from '@/features/invoice/rules/counterRows';
import { isDeletedForFiscal, isTare, setDeletedForFiscal } from '@/features/invoice/rules/rowStatus';
import { getSideRows, isMainRow } from '@/features/invoice/rules/rows';
import { mayBeStored } from '@/features/invoice/rules/stored';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import type { InvoiceRow } from '@/features/invoice/types';
import { cancelKitchenReceipt } from '@/features/printing/kitchen/kitchenPrinting';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { isGiftCard } from '../rules/isGiftCard';
import { presentRows, takeOffRows } from './takeOffRows';

/** Where the law lets no sold row disappear it stays, marked, and another one takes it back. Nobody cooks it any more. */
export const takeBackRows =
  (rows: readonly InvoiceRow[]): ThunkAction =>
  (dispatch) => {
    const counters = counterRows(rows, dispatch(takeRowIds(rows.length)));
    for (const [at, { rowId, invoiceNo, rowStatus }] of rows.entries()) {
      const counter = counters[at] as InvoiceRow;
      const marked = { rowStatus: setDeletedForFiscal(rowStatus), discountEnabled: false, toLogicPrinter: 0 };
      dispatch(editInvoiceRow({ rowId, invoiceNo, ...marked }));
      dispatch({ type: 'InvoiceRow/ADD', params: counter, invoiceNo, rowId: counter.rowId });
    }
    dispatch(cancelKitchenReceipt(rows));
  };

/** The main row no longer offers the side dish that was taken off. */
const forgetSideDish =
  (row: InvoiceRow): ThunkAction =>
  (dispatch, getState) => {
    if (isMainRow(row) || isTare(row.rowStatus)) return;
    const { invoiceNo, masterRowId } = row;
    const master = selectInvoiceRows(getState(), invoiceNo).find(({ rowId }) => rowId === masterRowId);
    if (!master?.modifiers?.length) return;
    const modifiers = master.modifiers.filter(({ invoiceRowId }) => invoiceRowId !== row.rowId);
    const hasSides = modifiers.some(({ productId }) => !!productId);
    dispatch(editInvoiceRow({ invoiceNo, rowId: master.rowId, modifiers, hasSides }));
  };

/**
 * Takes a row off its bill, with the side dishes and the deposit that hang on it; the kitchen hears of all that at once.
 * Whoever was asked for a reason meanwhile means the row as it is now.
 */
export const deleteInvoiceRow =
  (chosen: InvoiceRow): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const state = getState();
    const { invoiceNo, deleteComment } = chosen;
    const [present] = presentRows(state, invoiceNo, [chosen]);
    if (!present || isDeletedForFiscal(present.rowStatus)) return;
    const row = deleteComment ? { ...present, deleteComment } : present;
    const isFiscal = setting(state, 'enableLVFiscal');
    if (isFiscal && isGiftCard(state, row)) {
      showToaster('labels.voucher.cannotDeleteGiftCard', { type: 'error' });
      return;
    }
    // Another till may be taking off its side dishes, and has only told of the dish itself.
    const rows = [row, ...getSideRows(row.rowId, selectInvoiceRows(state, invoiceNo))];
    if (row.productId === state.config.serviceCharge?.productId) pauseServiceCharge(invoiceNo, row.clientId);
    if (isFiscal && mayBeStored(row)) dispatch(takeBackRows(rows));
    else {
      const { deletedRowsInKitchen } = dispatch(cancelKitchenReceipt(rows));
      dispatch(takeOffRows(rows, invoiceNo, { vxUserId: selectActiveWaiter(state)?.vxUserId, deletedRowsInKitchen }));
    }
    dispatch(forgetSideDish(row));
  };
