import type { ThunkAction } from '@/core/store/thunk';
import { editInvoiceRowsBulk } from '@/features/invoice/actions';
import { isPrinted, setPrinted } from '@/features/invoice/rules/rowStatus';
import { selectInvoiceRows } from '@/features/invoice/selectors';

/** The guests have seen the bill: from here on some waiters may no longer take anything off. */
export const markPrinted =
  (invoiceNo: number): ThunkAction =>
  (dispatch, getState) => {
    const unseen = selectInvoiceRows(getState(), invoiceNo).filter(({ rowStatus }) => !isPrinted(rowStatus));
    const changes = unseen.map(({ rowId, rowStatus }) => ({ invoiceNo, rowId, rowStatus: setPrinted(rowStatus) }));
    dispatch(editInvoiceRowsBulk(changes, { calculateDiscounts: false }));
  };
