import type { QuantityLimit } from '../types';

/** A question to the waiter: a product is short, and shall go onto the bill all the same? */
export interface QuantityPrompt {
  productId: number;
  available: number;
  productName: string;
  /** There is nothing to decide: the waiter only has to know. */
  okOnly: boolean;
  resolve: (addAnyway: boolean) => void;
}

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
