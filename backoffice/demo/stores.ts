/*
 * Gives the demo two stores with stock for each priced product. Quantities are computed as the id
 * times 7, modulo a limit: product 22 has 154 % 60 = 34 in the cellar and 154 % 25 = 4 in the
 * pantry. They stay below the limit, and 0 can occur.
 */
import { pricedProducts } from './catalog';
import type { Seed } from './seed';

const CELLAR = 1;

/** Some of everything, but no product twice the same. */
const stockFrom = (most: number): Record<number, number> =>
  Object.fromEntries(pricedProducts.map(({ productId }) => [productId, (productId * 7) % most]));

export const storeSeed: Seed = {
  stores: [
    [CELLAR, { storeId: CELLAR, storeName: 'Cellar', stock: stockFrom(60) }],
    [2, { storeId: 2, storeName: 'Pantry', stock: stockFrom(25) }],
  ],
  writeOffs: [],
};
