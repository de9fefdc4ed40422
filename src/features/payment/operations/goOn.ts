import type { ThunkAction } from '@/core/store/thunk';
import { submitInvoice } from '@/features/billing/operations/submitInvoice';
import { activeInvoice, setClosingInvoice } from '@/features/invoice/activeInvoiceStore';
import { closePayment } from '../actions';
import { finishWithoutDialog } from '../closing/finish';
import { shownPayment } from '../entry/shownPayment';
import type { PaymentAmounts } from '../types';

/** A bill has a payment, and no page that would deal with it: the back office gets it at once. */
export const passOn =
  (invoiceNo: number): ThunkAction =>
  (dispatch) => {
    if (activeInvoice().closingInvoiceNo === invoiceNo) setClosingInvoice(null);
    void dispatch(finishWithoutDialog(invoiceNo));
    dispatch(submitInvoice(invoiceNo));
  };

/** Money that somebody else has taken is on its bill: whoever looks at that goes on from there. */
export const goOn =
  (invoiceNo: number, amounts: PaymentAmounts): ThunkAction =>
  (dispatch, getState) => {
    const page = shownPayment(invoiceNo);
    if (page) {
      page.confirmPayment(amounts);
      return;
    }
    dispatch(passOn(invoiceNo));
    if (getState().payment.root.activeInvoiceId === invoiceNo) dispatch(closePayment());
  };
