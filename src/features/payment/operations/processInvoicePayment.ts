import { PaymentTypeId } from '@/core/constants/enums';
import { addPosErrorLog } from '@/core/log/appLogger';
import { perStore } from '@/core/store/holder';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { roundMoney } from '@/core/utils/numbers';
import { createRunGuard } from '@/core/utils/runGuard';
import { cardOfInvoice } from '@/features/clients/rules/client';
import { selectCashStep } from '@/features/config/selectors';
import { setting } from '@/features/config/settings';
import { findBonusDiscount } from '@/features/discounts/rules/bonusDiscount';
import { canCloseInvoice, getInvoicePaidAmount, getInvoiceSum } from '@/features/invoice/rules/payments';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice, InvoicePayment } from '@/features/invoice/types';
import { paymentFacts } from '@/features/paymentTypes/facts';
import { wayOfPaying } from '@/features/paymentTypes/waysOfPaying';
import { openCashDrawer } from '@/features/printing/operations/cashDrawer';
import { buildPaymentShifts } from '@/features/shifts/rules/paymentChanges';
import { selectShifts } from '@/features/shifts/selectors';
import type { ShiftRecord } from '@/features/shifts/types';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { mayCloseAtOnce } from '../closing/ending';
import { refusalOfCard } from '../rules/clientCardLimits';
import { sellsVouchersOffline } from '../selectors';
import type { HotelPayment, PaymentAmounts } from '../types';
import { confirmPayment } from './confirmPayment';
import { generateInvoicePayment } from './generateInvoicePayment';
import { refuse, refuseCard } from './refuse';
import { settledBill } from './settledBill';

const { cash, fakeEmv } = PaymentTypeId;

/** Every reason not to take the money is looked for before anything is changed. */
function check(
  state: RootState,
  invoice: Invoice,
  paymentTypeId: number,
  { currentPayment, toPay }: PaymentAmounts,
  allowsInexactCash: boolean,
): void {
  const isCash = paymentTypeId === cash;
  if (sellsVouchersOffline(state, invoice.invoiceNo)) refuse('labels.payment.canNotSellVouchersWhileOffline');
  if (currentPayment === 0 && !(isCash && toPay === 0)) refuse('labels.payment.zeroSumPaymentNotAllowed');
  if (isCash && !allowsInexactCash && toPay !== 0) refuse('labels.payment.notExactSum');
  const { purse, isPriceCut } = paymentFacts(paymentTypeId);
  if (!purse) {
    // Another till may have taken the company off the bill since the transfer began.
    const refusal = wayOfPaying(state, paymentTypeId)?.whyNotNow?.(state, invoice);
    if (refusal) refuse(refusal);
    return;
  }
  const left = getInvoiceSum(invoice) - getInvoicePaidAmount(invoice.payments);
  const card = cardOfInvoice(state.clientCards.selectedClient, invoice);
  const refusal = refusalOfCard(card, paymentTypeId, currentPayment, left);
  if (refusal) refuseCard(refusal);
  // Without that discount no price can be cut, and the card would pay for nothing.
  const isUseless = isPriceCut && !findBonusDiscount(card ?? {}, state.discounts.discounts);
  if (isUseless) refuse('labels.clients.clientCantUsePayment');
}

const openDrawer =
  (paymentTypeId: number, currentPayment: number): ThunkAction =>
  (dispatch, getState) => {
    const isWantedForCash = currentPayment !== 0 && setting(getState(), 'cashBoxWithCashPay');
    if (paymentTypeId === cash && isWantedForCash) dispatch(openCashDrawer(true));
    if (paymentTypeId === fakeEmv && setting(getState(), 'cashBoxWithCardPay')) dispatch(openCashDrawer());
  };

function shiftsOf(state: RootState, payment: InvoicePayment, endsInvoice: boolean): ShiftRecord[] {
  const { paymentType, paymentSum } = payment;
  const sale = paymentFacts(paymentType).isPriceCut ? 0 : paymentSum;
  const [waiter, cashpoint] = [selectActiveWaiter(state), state.cashpoint.assigned];
  return buildPaymentShifts(selectShifts(state), sale, paymentType, endsInvoice, waiter, cashpoint);
}

interface Entered {
  seen: Invoice;
  paymentTypeId: number;
  amounts: PaymentAmounts;
  additionalInfo: string;
  allowsInexactCash: boolean;
  hotelPayment: HotelPayment | null;
}

const book =
  ({ seen, allowsInexactCash, ...entered }: Entered): ThunkAction<Promise<{ endInvoice: boolean }>> =>
  async (dispatch, getState) => {
    const { paymentTypeId, amounts } = entered;
    const { currentPayment, toPayBack } = amounts;
    const invoice = dispatch(settledBill(seen));
    const { invoiceNo } = invoice;
    check(getState(), invoice, paymentTypeId, amounts, allowsInexactCash);

    const invoiceRows = selectInvoiceRows(getState(), invoiceNo);
    const paymentAmount = roundMoney(currentPayment - toPayBack);
    const payment = await dispatch(generateInvoicePayment({ ...entered, invoice, invoiceRows, paymentAmount }));

    const state = getState();
    const endInvoice = canCloseInvoice(invoice, selectCashStep(state), payment);
    const endsInvoice = endInvoice && mayCloseAtOnce(state, invoiceNo);
    const countsInShifts = (endsInvoice && invoiceRows.length > 0) || currentPayment !== 0;
    const shifts = countsInShifts ? shiftsOf(state, payment, endsInvoice) : [];
    const onBooked = wayOfPaying(state, paymentTypeId)?.onBooked;
    if (onBooked) dispatch(onBooked(invoice, currentPayment));
    dispatch(confirmPayment(invoice, payment, shifts, endsInvoice, endInvoice)).catch((error) => {
      void addPosErrorLog(`Invoice ${invoiceNo} was paid, and then: ${error}`);
    });
    dispatch(openDrawer(paymentTypeId, currentPayment));
    return { endInvoice };
  };

const booking = perStore(createRunGuard);

/**
 * Takes a payment that needs nobody else's word, such as cash. It is on the bill when the promise gives whether it
 * settles the bill; a refusal changes nothing and says why. While one is being booked no other begins.
 */
export const processInvoicePayment =
  (
    seen: Invoice,
    paymentTypeId: number,
    amounts: PaymentAmounts,
    additionalInfo = '',
    allowsInexactCash = false,
    hotelPayment: HotelPayment | null = null,
  ): ThunkAction<Promise<{ endInvoice: boolean }>> =>
  async (dispatch) => {
    const entered = { seen, paymentTypeId, amounts, additionalInfo, allowsInexactCash, hotelPayment };
    const result = await booking().run(() => dispatch(book(entered)));
    if (!result) throw new Error(`Another payment is being booked, not this one of invoice ${seen.invoiceNo}`);
    return result;
  };
