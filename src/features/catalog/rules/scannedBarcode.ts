/*
 * Turns a scanned code into a product and a quantity, or into the reason why it sells nothing. A
 * barcode on the shelves goes first; failing that, the first mask whose prefix fits splits the
 * code into product number and weight. The index leads from that number to the product, whose unit
 * may decide the decimals.
 */
import type { Products } from '../stateTypes';
import type { BarcodeShelves, Product } from '../types';
import type { BarcodeMask } from './barcodeMasks';
import { findBarcode } from './barcodeShelves';
import type { ProductNumberIndex } from './productNumbers';

export type ScannedBarcode =
  | {
      type: 'product';
      productId: number;
      quantity: number;
      /** The quantity was weighed. */
      isWeight: boolean;
    }
  | { type: 'notFound' }
  | { type: 'invalidWeight' };

interface Catalogue {
  barcodes: BarcodeShelves;
  products: Products;
  masks: readonly BarcodeMask[];
  productNumberIndex: ProductNumberIndex;
}

const NOT_FOUND: ScannedBarcode = { type: 'notFound' };

/**
 * Fixed decimals win. Otherwise the product's unit is compared in capitals, so the mask has to
 * hold its unit in capitals too; a product without a unit gets `otherwise`.
 */
function decimalsFor({ decimals }: BarcodeMask, product: Product | undefined): number {
  if (typeof decimals === 'number') return decimals;
  return product?.mainUnit?.trim().toUpperCase() === decimals.unit ? decimals.ifUnit : decimals.otherwise;
}

/** A code that a scale has printed: product number and weight in one; digits behind them, such as a check digit, don't count. */
function readWeightBarcode(code: string, mask: BarcodeMask, catalogue: Catalogue): ScannedBarcode {
  const weightStart = mask.prefix.length + mask.productDigits;
  const end = weightStart + mask.weightDigits;
  if (code.length < end) return NOT_FOUND;
  // The digits are looked up as printed, so leading zeros count.
  const productId = catalogue.productNumberIndex.get(code.slice(mask.prefix.length, weightStart));
  if (productId === undefined) return NOT_FOUND;
  const weight = code.slice(weightStart, end);
  if (!/^\d+$/.test(weight) || Number(weight) === 0) return { type: 'invalidWeight' };
  const decimals = decimalsFor(mask, catalogue.products[productId]);
  // 01234 with 3 decimals gives 1.234; with 0 decimals the digits count whole units, so nothing
  // was weighed.
  return { type: 'product', productId, quantity: Number(weight) / 10 ** decimals, isWeight: decimals > 0 };
}

/** What a scanned code sells. */
export function resolveScannedBarcode(code: string, catalogue: Catalogue): ScannedBarcode {
  const barcode = findBarcode(catalogue.barcodes, code);
  if (barcode) {
    return { type: 'product', productId: barcode.productId, quantity: barcode.quantity, isWeight: false };
  }
  // When this mask finds no product, later ones aren't tried, so their order matters.
  const mask = catalogue.masks.find(({ prefix }) => code.startsWith(prefix));
  return mask ? readWeightBarcode(code, mask, catalogue) : NOT_FOUND;
}
