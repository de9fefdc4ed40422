import { PaymentTypeId } from '@/core/constants/enums';
import type { ThunkAction } from '@/core/store/thunk';
import type { BookRefund } from '@/features/billing/reversal/operations/creditInvoice';
import type { InvoicePayment, ServerInvoice } from '@/features/invoice/types';
import { takerOf } from '../cardDevice';
import type { PendingRecord } from '../types';
import { findPaymentsOfBill } from './paymentsOfBill';
import { findRefundsForCredit } from './refundsForCredit';
import { isReversed } from './reversalPayments';
import type { CardReversal } from './reverseCard';
import { settleReversal, unsettledReversal } from './reverseCard';

/** Money of a card that can go back with the goods. */
export interface CardMoney extends CardReversal {
  /** An earlier try has given it back, or may have: giving it back in cash would be once too often. */
  isUnsettled: boolean;
}

const byCard = ({ payments }: ServerInvoice): InvoicePayment[] =>
  (payments ?? []).filter(({ paymentType, paymentSum }) => paymentType === PaymentTypeId.emv && paymentSum > 0);

/** What an earlier try has left, of whichever card: there is one such record at most. */
async function findUnsettled(cards: readonly InvoicePayment[]): Promise<PendingRecord | undefined> {
  const records = await Promise.all(cards.map(unsettledReversal));
  return records.find((record) => record !== null) ?? undefined;
}

/**
 * The card payment of a closed bill that can go back with goods of that worth: only where one card has paid for no more
 * than that. Rejects while nobody knows whether an earlier try has given money back.
 */
export const cardMoneyForCredit =
  (bill: ServerInvoice, worth: number): ThunkAction<Promise<CardMoney | null>> =>
  async (dispatch, getState) => {
    const { invoiceNo } = bill;
    const cards = byCard(bill);
    const [payment, ...others] = cards;
    const device = payment && takerOf(getState(), payment);
    const unsettled = await findUnsettled(cards);
    if (!payment || !device || others.length > 0 || payment.paymentSum > worth) {
      // Paid out before somebody knows, it could come twice.
      if (unsettled) await dispatch(settleReversal(invoiceNo));
      return null;
    }
    const { payments } = await dispatch(findPaymentsOfBill(invoiceNo));
    return isReversed(getState(), payment, payments) ? null : { payment, payments, device, isUnsettled: !!unsettled };
  };

/** Card money of a closed bill that its guest has already, for the credit invoice that comes next. */
export const refundsBefore =
  (bill: ServerInvoice): ThunkAction<Promise<BookRefund[]>> =>
  async (dispatch) =>
    byCard(bill).length > 0 ? dispatch(findRefundsForCredit(bill.invoiceNo)) : [];
