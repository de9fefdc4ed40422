import { EMAIL_REGEX } from '@/core/constants/formats';
import { addPosLog } from '@/core/log/appLogger';
import { showToaster } from '@/core/toaster/toaster';
import type { Invoice } from '@/features/invoice/types';
import type { CloseAnswers } from './types';

type Delivery = Pick<Partial<Invoice>, 'sendToEmail' | 'clientEmail' | 'invoiceToPdf'>;

export const isMailAddress = (text: string): boolean => EMAIL_REGEX.test(text.trim());

interface Asked extends Pick<CloseAnswers, 'sendsMail' | 'mail' | 'makesPdf'> {
  invoiceNo: number;
  isOnline: boolean;
  /** Nobody is there to answer any more: what can't be done is left out. */
  forced: boolean;
}

/** How else the guest gets the bill; nothing when the cashier has to choose again. */
export function deliveryOf({ invoiceNo, sendsMail, mail, makesPdf, isOnline, forced }: Asked): Delivery | null {
  const delivery: Delivery = {};
  if (makesPdf && !isOnline) {
    showToaster('labels.payment.canNotExportWhileOffline', { type: 'warning' });
    if (!forced) return null;
  } else if (makesPdf && !forced) {
    delivery.invoiceToPdf = true;
  }
  if (sendsMail && isMailAddress(mail)) {
    delivery.sendToEmail = true;
    delivery.clientEmail = mail.trim();
  } else if (sendsMail) {
    void addPosLog(`InvoiceCloseModal.handleConfirm: invoice ${invoiceNo} invalid email`);
  }
  return delivery;
}
