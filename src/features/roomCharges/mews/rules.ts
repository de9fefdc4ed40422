/*
 * Holds the rules between the till and Mews: what a guest's classifications allow, how the guest
 * is named, and how a bill row becomes an order item. They are plain functions that keep no state.
 */
import { precisionRound, roundMoney } from '@/core/utils/numbers';
import type { Product } from '@/features/catalog/types';
import type { InvoiceRow } from '@/features/invoice/types';
import { translate } from '@/translations/translate';
import type { Classification, MewsGuest, MewsOrderItem } from './types';
import { CustomerClassification } from './types';

/**
 * Without a customer record or classifications the answer is false, so such a guest is chargeable
 * and no paymaster.
 */
const isClassified = ({ customer }: MewsGuest, classification: Classification): boolean =>
  !!customer?.classifications?.includes(classification);

/** Some guests pay all they order at once. */
export const isMewsCustomerChargeable = (guest: MewsGuest): boolean =>
  !isClassified(guest, CustomerClassification.cashlist);

export const isPaymaster = (guest: MewsGuest): boolean => isClassified(guest, CustomerClassification.paymasterAccount);

/**
 * Trimmed because a missing part leaves its space behind: only a last name would give " Smith".
 */
export const getMewsCustomerName = ({ firstName, lastName }: MewsGuest): string =>
  `${firstName ?? ''} ${lastName ?? ''}`.trim();

/**
 * Stands in only for a missing rate; a row with a rate of 0 keeps it.
 */
const USUAL_VAT = 20;

/** The hotel counts in whole pieces: what was weighed goes as one or some that come to the same. */
export function orderItem(
  { productId, quantity, discountPrice, plannedPrice, vat }: InvoiceRow,
  product: Product | undefined,
): MewsOrderItem {
  // A discount price of 0 counts as a price and isn't passed over for the planned one.
  const price = discountPrice ?? plannedPrice ?? 0;
  // Used for broken quantities only. 2.4 at 5.00 is 12.00 in all and goes as 2 pieces at 6.00; 0.3
  // at 10.00 would round to 0 pieces, so it goes as 1 at 3.00.
  const pieces = precisionRound(quantity, 0) || 1;
  return {
    name: product?.productName ?? translate('labels.unknownProductNameLabel'),
    itemPrice: Number.isInteger(quantity) ? price : roundMoney((quantity * price) / pieces),
    quantity: Number.isInteger(quantity) ? quantity : pieces,
    vat: vat ?? USUAL_VAT,
    itemId: productId,
  };
}
