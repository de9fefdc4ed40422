/*
 * Checks the three product filters against a few products. Name and number take the same arguments
 * and share one table of cases; barcodes have their own test, since that filter reads shelves,
 * built here with withBarcodes.
 */
import { expect, test } from 'vitest';
import { withBarcodes } from '@/features/catalog/rules/barcodeShelves';
import type { Product } from '@/features/catalog/types';
import { filterProductsByBarcode, filterProductsByName, filterProductsByNumber } from './filterProducts';

/**
 * A product made without a number has it undefined, as Lager does, so the number filter must cope
 * with that.
 */
const product = (productId: number, productName: string, productNumber?: string): Product => ({
  productId,
  productName,
  productNumber,
  productGroupId: 1,
  productTypeId: 0,
});

const products = { 1: product(1, 'cola', 'AB-10'), 2: product(2, 'Lager'), 3: product(3, 'Cola Zero', '210') };
/**
 * No product has the id 99, so an id without a product must be passed over and not throw.
 */
const inOrder = [1, 3, 2, 99];
const ids = (found: readonly Product[]) => found.map(({ productId }) => productId);

test.each([
  ['by name, in any case and with blanks around', filterProductsByName, ' COLA ', [1, 3]],
  ['by number', filterProductsByNumber, 'ab-1', [1]],
  ['by a part of the number', filterProductsByNumber, '10', [1, 3]],
])('products are found %s', (_how, filter, phrase, found) => {
  // The number '10' is part of both 'AB-10' and '210', which gives 1 and 3.
  expect(ids(filter(inOrder, products, phrase))).toEqual(found);
});

test('a product is found by each of its barcodes, and a package sells as many as it holds', () => {
  const shelves = withBarcodes(
    {},
    {
      640123: { uniqueText: '640123', productId: 1, quantity: 1 },
      640199: { uniqueText: '640199', productId: 2, quantity: 6 },
      764010: { uniqueText: '764010', productId: 2, quantity: 1 },
      640155: { uniqueText: '640155', productId: 77, quantity: 1 },
      500000: { uniqueText: '500000', productId: 3, quantity: 1 },
    },
  );
  // The phrase may stand anywhere in the code, so 764010 matches too. 640155 matches but its
  // product 77 does not exist, and 500000 does not match. Lager is expected before cola, as
  // capitals sort before small letters.
  const found = filterProductsByBarcode(products, shelves, '6401');
  expect(found.map(({ productName, barcode, packageQuantity }) => [productName, barcode, packageQuantity])).toEqual([
    ['Lager', '764010', 1],
    ['Lager', '640199', 6],
    ['cola', '640123', 1],
  ]);
});
