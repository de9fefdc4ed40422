import type { ThunkAction } from '@/core/store/thunk';
import { addInvoice, addInvoiceAt } from '@/features/billing/operations/addInvoice';
import { updateInvoicesToOpen } from '@/features/billing/operations/changeInvoice';
import type { Place } from '@/features/billing/regrouping/operations/moveInvoice';
import { splitInvoiceByRowsV2, updateInvoiceAfterSplit } from '@/features/billing/regrouping/operations/splitInvoice';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import { selectCurrentUser } from '@/features/waiter/selectors';

/** Begins a bill for a table, or for guests without one, and gives its number. */
export const openNewInvoice =
  (place: Place): ThunkAction<Promise<number>> =>
  async (dispatch, getState) => {
    const { vxUserId = 0 } = selectCurrentUser(getState()).currentUser;
    return dispatch(addInvoiceAt(place, vxUserId));
  };

/**
 * Gives rows of a bill one of their own, and tells its number. The old one waits to be opened again, behind those that
 * wait already.
 */
export const moveToNewInvoice =
  (invoiceNo: number, rowIds: readonly number[]): ThunkAction<Promise<number>> =>
  async (dispatch, getState) => {
    const source = selectInvoice(getState(), invoiceNo);
    if (!source) throw new Error(`Invoice ${invoiceNo} is gone`);
    const { vxUserId = 0 } = selectCurrentUser(getState()).currentUser;
    const newInvoiceNo = await dispatch(addInvoice(source.tableId, vxUserId, source.invoiceDineMode));
    const moving = selectInvoiceRows(getState(), invoiceNo).filter(({ rowId }) => rowIds.includes(rowId));
    dispatch(splitInvoiceByRowsV2(source, moving, newInvoiceNo));
    dispatch(updateInvoiceAfterSplit(source, rowIds, vxUserId));
    const waiting = getState().session.invoicesToOpen.filter((each) => each !== invoiceNo);
    dispatch(updateInvoicesToOpen({ invoiceToOpenNext: invoiceNo, invoicesToOpen: [...waiting, invoiceNo] }));
    return newInvoiceNo;
  };
