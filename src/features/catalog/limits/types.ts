import type { QuantityLimit } from '../types';

declare module '@/core/store/actions' {
  interface Actions {
    'Products/LOAD_QUANTITY_LIMITS_REQUEST': object;
    'Products/LOAD_QUANTITY_LIMITS_SUCCESS': { payload: QuantityLimit[] };
    'Products/LOAD_QUANTITY_LIMITS_FAIL': object;
    'Products/UPSERT_QUANTITY_LIMITS': { payload: QuantityLimit[] };
    'Products/DELETE_QUANTITY_LIMITS': { productIds: readonly number[] };
    /** Only the outbox acts on it: the back office keeps the count. */
    POST_PRODUCT_QUANTITY_LIMIT_ADJUST: { payload: { productId: number; quantityChange: number } };
  }
}
