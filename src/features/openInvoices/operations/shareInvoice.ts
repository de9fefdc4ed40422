/*
 * Makes the active waiter the owner of a bill and marks it as shared, in a single change of its
 * header. A log entry is dispatched first. Without the bill or an active waiter nothing happens at
 * all.
 */
import { PosAction } from '@/core/constants/posActions';
import type { ThunkAction } from '@/core/store/thunk';
import { editAndSubmitHeader } from '@/features/billing/operations/submitInvoice';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import { addLog } from '@/features/logs/actions';
import { composeInvoiceLog } from '@/features/logs/rules/composeLog';
import { selectActiveWaiter } from '@/features/waiter/selectors';

/** The waiter takes the bill over and lets the others work on it. */
export const shareInvoice =
  (invoiceNo: number): ThunkAction =>
  (dispatch, getState) => {
    // Bill, waiter and rows come from this one state, so the log entry is composed from the bill
    // as it was before the change.
    const state = getState();
    const invoice = selectInvoice(state, invoiceNo);
    const waiter = selectActiveWaiter(state);
    if (!invoice || !waiter) return;
    const { vxUserId } = waiter;
    const rows = selectInvoiceRows(state, invoiceNo);
    dispatch(
      addLog(composeInvoiceLog(PosAction.shareInvoice, invoice, rows, waiter, { description: 'Invoice sharing' })),
    );
    // isShared holds a user's id, not a yes or no: waiter 3 leaves both fields at 3.
    dispatch(editAndSubmitHeader(invoiceNo, { vxUserId, isShared: vxUserId }));
  };
