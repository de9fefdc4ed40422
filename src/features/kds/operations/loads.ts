import { fetchData } from '@/core/api/fetchData';
import { listReads } from '@/core/data/listReads';
import { perStore } from '@/core/store/holder';
import type { ThunkAction } from '@/core/store/thunk';
import type { KdsOrder, KdsOrderRow, KdsStatus } from '../types';

const reads = perStore(listReads);

interface KitchenOrders {
  kdsOrders?: KdsOrder[];
  kdsOrderRows?: KdsOrderRow[];
}

/** What the kitchen's displays show. */
export const loadKDSOrders = (): ThunkAction<Promise<void>> => async (dispatch, getState) => {
  dispatch({ type: 'KDS/LOAD_KDS_ORDERS_REQUEST' });
  try {
    const loaded = await reads()(
      async () => (await fetchData<KitchenOrders | null>('KDS')) ?? {},
      () => getState().kds.kdsOrderRows,
    );
    if (!loaded) return;
    const { kdsOrders = [], kdsOrderRows = [] } = loaded;
    dispatch({ type: 'KDS/LOAD_KDS_ORDERS_SUCCESS', kdsOrders, kdsOrderRows });
  } catch (error) {
    dispatch({ type: 'KDS/LOAD_KDS_ORDERS_FAIL' });
    throw error;
  }
};

/** The kitchen's own names for how far it is. */
export const getOrderStatuses = (): ThunkAction<Promise<void>> => async (dispatch) => {
  const statuses = (await fetchData<KdsStatus[] | null>('KDS/Status')) ?? [];
  dispatch({ type: 'KDS/LOAD_ORDER_STATUSES_SUCCESS', statuses });
};
