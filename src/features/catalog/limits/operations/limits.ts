/*
 * Reads and changes the limits at the back office and passes the outcome to the store. Loads and
 * changes share one counter, `reads`: each load takes a turn before its request, and each change
 * takes one after its answer, which makes loads begun earlier outdated. The query for a single
 * product leaves the store alone and just returns its answer.
 */
import { communicate } from '@/core/api/communicate';
import { sendData, sendForAny } from '@/core/api/fetchData';
import { fetchRecords, listOf } from '@/core/data/records';
import type { ThunkAction } from '@/core/store/thunk';
import { latest } from '@/core/utils/latest';
import type { QuantityLimit } from '../../types';
import type {} from '../types';

/** What was read before a change says how many were left then. */
const reads = latest();

/** How many of each limited product may still be sold. */
export const loadProductQuantityLimits = (): ThunkAction<Promise<QuantityLimit[]>> => async (dispatch) => {
  const isLatest = reads();
  dispatch({ type: 'Products/LOAD_QUANTITY_LIMITS_REQUEST' });
  try {
    const payload = await fetchRecords(
      'ProductQuantityLimits',
      listOf<QuantityLimit>({ productId: 'number', availableQuantity: 'number' }),
    );
    // An outdated answer isn't stored, but FAIL still closes the request; the caller gets the
    // payload either way.
    if (isLatest()) dispatch({ type: 'Products/LOAD_QUANTITY_LIMITS_SUCCESS', payload });
    else dispatch({ type: 'Products/LOAD_QUANTITY_LIMITS_FAIL' });
    return payload;
  } catch (error) {
    dispatch({ type: 'Products/LOAD_QUANTITY_LIMITS_FAIL' });
    throw error;
  }
};

export const bulkAddOrUpdateProductQuantityLimits =
  (productIds: readonly number[], availableQuantity: number): ThunkAction<Promise<QuantityLimit[]>> =>
  async (dispatch) => {
    const body = { productIds, availableQuantity };
    const payload = (await sendForAny<QuantityLimit[]>('post', 'ProductQuantityLimits/BulkAddOrUpdate', body)) ?? [];
    // Comes before the dispatch and after the answer, so a load begun while the change was under
    // way can't overwrite it.
    reads();
    dispatch({ type: 'Products/UPSERT_QUANTITY_LIMITS', payload });
    return payload;
  };

export const bulkDeleteProductQuantityLimits =
  (productIds: readonly number[]): ThunkAction<Promise<boolean>> =>
  async (dispatch) => {
    const isDone = await sendData<boolean>('post', 'ProductQuantityLimits/BulkDelete', { productIds });
    reads();
    // The limits leave the store only once the back office confirms.
    if (isDone) dispatch({ type: 'Products/DELETE_QUANTITY_LIMITS', productIds });
    return isDone;
  };

/** Asks the back office, which counts for all cashpoints; nothing for a product without a limit. */
export async function getProductQuantityLimitAvailable(
  productId: number,
  signal: AbortSignal,
): Promise<QuantityLimit | null> {
  const answer = await communicate<QuantityLimit | null>({
    url: `ProductQuantityLimits/${productId}`,
    options: { signal },
  });
  return answer.data.data ?? null;
}
