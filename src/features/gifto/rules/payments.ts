/*
 * Recognises gift card payments on a bill and builds the records for booking one or giving it
 * back. The payment type id comes from the caller and may be null. The last function compares the
 * rows chosen for a credit with what the bill still holds, nested rows included.
 */
import type { RootState } from '@/core/store/state';
import { roundQuantity } from '@/core/utils/numbers';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import type { InvoicePayment } from '@/features/invoice/types';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import type { GiftoCreditPayment } from '../types';

/**
 * While the type id is null, nothing counts as a gift card payment.
 */
const isGiftoPayment = (
  { paymentType }: Pick<InvoicePayment, 'paymentType'>,
  giftoPaymentTypeId: number | null,
): boolean => giftoPaymentTypeId !== null && paymentType === giftoPaymentTypeId;

/** Those below 0 are refunds on credit invoices, and never go back. */
export const isPositiveGiftoPayment = (
  payment: Pick<InvoicePayment, 'paymentType' | 'paymentSum'>,
  giftoPaymentTypeId: number | null,
): boolean => isGiftoPayment(payment, giftoPaymentTypeId) && payment.paymentSum > 0;

/** What the till knows by itself of a payment that it books for a card. */
export const bookedHere = (state: RootState, invoiceNo: number) => ({
  invoiceNo,
  vxUserId: selectActiveWaiter(state)?.vxUserId ?? 0,
  posId: state.cashpoint.assigned?.cashpointId ?? 0,
  cashIn: 0,
  cashOut: 0,
  additionalInfo: '',
  invoiceRowsCount: selectInvoiceRows(state, invoiceNo).length,
  clientCardId: null,
  clientName: '',
  transferClientId: null,
  cardName: 'Gifto',
  paymentTypeDto: { paying: true, tip: false },
});

/**
 * The sum changes its sign, so 25 paid becomes -25. The transaction id is kept, because the
 * reducer tells returned payments apart by it.
 */
export const buildGiftoCreditPayment = ({
  paymentType,
  paymentSum,
  terminalTransactionId,
  card,
}: InvoicePayment): GiftoCreditPayment => ({
  paymentType,
  paymentSum: -paymentSum,
  terminalTransactionId,
  card,
  cardName: 'Gifto',
});

interface CreditableRow {
  rowId: number;
  quantity: number;
  canceledQuantity?: number | null;
  subRows: readonly CreditableRow[];
}

/** All that is left of a closed bill is given back. */
export function isFullCredit(
  rows: readonly CreditableRow[],
  chosen: readonly { rowId: number; quantity: number }[],
): boolean {
  const quantities = new Map(chosen.map(({ rowId, quantity }) => [rowId, quantity]));
  // Of 3 ordered with 1 cancelled, exactly 2 must be chosen. Sub-rows need entries of their own,
  // and a row without an entry never matches, even when nothing of it is left.
  const isWhole = ({ rowId, quantity, canceledQuantity, subRows }: CreditableRow): boolean =>
    quantities.get(rowId) === roundQuantity(quantity - (canceledQuantity ?? 0)) && subRows.every(isWhole);
  // every() is true for an empty list, so without the length test a bill with no rows would pass
  // as fully credited.
  return rows.length > 0 && rows.every(isWhole);
}
