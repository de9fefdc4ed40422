import { byActionWord } from '@/core/hub/byActionWord';
import { addPosLog } from '@/core/log/appLogger';
import { redirect } from '@/core/navigation/redirect';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { getOrderTimestamp, orderTitle } from '../rules/orderTexts';
import { selectWebOrders } from '../selectors';
import type { UrbanPiperChannelStatus, WebOrder } from '../types';

const COURIER_NOTICE_TIME = 10_000;

const showCourier =
  (order: WebOrder): ThunkAction =>
  (dispatch) => {
    const { courierName, estimatedArrival } = order.courier ?? {};
    // Each language says what it has words for.
    const i18nOptions = {
      orderTitle: orderTitle(order),
      courierName: courierName || '-',
      estimatedArrival: getOrderTimestamp(estimatedArrival, Date.now()),
    };
    showToaster('labels.webOrders.orderInfo.courierAssignedToast', {
      type: 'success',
      icon: 'moped',
      duration: COURIER_NOTICE_TIME,
      i18nOptions,
      onPress: () => dispatch(redirect(`/postLogin/webOrders/${order.orderId}`)),
    });
  };

/** The platform has found a courier: staff hear of it once. */
const handleOrderSocketUpdate =
  (order: WebOrder): ThunkAction =>
  (dispatch, getState) => {
    const held = selectWebOrders(getState()).find(({ orderId }) => orderId === order.orderId);
    if (held && !held.courier?.estimatedArrival && order.courier?.estimatedArrival) dispatch(showCourier(order));
    dispatch({ type: 'WebOrders/SOCKET_GOT_WEB_ORDER', order });
  };

type Content = WebOrder & number & number[] & UrbanPiperChannelStatus[] & { deliveryPlatform: number; online: boolean };

/** What guests, platforms and other cashpoints did to web orders. */
export const handleSharedOrderChange = byActionWord<Content>({
  insert: (order) => ({ type: 'WebOrders/SOCKET_GOT_WEB_ORDER', order, isInsert: true }),
  update: handleOrderSocketUpdate,
  delete: (orderId) => ({ type: 'WebOrders/SOCKET_DELETE_WEB_ORDER', orderId }),
  deletebyids: (ids) => ({ type: 'WebOrders/SOCKET_DELETE_WEB_ORDERS', ids }),
  changeinterfacestatus: ({ deliveryPlatform, online }) => ({
    type: 'WebOrders/SOCKET_UPDATE_DELIVERY_INTERFACE_STATUS',
    deliveryPlatformId: deliveryPlatform,
    isOnline: online,
  }),
  updateurbanpiperstorestatus: (payload) => {
    void addPosLog(`Received updateurbanpiperstorestatus from socket: ${JSON.stringify(payload)}`);
    return { type: 'WebOrders/UPDATE_URBANPIPER_STORE_STATUSES', payload };
  },
});
