import { PaymentTypeId } from '@/core/constants/enums';
import type { ThunkAction } from '@/core/store/thunk';
import { roundMoney } from '@/core/utils/numbers';
import type { BookRefund } from '@/features/billing/reversal/operations/creditInvoice';
import type { InvoicePayment, ServerInvoice } from '@/features/invoice/types';
import { takerOf } from '../cardDevice';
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

/**
 * The card payment of a closed bill that can go back with goods of that worth: only where one card has paid for no more
 * than that. Where there is none, it rejects while nobody knows whether an earlier try has given money back.
 */
export const cardMoneyForCredit =
  (bill: ServerInvoice, worth: number): ThunkAction<Promise<CardMoney | null>> =>
  async (dispatch, getState) => {
    const { invoiceNo } = bill;
    const cards = byCard(bill);
    const [payment, ...others] = cards;
    const device = payment && takerOf(getState(), payment);
    const isUnsettled = (await Promise.all(cards.map(unsettledReversal))).some((record) => record !== null);
    if (!payment || !device || others.length > 0 || roundMoney(payment.paymentSum) > worth) {
      // Paid out before somebody knows, it could come twice.
      if (isUnsettled) await dispatch(settleReversal(invoiceNo));
      return null;
    }
    const { payments } = await dispatch(findPaymentsOfBill(invoiceNo));
    return isReversed(getState(), payment, payments) ? null : { payment, payments, device, isUnsettled };
  };

/** Card money of a closed bill that its guest has already, for the credit invoice that comes next. */
export const earlierCardRefunds =
  (bill: ServerInvoice): ThunkAction<Promise<BookRefund[]>> =>
  async (dispatch) =>
    byCard(bill).length > 0 ? dispatch(findRefundsForCredit(bill.invoiceNo)) : [];
