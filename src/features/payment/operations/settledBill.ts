import type { ThunkAction } from '@/core/store/thunk';
import { runWaitingDiscounts } from '@/features/billing/operations/discountRuns';
import { getToPaySum } from '@/features/invoice/rules/payments';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { refuse } from './refuse';

/**
 * The bill as it stands, with the prices that hold now. The cashier has seen another sum than it has: then nothing is
 * booked, or the guest would get the wrong change.
 */
export const settledBill =
  (seen: Invoice): ThunkAction<Invoice> =>
  (dispatch, getState) => {
    dispatch(runWaitingDiscounts(seen.invoiceNo));
    const invoice = selectInvoice(getState(), seen.invoiceNo);
    // It may still be here for what this till has yet to send; its guest has paid there.
    if (!invoice || invoice.own.isOverThere) refuse('labels.invoice.invoiceClosedFromAnotherPOS');
    if (invoice.closed) throw new Error(`Invoice ${invoice.invoiceNo} has ended already`);
    if (getToPaySum(invoice) !== getToPaySum(seen)) refuse('labels.payment.sumChanged');
    return invoice;
  };
