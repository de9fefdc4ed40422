/*
 * Pins down the order in which a voucher is refused, the amount proposed for payment, and what an
 * entrance accepts. The tables build each voucher from one default, a gift card worth 50, and
 * override only the fields a case is about. Expected refusals are written without their common
 * label prefix, which each test puts back.
 */
import { expect, test } from 'vitest';
import type { Product } from '@/features/catalog/types';
import type { InvoiceRow } from '@/features/invoice/types';
import type { IssuedVoucher } from '../types';
import { proposedAmount, refusalOfVoucher } from './redemption';
import { refusalOfTicket } from './tickets';

/**
 * Both dates lie far from the present, so the outcomes don't hang on the day the tests run.
 */
const PAST = '2020-01-01T00:00:00';
const FUTURE = '2090-01-01T00:00:00';

const voucher = (fields: Partial<IssuedVoucher> = {}): IssuedVoucher => ({
  voucherNo: 'TT1',
  productId: 7,
  remainingValue: 50,
  partialUse: true,
  ...fields,
});

/**
 * The null replaces the default value of 50, so such a ticket has uses but no money on it.
 */
const uses = (useTimes: number | null) => ({ hasSides: true, useTimes, remainingValue: null });

// Cases with two faults fix the order of the checks: the card of another shop is also over, and
// the shop is what gets named.
test.each<[what: string, fields: Partial<IssuedVoucher>, amount: number, refusal: string | null]>([
  ['of another shop, and over', { voucherNo: 'XX1', validityEnd: PAST }, 10, 'giftCards.giftCardNotAllowedInThisPOS'],
  ['that begins later', { validityStart: FUTURE }, 10, 'voucher.notValidYet'],
  ['that is over', { validityEnd: PAST }, 10, 'voucher.expiredVoucher'],
  ['whose product is unknown', { productId: 8 }, 10, 'voucher.voucherProductDataMissing'],
  ['with nothing on it', { remainingValue: 0 }, 0, 'voucher.noBalanceLeft'],
  ['that stands on the bill', { voucherNo: 'TT9' }, 10, 'voucher.alreadyUsedOnInvoice'],
  ['with too little on it', {}, 60, 'giftCards.giftCardBalanceExceeded'],
  ['with enough on it', {}, 50, null],
  ['that is a ticket without uses', uses(0), 0, 'voucher.outOfUsages'],
  ['that is a ticket, used on this bill before', { ...uses(2), voucherNo: 'TT9' }, 0, null],
  ['that is a ticket, used up on this bill', { ...uses(1), voucherNo: 'TT9' }, 0, 'voucher.outOfUsages'],
])('a gift card %s', (_, fields, amount, refusal) => {
  const given = voucher(fields);
  const product = given.productId === 7 ? ({ productId: 7 } as Product) : undefined;
  // One row with TT9 is on the bill. It refuses a gift card of that number, but only takes one use
  // off a ticket: 2 uses leave one, 1 use leaves none.
  const rows = [{ voucherNo: 'TT9' } as InvoiceRow];
  const expected = refusal && `labels.${refusal}`;
  expect(refusalOfVoucher({ voucher: given, product, prefix: 'TT', rows, amount })).toBe(expected);
});

test('a card is proposed to pay what is left of the bill, and nothing where nothing is', () => {
  const bill = (invoiceSum: number) => ({ invoiceSum, payments: [] });
  expect(proposedAmount(voucher(), bill(20.5))).toBe('20.50');
  expect(proposedAmount(voucher(), bill(80))).toBe('50.00');
  expect(proposedAmount(voucher(), bill(-5))).toBe('0.00');
  expect(proposedAmount(voucher({ partialUse: false }), bill(20.5))).toBe('50');
});

/**
 * Product 7 has one side group and product 6 has two, which is why only the ticket for 6 leaves a
 * choice.
 */
const side = (id: number) => ({ id, type: 1, groupName: '', modifierRows: [{ id, modifierId: id, productId: 1 }] });
const catalogue = {
  products: { 7: {} as Product, 6: {} as Product },
  modifiers: { 1: side(1), 2: side(2) },
  productModifierRelations: { 7: [1], 6: [1, 2] },
};

test.each<[what: string, ticket: IssuedVoucher | null, refusal: string | null]>([
  ['nobody knows', null, 'voucherNotFound3'],
  ['is money', voucher(), 'moneyVoucherErr'],
  ['is used up', voucher(uses(0)), 'outOfUsagesAlt'],
  ['leaves a choice', voucher({ ...uses(1), productId: 6 }), 'tooManySides'],
  ['is good', voucher(uses(1)), null],
  ['counts no uses', voucher(uses(null)), null],
])('at the entrance, what %s', (_, ticket, refusal) => {
  expect(refusalOfTicket(ticket, catalogue)).toBe(refusal && `labels.voucher.${refusal}`);
});
