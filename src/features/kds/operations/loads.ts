import { fetchData } from '@/core/api/fetchData';
import { perStore } from '@/core/store/holder';
import type { ThunkAction } from '@/core/store/thunk';
import { latest } from '@/core/utils/latest';
import type { KdsOrder, KdsOrderRow, KdsStatus } from '../types';

const loads = perStore(latest);

/** What the kitchen's displays show. */
export const loadKDSOrders = (): ThunkAction<Promise<void>> => async (dispatch) => {
  const isLatest = loads()();
  dispatch({ type: 'KDS/LOAD_KDS_ORDERS_REQUEST' });
  try {
    const loaded = await fetchData<{ kdsOrders?: KdsOrder[]; kdsOrderRows?: KdsOrderRow[] } | null>('KDS');
    const { kdsOrders = [], kdsOrderRows = [] } = loaded ?? {};
    if (isLatest()) dispatch({ type: 'KDS/LOAD_KDS_ORDERS_SUCCESS', kdsOrders, kdsOrderRows });
  } catch (error) {
    if (isLatest()) dispatch({ type: 'KDS/LOAD_KDS_ORDERS_FAIL' });
    throw error;
  }
};

/** The kitchen's own names for how far it is. */
export const getOrderStatuses = (): ThunkAction<Promise<void>> => async (dispatch) => {
  const statuses = (await fetchData<KdsStatus[] | null>('KDS/Status')) ?? [];
  dispatch({ type: 'KDS/LOAD_ORDER_STATUSES_SUCCESS', statuses });
};
