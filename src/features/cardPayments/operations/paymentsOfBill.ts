import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { getCreditTransactions } from '@/features/billing/reversal/operations/closedInvoices';
import { getInvoiceByInvoiceNo, isInvoiceNotFound } from '@/features/invoice/operations/readInvoice';
import { selectInvoice } from '@/features/invoice/selectors';
import type { InvoicePayment } from '@/features/invoice/types';
import { translate } from '@/translations/translate';
import { rememberQueuedReversals } from './reversalPayments';

/** A bill with all that was paid on it, and what of that went back. */
export interface PaidBill {
  invoiceNo: number;
  payments: readonly InvoicePayment[];
  closed: string | null;
}

/** Credit invoices of the bill that the back office may not have yet. */
const creditedHere = ({ invoices }: RootState, invoiceNo: number): number[] =>
  [...invoices.headers.values()].flatMap((each) => (each.invToBeCancel === invoiceNo ? each.invoiceNo : []));

/** Money that went back with the goods stands on the credit invoices: from here it is found as that of the bill itself. */
export const findRefundsWithGoods =
  (invoiceNo: number): ThunkAction<Promise<InvoicePayment[]>> =>
  async (_dispatch, getState) => {
    const credited = (await getCreditTransactions(invoiceNo)).map((row) => row.invoiceNo);
    const numbers = new Set([...credited, ...creditedHere(getState(), invoiceNo)]);
    const payments = await Promise.all(
      [...numbers].map(async (each) => {
        const held = selectInvoice(getState(), each) ?? (await getInvoiceByInvoiceNo(each));
        return held?.payments ?? [];
      }),
    );
    return payments.flat().map((payment) => ({ ...payment, invoiceNo }));
  };

/** Rejects with the reason, as the cashier should read it, when the bill can't be read whole. */
export const findPaymentsOfBill =
  (invoiceNo: number): ThunkAction<Promise<PaidBill>> =>
  async (dispatch, getState) => {
    const notFound = () => new Error(translate('labels.webOrders.invoiceNotFound'));
    const held = selectInvoice(getState(), invoiceNo);
    if (held && !held.closed) return held;
    rememberQueuedReversals(getState());
    const found = await getInvoiceByInvoiceNo(invoiceNo).catch((error) => {
      throw isInvoiceNotFound(error) ? notFound() : error;
    });
    if (!found) throw notFound();
    const payments = found.payments ?? [];
    // The back office hasn't heard of its end yet, nor maybe of money that went back before that.
    if (!found.closed) return held ?? { invoiceNo, payments, closed: null };
    const withGoods = await dispatch(findRefundsWithGoods(invoiceNo));
    // What went back before its goods were credited stands on both bills.
    const isThere = (refund: InvoicePayment) =>
      payments.some(
        (each) => each.paymentSum < 0 && each.paymentType === refund.paymentType && each.stan === refund.stan,
      );
    const { closed } = found;
    return { invoiceNo, closed, payments: [...payments, ...withGoods.filter((refund) => !isThere(refund))] };
  };
