import { numberToFixed } from '@/core/utils/numbers';
import type { Product } from '@/features/catalog/types';
import { getToPaySum } from '@/features/invoice/rules/payments';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import type { PlainTranslationKey } from '@/translations/key';
import type { IssuedVoucher } from '../types';
import { hasExpired, isNotValidYet } from './validity';

/** The cashier says how much of it to use. */
export const isAmountAsked = ({ partialUse, hasSides }: IssuedVoucher): boolean => !!partialUse && !hasSides;

/** What a gift card is proposed to pay: what the bill still costs, or all of it where it can't be used in parts. */
export function proposedAmount(voucher: IssuedVoucher, invoice: Pick<Invoice, 'invoiceSum' | 'payments'>): string {
  const left = voucher.remainingValue ?? 0;
  return voucher.partialUse ? numberToFixed(Math.max(Math.min(getToPaySum(invoice), left), 0)) : `${left}`;
}

interface Redemption {
  voucher: IssuedVoucher;
  /** What it stands for on the bill. */
  product: Product | undefined;
  /** Numbers of this shop's gift cards begin with it. */
  prefix: string;
  rows: readonly InvoiceRow[];
  amount: number;
}

function refusalOfMoney({ voucher, rows, amount }: Redemption): PlainTranslationKey | null {
  const { remainingValue, voucherNo } = voucher;
  if (remainingValue != null && remainingValue <= 0) return 'labels.voucher.noBalanceLeft';
  if (rows.some((row) => row.voucherNo === voucherNo)) return 'labels.voucher.alreadyUsedOnInvoice';
  return amount > (remainingValue ?? 0) ? 'labels.giftCards.giftCardBalanceExceeded' : null;
}

/** The back office counts the uses of a ticket by bills that have ended: those of this one come on top. */
function refusalOfUses({ voucher: { voucherNo, useTimes }, rows }: Redemption): PlainTranslationKey | null {
  const usedHere = rows.filter((row) => row.voucherNo === voucherNo).length;
  return (useTimes ?? 0) <= usedHere ? 'labels.voucher.outOfUsages' : null;
}

/** Why a gift card can't be used on the bill. */
export function refusalOfVoucher(redemption: Redemption): PlainTranslationKey | null {
  const { voucher, product, prefix } = redemption;
  if (!voucher.voucherNo.startsWith(prefix)) return 'labels.giftCards.giftCardNotAllowedInThisPOS';
  if (isNotValidYet(voucher)) return 'labels.voucher.notValidYet';
  if (hasExpired(voucher)) return 'labels.voucher.expiredVoucher';
  if (!product) return 'labels.voucher.voucherProductDataMissing';
  const isTicket = !!voucher.hasSides && voucher.useTimes != null;
  return isTicket ? refusalOfUses(redemption) : refusalOfMoney(redemption);
}
