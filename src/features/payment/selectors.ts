import { PaymentTypeId } from '@/core/constants/enums';
import { ModuleId } from '@/core/constants/moduleIds';
import type { RootState } from '@/core/store/state';
import { selectCashpointId } from '@/features/cashpoint/selectors';
import { isModuleActive, selectCashStep } from '@/features/config/selectors';
import { setting } from '@/features/config/settings';
import { getToPaySum } from '@/features/invoice/rules/payments';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice, InvoicePayment } from '@/features/invoice/types';
import { paymentFacts } from '@/features/paymentTypes/facts';
import { mayChangeSum } from '@/features/paymentTypes/rules/availability';
import { invoiceHasVoucherSale } from './rules/vouchers';
import type { PaymentRootState } from './types';

export const selectPayment = (state: RootState): PaymentRootState => state.payment.root;

/** Some tills only take orders, and the guests pay at another one. */
export const selectTakesPayments = (state: RootState): boolean => !setting(state, 'waiterMode');

/** Nobody is sent away from the till while money is on its way. */
export const selectIsPaymentUnderWay = (state: RootState): boolean => {
  const { active, roomChargePending } = selectPayment(state);
  return active || roomChargePending;
};

export const selectIsCardUnderWay = (state: RootState): boolean => {
  const { active, paymentType } = selectPayment(state);
  return active && paymentType !== null && !!paymentFacts(paymentType).runsOnTerminal;
};

/** A terminal is at work on the guest's card, or a room is being charged: nobody knows yet how that ends. */
export const selectIsCharging = (state: RootState): boolean =>
  selectPayment(state).roomChargePending || (selectIsCardUnderWay(state) && state.payment.terminal.status !== '');

/** The POS that took a payment, unless it was this one: maybe only there can it go back. */
export const selectOtherTaker = (state: RootState, { posId }: InvoicePayment): number | null =>
  posId && posId !== selectCashpointId(state) ? posId : null;

/** The step by which a payment of this type is rounded: only cash is. */
export const selectStepOf = (state: RootState, paymentTypeId: number): number | undefined =>
  paymentTypeId === PaymentTypeId.cash ? selectCashStep(state) : undefined;

/** Whether the cashier may enter another sum. Nobody enters what goes back on a bill that was paid too much. */
export function selectMayChangeSum(state: RootState, invoice: Invoice, paymentTypeId: number): boolean {
  return getToPaySum(invoice) >= 0 && mayChangeSum(paymentTypeId, selectPayment(state).availablePaymentTypes);
}

/** The merchant's copy of a card payment is printed unless the setting says no: 1 means don't. */
export const shouldPrintMerchantReceipt = (state: RootState): boolean => !setting(state, 'EMV_PrintMerchantReceipt');

/** Gift cards are on the bill that get their numbers once it is paid. */
export const needsVouchers = (state: RootState, invoiceNo: number): boolean =>
  isModuleActive(state, ModuleId.giftCardsPlus) &&
  invoiceHasVoucherSale(selectInvoiceRows(state, invoiceNo), state.products.products);

/** The back office must know of gift cards before they are handed out. */
export const sellsVouchersOffline = (state: RootState, invoiceNo: number): boolean =>
  !state.offline.online && needsVouchers(state, invoiceNo);
