/*
 * Looks up what is charged along with a product and builds the row for it. The new row hangs on
 * the main row by its id, so that one must be numbered first; the new row gets no id here.
 */
import { roundQuantity } from '@/core/utils/numbers';
import type { Products } from '@/features/catalog/stateTypes';
import type { Product } from '@/features/catalog/types';
import type { PriceClass } from '@/features/discounts/types';
import { setTare } from '@/features/invoice/rules/rowStatus';
import type { NewRow, NumberedRow, Units } from '../types';
import { vatIn } from './vat';

/** What is charged with each unit of a product, such as the deposit on its bottle. */
export interface Tare {
  product: Product;
  perUnit: number;
}

export function findTare(products: Products, productId: number): Tare | null {
  const main = products[productId];
  const product = products[main?.productTareId ?? 0];
  // A missing count, or 0, is taken as one per unit.
  return product ? { product, perUnit: main?.productTareQty || 1 } : null;
}

/**
 * The units take precedence over the main row's own amounts, each falling back by itself. With 2
 * per unit, a dish weighing 0.35 and units of 1 gives 2, not 0.7.
 */
export function buildTareRow(main: NumberedRow, tare: Tare, priceClass: PriceClass | null, units: Units = {}): NewRow {
  const { product, perUnit } = tare;
  // Without a price class, or a price in it, the row costs 0.
  const price = priceClass?.prices[product.productId] ?? 0;
  const { invoiceNo, clientId, mealCourse, vxUserId, rowId } = main;
  return {
    invoiceNo,
    clientId,
    mealCourse,
    vxUserId,
    masterRowId: rowId,
    productId: product.productId,
    quantity: roundQuantity(perUnit * (units.quantity ?? main.quantity ?? 1)),
    toLogicPrinter: roundQuantity(perUnit * (units.toLogicPrinter ?? main.toLogicPrinter ?? 1)),
    priceClass: priceClass?.salePriceGid ?? main.priceClass,
    plannedPrice: price,
    discountPrice: price,
    vat: vatIn(priceClass, product),
    rowStatus: setTare(0),
    canChange: 3,
    discountEnabled: false,
  };
}
