import { ProductTypeId } from '@/core/constants/enums';
import { addPosLog } from '@/core/log/appLogger';
import { service } from '@/core/services';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { selectProduct } from '@/features/catalog/selectors';
import { takeRowIds } from '@/features/counters/operations/rowIds';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { editInvoiceRow } from '../actions';
import { pauseServiceCharge } from '../activeInvoiceStore';
import { counterRows } from '../rules/counterRows';
import { hasTare, isTare, setDeletedForFiscal } from '../rules/rowStatus';
import { getSideRows, isMainRow } from '../rules/rows';
import { mayBeStored } from '../rules/stored';
import { selectInvoiceRows } from '../selectors';
import type { RowOptions } from '../stateTypes';
import type { InvoiceRow } from '../types';
import { presentRows, takeOffRows } from './takeOffRows';

declare module '@/core/services' {
  interface Services {
    /** Tells the kitchen that rows are off; gives the ids of those that the audit trail already names. */
    cancelKitchenReceipt: (rows: InvoiceRow[]) => Promise<{ deletedRowsInKitchen?: readonly number[] } | undefined>;
  }
}

const NOT_LOGGED: readonly number[] = [];

/** A kitchen printer that fails must not keep the row on the guest's bill. */
export async function cancelInKitchen(rows: InvoiceRow[], isWanted: boolean): Promise<readonly number[]> {
  const cancel = isWanted ? service('cancelKitchenReceipt') : undefined;
  if (!cancel) return NOT_LOGGED;
  try {
    return (await cancel(rows))?.deletedRowsInKitchen ?? NOT_LOGGED;
  } catch (error) {
    void addPosLog(`The kitchen didn't hear of deleted rows: ${error}`);
    return NOT_LOGGED;
  }
}

/** Takes a row off its bill. */
export const removeRow =
  (
    row: InvoiceRow,
    invoiceNo: number,
    vxUserId?: number,
    cancelKitchen = true,
    options: RowOptions = { calculateDiscounts: true },
  ): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    const deletedRowsInKitchen = await cancelInKitchen([row], cancelKitchen);
    dispatch(takeOffRows([row], invoiceNo, { vxUserId, deletedRowsInKitchen, options }));
  };

/** Takes rows off a bill that the back office has to hear of. */
export const submitRowsDelete =
  (rows: InvoiceRow[], invoiceNo: number, vxUserId?: number, cancelKitchen = true): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const deletedRowsInKitchen = await cancelInKitchen(rows, cancelKitchen);
    const gone = presentRows(getState(), invoiceNo, rows);
    if (gone.length === 0) return;
    dispatch({
      type: 'InvoiceRow/DELETE_REQUEST',
      payload: { invoiceNo, vxUserId, deletedRowsInKitchen, rows: gone },
    });
  };

/** Where the law lets no sold row disappear it stays, marked, and another one takes it back. */
const takeBackRows =
  (rows: InvoiceRow[]): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    const counters = counterRows(rows, dispatch(takeRowIds(rows.length)));
    for (const [at, { rowId, invoiceNo, rowStatus }] of rows.entries()) {
      const counter = counters[at] as InvoiceRow;
      dispatch(editInvoiceRow({ rowId, invoiceNo, rowStatus: setDeletedForFiscal(rowStatus), discountEnabled: false }));
      dispatch({ type: 'InvoiceRow/ADD', params: counter, invoiceNo, rowId: counter.rowId });
    }
    await cancelInKitchen(rows, true);
  };

const isGiftCard = (state: RootState, { voucherNo, quantity, productId }: InvoiceRow): boolean =>
  !!voucherNo || (quantity < 0 && selectProduct(state, productId)?.productTypeId === ProductTypeId.GiftCard);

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

/** Takes a row off its bill, with the side dishes and the deposit that hang on it. */
export const deleteInvoiceRow =
  (row: InvoiceRow): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const state = getState();
    const { invoiceNo, clientId } = row;
    const isFiscal = !!state.config.posConfigV2.enableLVFiscal?.booleanValue;
    if (isFiscal && isGiftCard(state, row)) {
      showToaster('labels.voucher.cannotDeleteGiftCard', { type: 'error' });
      return;
    }
    const hasDependents = row.hasSides || hasTare(row.rowStatus);
    const rows = [row, ...(hasDependents ? getSideRows(row.rowId, selectInvoiceRows(state, invoiceNo)) : [])];
    if (row.productId === state.config.serviceCharge?.productId) pauseServiceCharge(invoiceNo, clientId);
    const vxUserId = selectActiveWaiter(state)?.vxUserId;
    if (!mayBeStored(row)) for (const each of rows) await dispatch(removeRow(each, invoiceNo, vxUserId));
    else if (isFiscal) await dispatch(takeBackRows(rows));
    else await dispatch(submitRowsDelete(rows, invoiceNo, vxUserId));
    dispatch(forgetSideDish(row));
  };
