import { PaymentTypeId } from '@/core/constants/enums';
import type { ThunkAction } from '@/core/store/thunk';
import { roundMoney } from '@/core/utils/numbers';
import { actionTime } from '@/core/utils/timeStamps';
import type { BookRefund } from '@/features/billing/reversal/operations/creditInvoice';
import { takePaymentId } from '@/features/counters/operations/rowIds';
import { getInvoiceByInvoiceNo } from '@/features/invoice/operations/readInvoice';
import type { Payable } from '@/features/invoice/rules/payments';
import { getInvoicePaidAmount, getSettledSum, getToPaySum, isTip } from '@/features/invoice/rules/payments';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice, InvoicePayment } from '@/features/invoice/types';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { findRefundsWithGoods } from './paymentsOfBill';
import { processEmvPaymentReversal, rememberQueuedReversals, reversedOnClosedBills } from './reversalPayments';

const isRefund = ({ paymentType, paymentSum }: InvoicePayment): boolean =>
  paymentSum < 0 && (paymentType === PaymentTypeId.emv || paymentType === PaymentTypeId.emvTip);

const isSame = (a: InvoicePayment) => (b: InvoicePayment) => a.paymentType === b.paymentType && a.stan === b.stan;

/** No more than the goods are worth: the rest waits for the next credit invoice. Tips have no goods. */
const book =
  (refund: InvoicePayment): BookRefund =>
  (creditInvoiceNo) =>
  async (dispatch, getState) => {
    const credit = selectInvoice(getState(), creditInvoiceNo);
    if (!credit) throw new Error(`There is no invoice ${creditInvoiceNo}`);
    const paymentSum = isTip(refund) ? refund.paymentSum : Math.max(refund.paymentSum, getToPaySum(credit));
    if (paymentSum >= 0) return;
    const vxUserId = selectActiveWaiter(getState())?.vxUserId ?? 0;
    const payment = { ...refund, invoiceNo: creditInvoiceNo, vxUserId, paymentTime: actionTime(), paymentSum };
    dispatch(processEmvPaymentReversal(creditInvoiceNo, payment, dispatch(takePaymentId())));
  };

/**
 * What went back to cards since the bill was closed. Before that somebody paid it in another way, so that only what the
 * bill lacks by now has gone.
 */
function refundsSinceClosing(bill: Payable & Pick<Invoice, 'roundedSum'>): InvoicePayment[] {
  let lacking = roundMoney(getSettledSum(bill) - getInvoicePaidAmount(bill.payments));
  const refunds = bill.payments.filter(isRefund);
  const isMain = (refund: InvoicePayment) => !isTip(refund);
  const gone = refunds
    .filter(isMain)
    .toReversed()
    .flatMap((refund) => {
      const paymentSum = Math.max(refund.paymentSum, -lacking);
      lacking = roundMoney(lacking + paymentSum);
      return paymentSum < 0 ? [{ ...refund, paymentSum }] : [];
    });
  return [...gone, ...refunds.filter((refund) => isTip(refund) && gone.some(({ stan }) => stan === refund.stan))];
}

/**
 * Card money of a closed bill that its guest got back before the goods were credited, and that no credit invoice has yet.
 * Without it the next one would pay it out again.
 */
export const findRefundsForCredit =
  (invoiceNo: number): ThunkAction<Promise<BookRefund[]>> =>
  async (dispatch, getState) => {
    rememberQueuedReversals(getState());
    const bill = await getInvoiceByInvoiceNo(invoiceNo);
    if (!bill) return [];
    const withGoods = await dispatch(findRefundsWithGoods(invoiceNo));
    const there = bill.payments ?? [];
    const isKnown = (refund: InvoicePayment) => there.filter(isRefund).some(isSame(refund));
    const here = reversedOnClosedBills(getState()).filter((each) => each.invoiceNo === invoiceNo && !isKnown(each));
    const unsent = here.filter((refund, index) => here.findIndex(isSame(refund)) === index);
    const { invoiceSum = 0, roundedSum } = bill;
    return refundsSinceClosing({ invoiceSum, roundedSum, payments: [...there, ...unsent] }).flatMap((refund) => {
      const credited = withGoods.filter(isSame(refund)).reduce((sum, { paymentSum }) => sum + paymentSum, 0);
      const paymentSum = roundMoney(refund.paymentSum - credited);
      return paymentSum < 0 ? [book({ ...refund, paymentSum })] : [];
    });
  };
