import { downloadProtectedFile } from '@/core/api/downloadProtectedFile';
import { messageOf } from '@/core/api/errors';
import { sendWrite } from '@/core/api/fetchData';
import { addPosErrorLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import type { Invoice } from '@/features/invoice/types';
import { getPrintingLanguage } from '@/features/printing/printingLanguage';
import { translateIn } from '@/translations/translate';
import { changeInvoice } from './changeInvoice';

/** The receipt goes to that address once the back office has the closed bill. */
export const prepareSendingInvoiceToEmail = (invoiceNo: number, clientEmail: string): ThunkAction =>
  changeInvoice({ sendToEmail: true, clientEmail }, invoiceNo);

export const sendInvToEmail = (invoiceId: number, email: string): Promise<unknown> =>
  sendWrite('post', 'Invoices/MailInvoice', { invoiceId, email });

const queueEmail = (invoiceId: number, email: string) => {
  const toasterMessageFail = 'labels.posActions.invoiceSendFailed';
  const effect = { url: 'Invoices/MailInvoice', method: 'post', body: { invoiceId, email }, toasterMessageFail };
  return { type: 'Invoice/SEND_INVOICE_TO_EMAIL_REQUEST', meta: { offline: { effect } } } as const;
};

/** Puts the back office's PDF of a bill into the downloads folder. */
export async function shareInvoicePdf(invoiceNo: number): Promise<void> {
  const name = translateIn(getPrintingLanguage())('labels.webOrders.invoice');
  try {
    await downloadProtectedFile(`Invoices/${invoiceNo}/Export`, `${name}_${invoiceNo}.pdf`);
  } catch (error) {
    void addPosErrorLog(`Failed to get invoice PDF for invoice ${invoiceNo}, err: ${messageOf(error)}`);
  }
}

/** What the guest asked for while paying: the back office can do it now that it has the closed bill. */
export const deliverReceipt =
  ({ invoiceNo, sendToEmail, clientEmail, invoiceToPdf }: Invoice): ThunkAction =>
  (dispatch) => {
    if (sendToEmail) dispatch(queueEmail(invoiceNo, clientEmail));
    if (invoiceToPdf) void shareInvoicePdf(invoiceNo);
  };
