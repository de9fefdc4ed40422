import type { ThunkAction } from '@/core/store/thunk';
import { updateInvoicesToOpen } from '@/features/billing/operations/changeInvoice';
import { handleInvoiceSubmitOnClose } from '@/features/billing/operations/submitInvoice';
import { selectCurrentUser } from '@/features/waiter/selectors';

/** Sends bills that this till no longer shows, in the name of whoever is in charge. */
export const letGo =
  (...invoiceNos: number[]): ThunkAction =>
  (dispatch, getState) => {
    const { superUser, vxUser } = selectCurrentUser(getState());
    for (const invoiceNo of invoiceNos) dispatch(handleInvoiceSubmitOnClose(invoiceNo, true, superUser ?? vxUser));
  };

/** Nor those that were still to be opened after the bill on the screen: the others find them all free. */
export const letGoOfAll =
  (invoiceNo: number): ThunkAction =>
  (dispatch, getState) => {
    const { invoicesToOpen } = getState().session;
    dispatch(updateInvoicesToOpen({ invoiceToOpenNext: null, invoicesToOpen: [] }));
    dispatch(letGo(invoiceNo, ...invoicesToOpen));
  };

/** Sends a bill that stays on the screen. */
export const sendMeanwhile =
  (invoiceNo: number): ThunkAction =>
  (dispatch, getState) => {
    const { superUser, vxUser } = selectCurrentUser(getState());
    dispatch(handleInvoiceSubmitOnClose(invoiceNo, false, superUser ?? vxUser));
  };
