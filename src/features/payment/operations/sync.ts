import type { ThunkAction } from '@/core/store/thunk';
import { submitInvoice } from '@/features/billing/operations/submitInvoice';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';

/** The back office has the bill as it stands here. */
export const isInSync = ({ own }: Invoice): boolean => own.synced && !own.isEdited;

/**
 * A change made while the bill was on its way has to go as well: it is sent again, unless it is under way already. The
 * kitchen hears of its order at once. Sent without that, it would be ordered once more by a till that gets the bill
 * meanwhile, and by nobody if this one dies while the guest pays.
 */
export const submitWhatIsLeft =
  (invoiceNo: number): ThunkAction =>
  (dispatch, getState) => {
    const invoice = selectInvoice(getState(), invoiceNo);
    if (!invoice || isInSync(invoice) || invoice.own.inQueue || invoice.own.fetching) return;
    dispatch(submitInvoice(invoiceNo));
  };
