import { PaymentTypeId } from '@/core/constants/enums';
import type { RootState } from '@/core/store/state';
import { getToPaySum } from '@/features/invoice/rules/payments';
import type { Invoice } from '@/features/invoice/types';
import { paymentFacts } from '@/features/paymentTypes/facts';
import { getAvailablePaymentTypes } from '@/features/paymentTypes/rules/availability';
import type { PaymentType } from '@/features/paymentTypes/types';
import type { PaymentView } from '@/features/paymentTypes/waysOfPaying';
import { openCharge, wayOfPaying, waysOfPaying } from '@/features/paymentTypes/waysOfPaying';
import { selectRights } from '@/features/waiter/selectors';
import { selectPayment } from './selectors';

/** Who takes a payment of this type: a view of its own, or the one that asks for a sum. Nothing when nobody can. */
export function viewOfPayment(state: RootState, paymentTypeId: number): 'sum' | PaymentView | undefined {
  const way = wayOfPaying(state, paymentTypeId);
  if (!way) return paymentFacts(paymentTypeId).needsOnlySum ? 'sum' : undefined;
  return typeof way.view === 'function' ? way.view(state) : way.view;
}

/** What is scanned now belongs to the payment that is being entered. */
export function readsScans(state: RootState): boolean {
  const { paymentType } = selectPayment(state);
  return paymentType !== null && !!wayOfPaying(state, paymentType)?.readsScans;
}

function isTakenHere(state: RootState, paymentTypeId: number): boolean {
  const way = wayOfPaying(state, paymentTypeId);
  if (!way) return !!paymentFacts(paymentTypeId).needsOnlySum;
  // A card terminal that is still to be connected is shown, and rests.
  return !!way.view && (way.isAtHand?.(state) ?? true);
}

/** The ways to pay this bill, in the order in which they are shown. */
export function offeredPaymentTypes(state: RootState, invoiceNo: number): PaymentType[] {
  const { paymentTypes, availablePaymentTypes } = selectPayment(state);
  const offered = getAvailablePaymentTypes(paymentTypes, availablePaymentTypes).filter(({ paymentTypeId }) =>
    isTakenHere(state, paymentTypeId),
  );
  const isMissing = ({ paymentTypeId }: PaymentType) => !offered.some((type) => type.paymentTypeId === paymentTypeId);
  const ownEntries = waysOfPaying().flatMap(({ ownEntry }) => ownEntry?.(state, invoiceNo) ?? []);
  const place = ({ paymentTypeId }: PaymentType) => (wayOfPaying(state, paymentTypeId)?.isFirst ? 0 : paymentTypeId);
  return [...offered, ...ownEntries.filter(isMissing)].sort((a, b) => place(a) - place(b));
}

/** Whether a way to pay can't be chosen now. */
export function isPaymentTypeDisabled(state: RootState, invoice: Invoice, paymentTypeId: number): boolean {
  const { roomChargePending, paymentType } = selectPayment(state);
  if (roomChargePending) return true;
  const isChosen = paymentTypeId === paymentType;
  const open = openCharge(state, invoice.invoiceNo);
  if (open !== null) return isChosen || paymentTypeId !== open;
  const { right } = paymentFacts(paymentTypeId);
  // Only a right that was taken away keeps somebody from taking money.
  if (right && selectRights(state)[right] === false) return true;
  // A bill that is paid already ends with a cash payment of nothing.
  if (paymentTypeId === PaymentTypeId.cash) return false;
  if (isChosen || getToPaySum(invoice) === 0) return true;
  return wayOfPaying(state, paymentTypeId)?.rests?.(state, invoice) ?? false;
}
