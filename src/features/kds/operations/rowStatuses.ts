/*
 * Sends changes of rows to the back office and tells the store only after it has agreed, so a
 * refused change never has to be taken back. For view statuses the store gets what was sent, for
 * the kitchen's statuses the rows that came as the answer.
 */
import { messageOf } from '@/core/api/errors';
import { sendForAny, sendWrite } from '@/core/api/fetchData';
import type { ThunkAction } from '@/core/store/thunk';
import type { KdsOrderRow, KdsRowReference } from '../types';

/** The display shows nothing of it: the row stays as it is. */
async function orSayWhy(request: Promise<unknown>): Promise<void> {
  try {
    await request;
  } catch (error) {
    console.warn('The row stays as it was:', messageOf(error));
    // Thrown on, because the callers dispatch right after this: swallowing the error would mark
    // rows that were refused.
    throw error;
  }
}

export const setOrderRowViewStatus =
  (orderId: number, rowId: number, viewStatus: number): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    const change = { orderId, rowId, viewStatus };
    await orSayWhy(sendWrite('put', 'KDS/ViewStatus', change));
    dispatch({ type: 'KDS/SET_KDS_ORDER_ROW_VIEW_STATUS', ...change });
  };

export const setOrderRowViewStatuses =
  (rows: readonly KdsRowReference[], viewStatus: number): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    await orSayWhy(sendWrite('put', 'KDS/ViewStatusList', { viewStatus, rows }));
    dispatch({ type: 'KDS/SET_KDS_ORDER_ROWS_VIEW_STATUS', rows, viewStatus });
  };

/** How far the kitchen is with these rows. */
export const updateKDSRowStatusBulk =
  (change: { status: number; rows: readonly KdsRowReference[] }): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    // No answer counts as no rows, which leaves the held list as it is.
    const rows = (await sendForAny<KdsOrderRow[]>('put', 'KDS/StatusList', change)) ?? [];
    dispatch({ type: 'KDS/UPDATE_KDS_ORDER_ROWS', rows });
  };
