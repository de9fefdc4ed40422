import { incrementalLoad } from '@/core/data/incrementalLoad';
import { listReads } from '@/core/data/listReads';
import { fetchRecords, listOf } from '@/core/data/records';
import { perStore } from '@/core/store/holder';
import type { ThunkAction } from '@/core/store/thunk';
import { isNewOrder } from '../rules/orderKinds';
import { selectWebOrders } from '../selectors';
import type { DineMode, WebOrder } from '../types';
import { playNotificationSoundOnNewOrder } from './newOrderSound';

export const loadDineModes = incrementalLoad(
  'Config/DineModes',
  listOf<DineMode>({ dineModeId: 'number' }),
  (dineModes) => ({
    type: 'WebOrders/LOAD_DINE_MODES',
    dineModes,
  }),
);

const reads = perStore(listReads);

/** Somebody waits of whom the till hasn't heard. After a log-in all do, and that is no news. */
function bringsNews(loaded: readonly WebOrder[], held: readonly WebOrder[]): boolean {
  const known = new Set(held.filter(isNewOrder).map(({ orderId }) => orderId));
  return held.length > 0 && loaded.some((order) => isNewOrder(order) && !known.has(order.orderId));
}

export const loadWebOrders = (): ThunkAction<Promise<void>> => async (dispatch, getState) => {
  const held = () => selectWebOrders(getState());
  dispatch({ type: 'WebOrders/LOAD_WEB_ORDERS_REQUEST' });
  try {
    const webOrders = await reads()(
      () => fetchRecords('SharedOrders', listOf<WebOrder>({ orderId: 'number', invoice: 'number' })),
      held,
    );
    if (!webOrders) return;
    const isNews = bringsNews(webOrders, held());
    dispatch({ type: 'WebOrders/LOAD_WEB_ORDERS_SUCCESS', webOrders });
    if (isNews) dispatch(playNotificationSoundOnNewOrder());
  } catch (error) {
    dispatch({ type: 'WebOrders/LOAD_WEB_ORDERS_FAIL' });
    throw error;
  }
};
