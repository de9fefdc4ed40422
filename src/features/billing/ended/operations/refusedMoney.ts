import { addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { moneyText } from '@/core/utils/money';
import { roundMoney } from '@/core/utils/numbers';
import { unsentPayments } from '@/features/invoice/rules/payments';
import type { Invoice, InvoicePayment, ServerInvoice } from '@/features/invoice/types';

/** Money that lies in the cash drawer, or is missing in it, and that the ended bill will never show. */
export const tellOfMissingMoney =
  (invoiceNo: number, sum: number): ThunkAction =>
  () => {
    void addPosLog(`The back office takes no payment of ${sum} for invoice ${invoiceNo}, which has ended`);
    const i18nOptions = { invoiceNo, sum: moneyText(sum) };
    showToaster('labels.invoice.invoicePaymentRefused', { type: 'error', untilRead: true, i18nOptions });
  };

export const sumOf = (payments: readonly InvoicePayment[]): number =>
  roundMoney(payments.reduce((sum, { paymentSum }) => sum + paymentSum, 0));

/** The back office has refused the head of a bill that has ended there: it may have all the money, from before. */
export const tellOfRefusedPayments =
  (header: Invoice, { payments = [] }: ServerInvoice): ThunkAction =>
  (dispatch) => {
    const there = new Set(payments.map(({ rowId }) => rowId));
    const missing = unsentPayments(header).filter(({ rowId }) => !there.has(rowId));
    if (missing.length > 0) dispatch(tellOfMissingMoney(header.invoiceNo, sumOf(missing)));
  };
