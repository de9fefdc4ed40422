import { communicate } from '@/core/api/communicate';
import { apiError, messageOf, wasRefused } from '@/core/api/errors';
import { fetchData } from '@/core/api/fetchData';
import { addPosLog } from '@/core/log/appLogger';
import { saved } from '@/core/store/persistence';
import type { ThunkAction } from '@/core/store/thunk';
import { withTimeLimit } from '@/core/utils/timeLimit';
import { setting } from '@/features/config/settings';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import type { Refusal } from '../rules/refusalLines';
import { buildWriteOffErrorLines } from '../rules/refusalLines';
import { selectDefaultStoreId, selectWriteOffDraft, selectWriteOffUserId } from '../selectors';
import type { WriteOffDocument, WriteOffDraft, WriteOffResult, WriteOffStore } from '../types';
import { loadStock } from './storeStock';

const WRITE_OFF_URL = 'Stores/WriteOff';
const STORES_URL = 'Stores';

/** The page's buttons rest as long. */
const LONGEST_WAIT = 60_000;
const LONGEST_WRITE = 5000;
const LONGEST_LOOK = 5000;
const SMALLEST_QUANTITY = 0.001;

/** The stores that somebody may write off from. Never rejects: the till's own store can be chosen without the list. */
export const fetchWriteOffStores =
  (vxUserId: number): ThunkAction<Promise<WriteOffStore[]>> =>
  async (dispatch, getState) => {
    if (!setting(getState(), 'enableWriteOff')) return [];
    dispatch({ type: 'WriteOff/STORES_REQUEST' });
    try {
      const payload = (await fetchData<WriteOffStore[] | null>(STORES_URL, { vxUserId })) ?? [];
      dispatch({ type: 'WriteOff/STORES_SUCCESS', payload });
      return payload;
    } catch (error) {
      dispatch({ type: 'WriteOff/STORES_FAIL' });
      void addPosLog(`WriteOff: store list fetch failed: ${messageOf(error)}`);
      return [];
    }
  };

/** An empty document in the same store. */
export const resetWriteOffDraft = (): ThunkAction => (dispatch, getState) => {
  const storeId = selectWriteOffDraft(getState()).storeId ?? selectDefaultStoreId(getState());
  dispatch({ type: 'WriteOff/RESET', storeId });
};

const bodyOf = ({ storeId, comment, rows }: WriteOffDraft, vxUserId: number) => ({
  autoAccept: true,
  header: { storeId, vxUserId, comment: comment || null },
  rows: rows.map((row) => ({ productId: row.productId, quantity: row.quantity, comment: row.comment || null })),
});

/** Nothing when no answer came, or none that can be understood: the products may be written off. */
function refusalOf(error: unknown): Refusal | undefined {
  const response = apiError(error)?.response;
  const refusal = response?.data?.error as Refusal | undefined;
  if (refusal && response && response.status < 500) return refusal;
  return wasRefused(error) ? {} : undefined;
}

const refused =
  (error: Refusal, draft: WriteOffDraft): ThunkAction<WriteOffResult> =>
  (dispatch, getState) => {
    const state = getState();
    const { products } = state.products;
    const languageCode = selectActiveWaiter(state)?.languageCode;
    const messages = buildWriteOffErrorLines(error, { languageCode, rows: draft.rows, products });
    dispatch({ type: 'WriteOff/SUBMIT_FAIL', isRefused: true });
    void addPosLog(`WriteOff: refused (store=${draft.storeId}): ${messages.join('; ') || (error.code ?? '')}`);
    return { ok: false, messages };
  };

/** How much its store has of the first product of a draft, where the store counts that. */
async function stockOfFirst({ storeId, rows }: WriteOffDraft): Promise<number> {
  const stock = await withTimeLimit(LONGEST_LOOK, () => loadStock(rows[0]?.productId ?? 0)).catch(() => null);
  return stock?.find((entry) => entry.storeId === storeId)?.amountInStore ?? Number.NaN;
}

/**
 * When a connection breaks before the answer, the browser sends the request once more and tells nobody. Only the stock
 * shows that the products have left it twice.
 */
async function hasLeftTwice(draft: WriteOffDraft, before: number): Promise<boolean> {
  if (Number.isNaN(before)) return false;
  return before - (await stockOfFirst(draft)) >= 2 * (draft.rows[0]?.quantity ?? 0) - SMALLEST_QUANTITY / 2;
}

/** Sends the draft whole. Nothing tells a repeat, so what was never answered is marked on the disk before it leaves. */
export const submitWriteOff = (): ThunkAction<Promise<WriteOffResult>> => async (dispatch, getState) => {
  const draft = selectWriteOffDraft(getState());
  const vxUserId = selectWriteOffUserId(getState());
  if (draft.storeId === null || vxUserId === null || draft.rows.length === 0) return { ok: false, messages: [] };
  dispatch({ type: 'WriteOff/SUBMIT_REQUEST' });
  const [stock] = await Promise.all([stockOfFirst(draft), withTimeLimit(LONGEST_WRITE, saved).catch(() => {})]);
  try {
    const data = bodyOf(draft, vxUserId);
    const answer = await withTimeLimit(LONGEST_WAIT, (signal) =>
      communicate<WriteOffDocument | null>({ url: WRITE_OFF_URL, method: 'post', data, options: { signal } }),
    );
    const isDouble = await hasLeftTwice(draft, stock);
    dispatch({ type: 'WriteOff/RESET', storeId: draft.storeId });
    return { ok: true, document: answer.data.data ?? null, isDouble };
  } catch (error) {
    const refusal = refusalOf(error);
    if (refusal) return dispatch(refused(refusal, draft));
    dispatch({ type: 'WriteOff/SUBMIT_FAIL', isRefused: false });
    void addPosLog(`WriteOff: submit failed (store=${draft.storeId}): ${messageOf(error)}`);
    return { ok: false, messages: [], isUnanswered: true };
  }
};
