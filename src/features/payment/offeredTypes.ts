import { PaymentTypeId } from '@/core/constants/enums';
import type { RootState } from '@/core/store/state';
import { getToPaySum } from '@/features/invoice/rules/payments';
import type { Invoice } from '@/features/invoice/types';
import { paymentFacts } from '@/features/paymentTypes/facts';
import { getAvailablePaymentTypes } from '@/features/paymentTypes/rules/availability';
import { builtInType } from '@/features/paymentTypes/rules/builtInType';
import { selectPaymentType } from '@/features/paymentTypes/selectors';
import type { PaymentType } from '@/features/paymentTypes/types';
import type { PaymentView } from '@/features/paymentTypes/waysOfPaying';
import { openCharge, wayOfPaying, waysOfPaying } from '@/features/paymentTypes/waysOfPaying';
import { selectRights } from '@/features/waiter/selectors';
import { i18n } from '@/translations/translate';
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

/** Shown though the back office doesn't list them, or not at this cashpoint: an open charge must be settled anyhow. */
function ownEntries(state: RootState, invoiceNo: number): PaymentType[] {
  const entries = waysOfPaying().flatMap(({ ownEntry }) => ownEntry?.(state, invoiceNo) ?? []);
  const open = openCharge(state, invoiceNo);
  if (open === null) return entries;
  const name = i18n.t('labels.payment.paymentNameFallback');
  return [...entries, selectPaymentType(state, open) ?? builtInType(open, name)];
}

/** The ways to pay this bill, in the order in which they are shown. */
export function offeredPaymentTypes(state: RootState, invoiceNo: number): PaymentType[] {
  const { paymentTypes, availablePaymentTypes } = selectPayment(state);
  const listed = getAvailablePaymentTypes(paymentTypes, availablePaymentTypes).filter(({ paymentTypeId }) =>
    isTakenHere(state, paymentTypeId),
  );
  const offered = new Map<number, PaymentType>();
  for (const type of [...listed, ...ownEntries(state, invoiceNo)]) {
    if (!offered.has(type.paymentTypeId)) offered.set(type.paymentTypeId, type);
  }
  const place = ({ paymentTypeId }: PaymentType) => (wayOfPaying(state, paymentTypeId)?.isFirst ? 0 : paymentTypeId);
  return [...offered.values()].sort((a, b) => place(a) - place(b));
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
  const way = wayOfPaying(state, paymentTypeId);
  // Without a view it takes no money, and what its question has done may be undone on a bill that is paid.
  const takesMoney = !way || !!way.view;
  if (isChosen || (takesMoney && getToPaySum(invoice) === 0)) return true;
  return way?.rests?.(state, invoice) ?? false;
}
