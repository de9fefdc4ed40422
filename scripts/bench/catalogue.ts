import type { AnyAction } from '@/core/store/actions';
import { barcodesReducer } from '@/features/catalog/barcodesSlice';
import { findBarcode } from '@/features/catalog/rules/barcodeShelves';
import { productsReducer } from '@/features/catalog/slice';
import type { Barcode, Product } from '@/features/catalog/types';
import { applyDiscountsToRows } from '@/features/discounts/rules/engine';
import type { PricingTask } from './bill';
import { pricingTask } from './bill';
import { median } from './median';

/** What a shop has to look through, and how long a bill gets. */
export interface CatalogueSize {
  products: number;
  barcodes: number;
  rows: number;
  discounts: number;
}

/** In milliseconds. */
export interface CatalogueFigures {
  price: number;
  priceAll: number;
  find: number;
  product: number;
  products: number;
  barcode: number;
  barcodes: number;
}

const ROUNDS = 60;

function measure(work: (round: number) => unknown): number {
  const times: number[] = [];
  // The first rounds warm up.
  for (let round = -ROUNDS; round < ROUNDS; round += 1) {
    const start = performance.now();
    work(round);
    if (round >= 0) times.push(performance.now() - start);
  }
  return median(times);
}

const productOf = (productId: number, name = `${productId % 97} Product ${productId}`): Product => ({
  productId,
  productName: name,
  abbrev: '',
  productGroupId: productId % 60,
  productNumber: String(10_000 + productId),
  isActive: true,
  mainUnit: 'pc',
  productTypeId: 0,
  vat: 22,
});

const codeOf = (at: number): string => `29${String(at * 7).padStart(11, '0')}`;
const barcodesOf = (from: number, count: number): Record<string, Barcode> =>
  Object.fromEntries(
    Array.from({ length: count }, (_, at) => {
      const uniqueText = codeOf(from + at);
      return [uniqueText, { uniqueText, productId: at, quantity: 1 }];
    }),
  );

const price = ({ invoice, rows, data }: PricingTask) => applyDiscountsToRows(invoice, rows, data);

/** What follows a press and a data load: pricing a bill, finding a scanned code, taking in what changed. */
export function measureCatalogue({ products, barcodes, rows, discounts }: CatalogueSize): CatalogueFigures {
  const [usual, most] = [pricingTask(rows, discounts), pricingTask(rows, discounts, true)];
  const all = Array.from({ length: products }, (_, at) => productOf(at + 1));
  const load = (data: Product[]): AnyAction => ({ type: 'LOAD_PRODUCTS_SUCCESS', data });
  const catalogue = productsReducer(undefined, load(all));
  const loadCodes = (data: Record<string, Barcode>): AnyAction => ({ type: 'LOAD_BARCODES_SUCCESS', data });
  const allCodes = barcodesOf(0, barcodes);
  const codes = barcodesReducer(undefined, loadCodes(allCodes));
  const scan = (round: number) => {
    let found = 0;
    for (let at = 0; at < 1000; at += 1) {
      if (findBarcode(codes.list, codeOf(((round + ROUNDS) * 1009 + at * 7919) % barcodes))) found += 1;
    }
    return found;
  };
  return {
    price: measure(() => price(usual)),
    priceAll: measure(() => price(most)),
    find: measure(scan),
    product: measure((round) => productsReducer(catalogue, load([productOf(1, `Renamed ${round}`)]))),
    products: measure(() => productsReducer(undefined, load(all))),
    barcode: measure((round) => barcodesReducer(codes, loadCodes(barcodesOf(barcodes + round + ROUNDS, 1)))),
    barcodes: measure(() => barcodesReducer(undefined, loadCodes(allCodes))),
  };
}

Object.assign(globalThis, { measureCatalogue });
