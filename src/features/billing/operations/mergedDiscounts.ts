import type { AnyAction } from '@/core/store/actions';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { submitInvoiceDispatch } from '@/features/invoice/actions';
import { activeInvoice } from '@/features/invoice/activeInvoiceStore';
import { pricesTheirRows } from '@/features/invoice/rules/mergeInvoices';
import { isSubmissionWaiting, selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import { runWaitingDiscounts } from './discountRuns';

/** The bills of which the back office has just told something. */
function billsIn(action: AnyAction): readonly number[] {
  switch (action.type) {
    case 'Invoice/LOAD_WITH_ROWS_SUCCESS':
      return action.invoices.map(({ invoiceNo }) => invoiceNo);
    case 'Invoice/HANDLE_SYNCED_INVOICE_FROM_API':
    case 'Socket/OPEN_INVOICE':
    case 'Socket/GOT_INVOICE':
      return [action.payload.invoiceNo];
    case 'Socket/GOT_INVOICE_ROW':
      return [...new Set(action.payload.map(({ invoiceNo }) => invoiceNo))];
    default:
      return [];
  }
}

const hasStaleRows = (invoiceNo: number, before: RootState, state: RootState): boolean => {
  const invoice = selectInvoice(state, invoiceNo);
  const isSame = selectInvoiceRows(before, invoiceNo) === selectInvoiceRows(state, invoiceNo);
  return !!invoice && !isSame && pricesTheirRows(invoice);
};

/** Prices the bills on which discounts of this till have met those of another, or its rows. */
export const priceMerged =
  (action: AnyAction, before: RootState): ThunkAction =>
  (dispatch, getState) => {
    for (const invoiceNo of billsIn(action)) {
      if (hasStaleRows(invoiceNo, before, getState())) {
        dispatch({ type: 'Invoice/MARK', invoiceNo, marks: { awaitsPricing: true } });
      }
      if (!selectInvoice(getState(), invoiceNo)?.own.awaitsPricing) continue;
      dispatch(runWaitingDiscounts(invoiceNo));
      // Whoever has asked for the copy sends the bill next, and so does the waiter who has it open.
      const isInHand = action.type === 'Invoice/HANDLE_SYNCED_INVOICE_FROM_API';
      const isSentAnyhow = isInHand || activeInvoice().openInvoiceNo === invoiceNo;
      if (!isSentAnyhow && !isSubmissionWaiting(getState(), invoiceNo)) dispatch(submitInvoiceDispatch(invoiceNo));
    }
  };
