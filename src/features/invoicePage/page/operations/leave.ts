import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { updateInvoicesToOpen } from '@/features/billing/operations/changeInvoice';
import { handleInvoiceSubmitOnClose } from '@/features/billing/operations/submitInvoice';
import { takesPayments } from '@/features/invoice/rules/stored';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { selectCurrentUser } from '@/features/waiter/selectors';

/** The parts of a split that still have to be dealt with: one that was paid at another till meanwhile hasn't. */
export const selectWaitingInvoices = (state: RootState): Invoice[] =>
  state.session.invoicesToOpen.flatMap((invoiceNo) => {
    const invoice = selectInvoice(state, invoiceNo);
    return takesPayments(invoice) && !invoice.canceled ? invoice : [];
  });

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
