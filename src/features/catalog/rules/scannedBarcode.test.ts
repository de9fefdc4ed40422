/*
 * Pins down what a scanned code sells and how the texts of masks are parsed. One small catalogue
 * of four products and two barcodes serves the whole table of codes, while each case brings its
 * own masks and goes through the real shelves, index and resolver. The last test covers mask texts
 * that can't be read.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { Product } from '../types';
import { parseBarcodeMask, parseBarcodeMasks } from './barcodeMasks';
import { withBarcodes } from './barcodeShelves';
import { buildProductNumberIndex } from './productNumbers';
import { resolveScannedBarcode } from './scannedBarcode';

// Gives console.warn back, which the test of unreadable masks silences.
afterEach(() => vi.restoreAllMocks());

const product = (productId: number, productNumber: string, isActive: boolean, mainUnit = 'pcs'): Product => ({
  productId,
  productName: `Product ${productId}`,
  productGroupId: 1,
  productTypeId: 0,
  productNumber,
  isActive,
  mainUnit,
});

/**
 * Products 2, 3 and 4 share the number 00123. Product 2 is no longer sold, so 3 takes its place in
 * the index once its spaces are trimmed, and 4 finds the number held.
 */
const products = {
  1: product(1, '12345', true, 'KG'),
  2: product(2, '00123', false),
  3: product(3, ' 00123 ', true),
  4: product(4, '00123', true),
};

/**
 * The second text also fits the mask 23/5/5/3, so it shows that a barcode goes before the masks.
 */
const barcodes = withBarcodes(
  withBarcodes({}, { '4006381333931': { uniqueText: '4006381333931', productId: 1, quantity: 1 } }),
  { '2312345012340': { uniqueText: '2312345012340', productId: 4, quantity: 6 } },
);

const sold = (productId: number, quantity: number, isWeight = false) => ({
  type: 'product',
  productId,
  quantity,
  isWeight,
});

// 2312345012341 splits into 23, 12345, 01234 and a last 1 that doesn't count: product 1, 1.234 of
// it.
test.each([
  ['a barcode, whatever the masks say', '2312345012340', ['23/5/5/3'], sold(4, 6)],
  ['a weight behind a product number', '2312345012341', ['23/5/5/3'], sold(1, 1.234, true)],
  ['decimals by the unit, in any case', '2012345012340', ['20/5/5/{kg ? 3 : 0}'], sold(1, 1.234, true)],
  ['other units', '2000123000123', ['20/5/5/{kg ? 3 : 0}'], sold(3, 12)],
  ['the first of several products with a number that is still sold', '2300123010009', ['23/5/5/3'], sold(3, 1, true)],
  ['nothing on the scale', '2312345000000', ['23/5/5/3'], { type: 'invalidWeight' }],
  ['no digits where the weight should be', '231234501x34', ['23/5/5/3'], { type: 'invalidWeight' }],
  ['a code that is too short', '23123450123', ['23/5/5/3'], { type: 'notFound' }],
  ['a number without its leading zeros', '231230012', ['23/3/4/3'], { type: 'notFound' }],
  ['only the first mask that fits', '2312345012341', ['2/5/5/3', '23/5/5/3'], { type: 'notFound' }],
  ['a mask that is off', '2312345012341', [], { type: 'notFound' }],
  ['a word that every object knows', 'constructor', ['23/5/5/3'], { type: 'notFound' }],
])('scanned: %s', (_name, code, texts, expected) => {
  // A text that gives no mask adds nothing to the list.
  const masks = texts.flatMap((text) => parseBarcodeMask(text) ?? []);
  const productNumberIndex = buildProductNumberIndex(products);
  expect(resolveScannedBarcode(code, { barcodes, products, masks, productNumberIndex })).toEqual(expected);
});

test('masks that nobody can read are left out, and named', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const texts = ['23/5/5', '2A/5/5/3', ' 04 / 5 / 5 / 3 ', '23/0/5/3', '', '23/5/5/x'];
  expect(parseBarcodeMasks(texts.join('\n'))).toEqual([
    { prefix: '04', productDigits: 5, weightDigits: 5, decimals: 3 },
  ]);
  // The warnings name masks by their place in the text, counted from 0; the empty one at 4 is
  // skipped without a warning.
  expect(warn.mock.calls.map(([text]) => String(text).match(/Mask(\d)/)?.[1])).toEqual(['0', '1', '3', '5']);
});
