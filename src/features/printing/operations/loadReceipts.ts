import { fetchRecords, listOf } from '@/core/data/records';
import type { ThunkAction } from '@/core/store/thunk';
import type { ReceiptLayout } from '../types';

/** How the shop's papers look: what changed of it since the version that the till holds. */
export const loadReceipts =
  (maxRowVer: number): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    dispatch({
      type: 'LOAD_RECEIPTS_SUCCESS',
      data: await fetchRecords('Receipt/Layouts', listOf<ReceiptLayout>({ receiptRows: 'record' }), { maxRowVer }),
    });
  };
