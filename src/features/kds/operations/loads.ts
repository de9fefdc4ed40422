/*
 * Reads the kitchen's orders, rows and statuses from the back office and hands them to the store
 * as actions. The list readers here name the fields that each kind of record is read by, and the
 * hub's messages go through the same ones, so that loaded and pushed rows are read alike.
 */
import { fetchData } from '@/core/api/fetchData';
import { listReads } from '@/core/data/listReads';
import { fetchRecords, listOf } from '@/core/data/records';
import { perStore } from '@/core/store/holder';
import type { ThunkAction } from '@/core/store/thunk';
import type { KdsOrder, KdsOrderRow, KdsRowUpdate, KdsStatus } from '../types';

const reads = perStore(listReads);

export interface KitchenOrders {
  kdsOrders?: unknown;
  kdsOrderRows?: unknown;
}

const readOrders = listOf<KdsOrder>({ orderId: 'number' });
const readRows = listOf<KdsOrderRow>({ rowId: 'number', productName: 'string', quantity: 'number' });
export const readRowUpdates = listOf<KdsRowUpdate>({ orderId: 'number', rowId: 'number' });

export const readKitchenOrders = ({ kdsOrders, kdsOrderRows }: KitchenOrders) => ({
  kdsOrders: readOrders(kdsOrders, 'KDS'),
  kdsOrderRows: readRows(kdsOrderRows, 'KDS'),
});

/** What the kitchen's displays show. */
export const loadKDSOrders = (): ThunkAction<Promise<void>> => async (dispatch, getState) => {
  dispatch({ type: 'KDS/LOAD_KDS_ORDERS_REQUEST' });
  try {
    const loaded = await reads()(
      async () => (await fetchData<KitchenOrders | null>('KDS')) ?? {},
      () => getState().kds.kdsOrderRows,
    );
    // An empty answer has become `{}` by now and goes on to SUCCESS. Without a result neither
    // SUCCESS nor FAIL follows.
    if (!loaded) return;
    dispatch({ type: 'KDS/LOAD_KDS_ORDERS_SUCCESS', ...readKitchenOrders(loaded) });
  } catch (error) {
    dispatch({ type: 'KDS/LOAD_KDS_ORDERS_FAIL' });
    // FAIL only ends the loading and leaves the held orders; the caller still gets the error.
    throw error;
  }
};

/** The kitchen's own names for how far it is. */
export const getOrderStatuses = (): ThunkAction<Promise<void>> => async (dispatch) => {
  const statuses = await fetchRecords('KDS/Status', listOf<KdsStatus>({ statusId: 'number' }));
  dispatch({ type: 'KDS/LOAD_ORDER_STATUSES_SUCCESS', statuses });
};
