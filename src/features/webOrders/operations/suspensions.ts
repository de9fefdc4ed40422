import { fetchData, sendData } from '@/core/api/fetchData';
import { sendOrLookUp } from '@/core/api/sendOrLookUp';
import type { ThunkAction } from '@/core/store/thunk';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import type { ProductSuspension } from '../types';

/** All products that guests can't order on the web now. */
export async function getSuspendedProducts(): Promise<readonly ProductSuspension[]> {
  const query = { searchWord: '', pageNumber: 1, pageSize: 9999 };
  const answer = await withTimeLimit(ANSWER_TIME_LIMIT, () =>
    fetchData<{ results?: ProductSuspension[] } | null>('Products/OrdersSuspended', query),
  );
  return answer?.results ?? [];
}

async function areSuspended(productIds: readonly number[], until: string | null): Promise<boolean> {
  const ends = new Map((await getSuspendedProducts()).map((each) => [each.productId, each.suspendedUntil]));
  return productIds.every((id) =>
    until === null ? !ends.has(id) : Date.parse(ends.get(id) ?? '') === Date.parse(until),
  );
}

const suspend =
  (url: string, productIds: readonly number[], fields: { suspendedUntil: string | null }): ThunkAction<Promise<void>> =>
  async (_dispatch, getState) => {
    const body = { ...fields, vxUserId: selectActiveWaiter(getState())?.vxUserId ?? 0 };
    await sendOrLookUp(
      async (signal) => {
        const stored = await sendData('put', url, body, { signal });
        if (!stored) throw new Error('The back office has stored nothing');
      },
      () => areSuspended(productIds, fields.suspendedUntil),
    );
  };

/** Without a time the product is sold again. */
export const setProductSuspension = (productId: number, suspendedUntil: string | null): ThunkAction<Promise<void>> =>
  suspend(`Products/${productId}/Suspension`, [productId], { suspendedUntil });

export const setBulkProductSuspension = (
  productIds: readonly number[],
  suspendedUntil: string,
): ThunkAction<Promise<void>> => {
  const fields = { productIds, suspendedUntil };
  return suspend('Products/Bulk/Suspension', productIds, fields);
};
