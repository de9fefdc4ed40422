import type { ThunkAction } from '@/core/store/thunk';
import { submitInvoice } from '@/features/billing/operations/submitInvoice';
import { activeInvoice, setClosingInvoice } from '@/features/invoice/activeInvoiceStore';
import { closePayment } from '@/features/payment/actions';
import { shownPayment } from '@/features/payment/entry/shownPayment';
import type { PaymentAmounts } from '@/features/payment/types';
import { tellIfOverpaid } from './messages';

/** A bill has a payment, and no page that would deal with it: the back office gets it at once. */
export const passOn =
  (invoiceNo: number): ThunkAction =>
  (dispatch) => {
    if (activeInvoice().closingInvoiceNo === invoiceNo) setClosingInvoice(null);
    dispatch(submitInvoice(invoiceNo));
    dispatch(tellIfOverpaid(invoiceNo));
  };

/** The money is on its bill: whoever looks at that goes on from there. */
export const goOn =
  (invoiceNo: number, amounts: PaymentAmounts): ThunkAction =>
  (dispatch, getState) => {
    const page = shownPayment(invoiceNo);
    if (page) {
      page.confirmPayment(amounts);
      dispatch(tellIfOverpaid(invoiceNo));
      return;
    }
    dispatch(passOn(invoiceNo));
    if (getState().payment.root.activeInvoiceId === invoiceNo) dispatch(closePayment());
  };
