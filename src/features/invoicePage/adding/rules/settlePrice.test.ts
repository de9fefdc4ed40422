/*
 * Checks which source `settlePrice` takes the price, price class and VAT from, and which refusal
 * it gives when one is lacking. Each case changes only what it names in a common set of prices.
 */
import { expect, test } from 'vitest';
import type { Product } from '@/features/catalog/types';
import type { PriceClass } from '@/features/discounts/types';
import type { PresetRow } from '../types';
import type { Prices, Settled } from './settlePrice';
import { settlePrice } from './settlePrice';

/**
 * Its own VAT of 9 differs from the 22 of both lists, so the expected rows show that the product's
 * rate wins.
 */
const soup = { productId: 1, vat: 9 } as Product;
const evening = { salePriceGid: 7, prices: { 1: 6.5 }, vat: 22 } as unknown as PriceClass;
const empty = { ...evening, prices: {} } as PriceClass;
/**
 * Class 3 here against 7 above tells in the result which list was used.
 */
const standard = { priceClass: 3, vat: 22 };

test.each<[string, PresetRow, Partial<Prices>, Settled]>([
  ['what the price class in force says', {}, {}, { row: { priceClass: 7, plannedPrice: 6.5, vat: 9 } }],
  ['nothing, where the shop has no price', {}, { inForce: empty }, { refusal: 'labels.noSalePrice' }],
  [
    'what the waiter will type, if they may',
    {},
    { inForce: empty, mayTypePrice: true },
    { row: { priceClass: 3, vat: 9 }, manualPrice: true },
  ],
  ['what was agreed', { plannedPrice: 0 }, {}, { row: { priceClass: 3, plannedPrice: 0, vat: 9 } }],
  [
    'nothing, when no price list says its VAT',
    { plannedPrice: 5 },
    { standard: { priceClass: undefined, vat: undefined } },
    { refusal: 'labels.defaultPriceClassMissing' },
  ],
])('a product costs %s', (_, preset, prices, settled) => {
  // `prices` is spread last, so a case can replace the class in force, the standard list or the
  // right to type.
  expect(settlePrice(soup, preset, { inForce: evening, all: {}, standard, mayTypePrice: false, ...prices })).toEqual(
    settled,
  );
});
