import { fetchData, sendData } from '@/core/api/fetchData';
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

const suspend =
  (url: string, fields: object): ThunkAction<Promise<void>> =>
  async (_dispatch, getState) => {
    const body = { ...fields, vxUserId: selectActiveWaiter(getState())?.vxUserId ?? 0 };
    const stored = await withTimeLimit(ANSWER_TIME_LIMIT, (signal) => sendData('put', url, body, { signal }));
    if (!stored) throw new Error('The back office has stored nothing');
  };

/** Without a time the product is sold again. */
export const setProductSuspension = (productId: number, suspendedUntil: string | null): ThunkAction<Promise<void>> =>
  suspend(`Products/${productId}/Suspension`, { suspendedUntil });

export const setBulkProductSuspension = (
  productIds: readonly number[],
  suspendedUntil: string,
): ThunkAction<Promise<void>> => suspend('Products/Bulk/Suspension', { productIds, suspendedUntil });
