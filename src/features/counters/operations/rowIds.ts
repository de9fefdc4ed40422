import { PAYMENT_ID_SAFE_ZONE_SIZE, PAYMENT_ID_SIZE, ROW_ID_SAFE_ZONE_SIZE, ROW_ID_SIZE } from '@/core/constants/ids';
import { addPosLog } from '@/core/log/appLogger';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import type { IdBlock } from '../rules/idBlock';
import { firstFreeId, nextInBlock } from '../rules/idBlock';
import { selectNumberBlock } from '../selectors';

const ROW_IDS: IdBlock = { size: ROW_ID_SIZE, safeZone: ROW_ID_SAFE_ZONE_SIZE };
const PAYMENT_IDS: IdBlock = { size: PAYMENT_ID_SIZE, safeZone: PAYMENT_ID_SAFE_ZONE_SIZE };

/** A row without an id of its own could never be told from others, so nothing is sold before there is a cashpoint. */
function missingCashpoint(what: string): never {
  void addPosLog(`ERROR ${what} => unable to initialize id counter - current id and posId are missing`);
  throw new Error('There is no cashpoint whose ids could be given out');
}

function* usedRowIds({ invoiceRows }: RootState): Generator<number> {
  for (const rows of invoiceRows.list.values()) for (const { rowId } of rows) yield rowId;
}

function* usedPaymentIds({ invoices }: RootState): Generator<number> {
  for (const { payments } of invoices.headers.values()) for (const { rowId } of payments) yield rowId;
}

/** Where to go on giving out ids. */
function nextId(
  state: RootState,
  what: string,
  current: number | null,
  block: IdBlock,
  used: Iterable<number>,
): number {
  const cashpointId = selectNumberBlock(state);
  if (current === null) {
    return cashpointId === undefined ? missingCashpoint(what) : firstFreeId(used, cashpointId, block);
  }
  return nextInBlock(current, cashpointId ?? Math.floor(current / block.size), block);
}

/** Takes ids for so many new rows, in the same breath: number the rows from the first of them. */
export const takeRowIds =
  (count = 1): ThunkAction<number> =>
  (dispatch, getState) => {
    const state = getState();
    const current = state.counters.invoiceRowId;
    const first = nextId(state, 'incrementRowIdCounter', current, ROW_IDS, usedRowIds(state));
    dispatch(
      first === current
        ? { type: 'Counters/INCREMENT_ROW_ID_COUNTER', incrementBy: count }
        : { type: 'Counters/SET_ROW_ID_COUNTER', invoiceRowId: first + count },
    );
    return first;
  };

/** Takes the id for a new payment. */
export const takePaymentId = (): ThunkAction<number> => (dispatch, getState) => {
  const state = getState();
  const current = state.counters.paymentId;
  const paymentId = nextId(state, 'incrementPaymentRowId', current, PAYMENT_IDS, usedPaymentIds(state));
  dispatch(
    paymentId === current
      ? { type: 'Counters/INCREMENT_PAYMENT_ID_COUNTER' }
      : { type: 'Counters/SET_PAYMENT_ID_COUNTER', paymentId: paymentId + 1 },
  );
  return paymentId;
};

export const incrementPaymentRowId = (): ThunkAction<Promise<number>> => async (dispatch) => dispatch(takePaymentId());
