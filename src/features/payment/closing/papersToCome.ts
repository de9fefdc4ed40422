import type { ThunkAction } from '@/core/store/thunk';
import { setClosingInvoice } from '@/features/invoice/activeInvoiceStore';

/** From now on the bill's closing dialog deals with it. The mark outlives a till that dies before that is over. */
export const keepForItsDialog =
  (invoiceNo: number): ThunkAction =>
  (dispatch) => {
    setClosingInvoice(invoiceNo);
    dispatch({ type: 'Invoice/MARK', invoiceNo, marks: { awaitsPapers: true } });
  };

export const papersAreOut = (invoiceNo: number) =>
  ({ type: 'Invoice/MARK', invoiceNo, marks: { awaitsPapers: false } }) as const;
