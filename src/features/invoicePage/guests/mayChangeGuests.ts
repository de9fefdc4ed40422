import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { refuseLocked } from '@/features/billing/rules/refuseLocked';
import { selectInvoice } from '@/features/invoice/selectors';

/** Each guest pays for their own service, so nobody gets another one's dishes while the bill is paid elsewhere. Tells why not. */
export const mayChangeGuests =
  (invoiceNo: number): ThunkAction<boolean> =>
  (_dispatch, getState) => {
    const invoice = selectInvoice(getState(), invoiceNo);
    const refusal = invoice && refuseLocked(getState(), invoice);
    if (refusal) showToaster(refusal, { type: 'error' });
    return !refusal;
  };
