/*
 * Seeds vouchers, tickets, cards that are already issued and gifto cards. An issued card takes its
 * product, voucher and price from the catalogue by product name, and the lists are then keyed by
 * the field that identifies their rows.
 */
import type { IssuedCard } from '../routes/giftCards';
import type { GiftoCard } from '../routes/gifto';
import { productNamed } from './catalog';
import type { Seed } from './seed';
import { keyed } from './seed';

const RECEIPT_PRINTER = 1;

const vouchers = [
  { voucherId: 1, codeCreation: 1, codePrefix: 'TT', printerType: RECEIPT_PRINTER },
  { voucherId: 2, codeCreation: 1, codePrefix: 'TOUR', printerType: RECEIPT_PRINTER },
];

/**
 * Written directly as [key, row] pairs, the form that the other lists get from `keyed`.
 */
const tickets: Seed['tickets'] = [[2, { uses: 1 }]];

/** Sold before the demo began. */
const issued = (voucherNo: string, productName: string, about: Partial<IssuedCard> = {}): IssuedCard => {
  const { productId, voucherId, price } = productNamed(productName);
  // `about` comes last, so a card can differ from its product: TOUR4 has four uses, yet its value
  // stays the product's price.
  return { voucherNo, voucherId: voucherId ?? 0, productId, invoice: 0, key: voucherNo, value: price, ...about };
};

const issuedCards = [
  issued('TT1001', 'Gift card 50'),
  issued('TT1002', 'Gift card 25', { isWhole: true }),
  issued('TT1003', 'Gift card 25', { validityEnd: '2020-12-31T23:59:59+02:00' }),
  issued('TOUR1', 'Brewery tour ticket'),
  issued('TOUR4', 'Brewery tour ticket', { uses: 4 }),
];

/**
 * isExpired is set by hand and isn't derived from validTo, so the two have to be kept in step.
 */
const giftoCards: GiftoCard[] = [
  { pan: '9233000000000001', cvv: '111', balance: 100, validTo: '12/2030' },
  { pan: '9233000000000002', cvv: '222', balance: 8, validTo: '12/2030' },
  { pan: '9233000000000003', cvv: '333', balance: 40, validTo: '01/2020', isExpired: true },
];

export const giftCardSeed: Seed = {
  vouchers: keyed(vouchers, ({ voucherId }) => voucherId),
  tickets,
  issuedCards: keyed(issuedCards, ({ voucherNo }) => voucherNo),
  giftoCards: keyed(giftoCards, ({ pan }) => pan),
};
