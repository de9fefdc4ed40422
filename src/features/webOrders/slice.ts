/*
 * Keeps the state of web orders, together with dine modes, delivery integrations, channel statuses
 * and display settings. Each action name maps to a handler that gets the held state and the
 * action's fields and returns the next state. Handlers that change the order list go through
 * `withOrders`, so the count of new orders follows the list. Orders under acceptance or merging
 * are kept in maps of their own by order id, and an entry lasts from its BEGAN action to its ENDED
 * one. Server lists and socket messages touch the same fields, so records are matched by id rather
 * than by position.
 */
import { createReducer, withEntry, withFields } from '@/core/store/reducer';
import { deleteData, mergeUpdatedData, removeKeys } from '@/core/utils/lists';
import { withInvoiceSummary } from './rules/orderInvoice';
import { isNewOrder } from './rules/orderKinds';
import { WebOrderInvoiceCloseTriggerType, WebOrderSortingBasis, WebOrdersViewType } from './rules/orderStates';
import type { DeliveryIntegration, WebOrder, WebOrdersState } from './types';

/**
 * The count of 0 fits the empty order list; from then on the two change together.
 */
const initial: WebOrdersState = {
  webOrders: [],
  loadingData: false,
  dineModes: [],
  ordersRequiringAttention: 0,
  integrations: {},
  qrOrdersActive: true,
  qrOrdersSuspendedUntil: null,
  acceptances: {},
  merges: {},
  unknownOrders: [],
  urbanPiperChannelStatuses: [],
  showFinishedOrders: true,
  sortingBasis: WebOrderSortingBasis.byArrivalDesc,
  webOrdersViewType: WebOrdersViewType.List,
  playNotificationSound: false,
  showSalepointName: false,
  paidInvoiceCloseTrigger: WebOrderInvoiceCloseTriggerType.never,
};

/**
 * The one way to replace `webOrders`: the count is worked out from the very list that is stored.
 * With three orders of which `isNewOrder` accepts two, `ordersRequiringAttention` becomes 2.
 * Setting `webOrders` directly would leave the old count standing.
 */
const withOrders = (state: WebOrdersState, webOrders: WebOrder[]): WebOrdersState =>
  withFields(state, { webOrders, ordersRequiringAttention: webOrders.filter(isNewOrder).length });

/**
 * Deleting goes through `withOrders` too, as a deleted order may have been one of the new ones.
 */
const withoutOrders = (state: WebOrdersState, ids: readonly number[]): WebOrdersState =>
  withOrders(state, deleteData(state.webOrders, ids, 'orderId'));

/** The new record in the old one's place, else at the end. */
function put<T>(list: readonly T[], item: T, isSame: (held: T) => boolean): T[] {
  // Only the first match is replaced. In a list with ids 7 and 9, a record with id 9 gives 1 and
  // takes that place; one with id 12 gives -1 and is appended.
  const at = list.findIndex(isSame);
  // The sign has to be checked first: `with(-1, item)` would overwrite the last element, and throw
  // on an empty list. Both branches return a new array and leave `list` as it was.
  return at < 0 ? [...list, item] : list.with(at, item);
}

/**
 * Lays partial changes over what is known of each platform. Platforms that no change mentions stay
 * as they are.
 */
function withIntegrations(state: WebOrdersState, changes: readonly DeliveryIntegration[]): WebOrdersState {
  // The copy comes first because the loop assigns into it; the object held in the state must not
  // change.
  const integrations = { ...state.integrations };
  for (const change of changes) {
    // Fields missing from the change survive: `{ active: true, isOnline: true }` with `{
    // isLoadingOnlineStatus: true }` keeps both and gains the third. A platform not held yet
    // starts from the change alone, since spreading undefined adds nothing.
    integrations[change.deliveryPlatform] = { ...integrations[change.deliveryPlatform], ...change };
  }
  return { ...state, integrations };
}

/**
 * `unknownOrders` may hold a number twice, but looking for it once clears every copy: [5, 8] with
 * [5] added is [5, 8, 5], and after a search for 5 it is [8].
 */
export const webOrdersReducer = createReducer<WebOrdersState>(initial, {
  'WebOrders/LOAD_WEB_ORDERS_REQUEST': (state) => withFields(state, { loadingData: true }),
  'WebOrders/LOAD_WEB_ORDERS_SUCCESS': (state, { webOrders }) =>
    withFields(withOrders(state, webOrders), { loadingData: false }),
  'WebOrders/LOAD_WEB_ORDERS_FAIL': (state) => withFields(state, { loadingData: false }),
  'WebOrders/UpdateOrder': (state, { orderId, updateObj }) =>
    withOrders(
      state,
      state.webOrders.map((order) => (order.orderId === orderId ? withFields(order, updateObj) : order)),
    ),
  'WebOrders/DeleteOrder': (state, { orderId }) => withoutOrders(state, [orderId]),
  'WebOrders/ACCEPT_BEGAN': (state, { orderId, acceptance }) =>
    withFields(state, { acceptances: withEntry(state.acceptances, orderId, acceptance) }),
  'WebOrders/ACCEPT_ENDED': (state, { orderId }) =>
    withFields(state, { acceptances: removeKeys(state.acceptances, [orderId]) }),
  'WebOrders/MERGE_BEGAN': (state, { merge }) =>
    withFields(state, { merges: withEntry(state.merges, merge.order.orderId, merge) }),
  'WebOrders/MERGE_ENDED': (state, { orderId }) => withFields(state, { merges: removeKeys(state.merges, [orderId]) }),
  'WebOrders/ORDERS_UNKNOWN': (state, { invoiceNos }) =>
    withFields(state, { unknownOrders: [...state.unknownOrders, ...invoiceNos] }),
  'WebOrders/ORDERS_LOOKED_FOR': (state, { invoiceNos }) =>
    withFields(state, { unknownOrders: state.unknownOrders.filter((each) => !invoiceNos.includes(each)) }),
  'WebOrders/SOCKET_GOT_WEB_ORDER': (state, { order, isInsert }) => {
    // Serves both the check for a late insert and the replacement below, so the two agree on what
    // the same order is.
    const isIt = ({ orderId }: WebOrder) => orderId === order.orderId;
    // Word of a new order may come after it was read and accepted: it would be new again, and never cooked.
    if (isInsert && state.webOrders.some(isIt)) return state;
    // An update for an order that isn't held is appended, just like an insert; one that is held
    // keeps its place in the list.
    return withOrders(state, put(state.webOrders, withInvoiceSummary(order), isIt));
  },
  'WebOrders/SOCKET_DELETE_WEB_ORDER': (state, { orderId }) => withoutOrders(state, [orderId]),
  'WebOrders/SOCKET_DELETE_WEB_ORDERS': (state, { ids }) => withoutOrders(state, ids),

  'WebOrders/LOAD_DINE_MODES': (state, { dineModes }) =>
    withFields(state, { dineModes: mergeUpdatedData(dineModes, state.dineModes, 'dineModeId') }),
  'DELETE/DineModes': (state, { data }) =>
    withFields(state, { dineModes: deleteData(state.dineModes, data ?? [], 'dineModeId') }),

  'WebOrders/SOCKET_UPDATE_DELIVERY_INTERFACE_STATUS': (state, { deliveryPlatformId: deliveryPlatform, isOnline }) =>
    withIntegrations(state, [{ deliveryPlatform, isOnline, isLoadingOnlineStatus: false }]),
  'WebOrders/LOAD_DELIVERY_INTERFACE_STATUS_REQUEST': (state, { deliveryPlatformId: deliveryPlatform }) =>
    withIntegrations(state, [{ deliveryPlatform, isLoadingOnlineStatus: true }]),
  'WebOrders/LOAD_DELIVERY_INTERFACE_STATUS_FAIL': (state, { deliveryPlatformId: deliveryPlatform }) =>
    withIntegrations(state, [{ deliveryPlatform, isLoadingOnlineStatus: false }]),
  // Merged, not replaced, so an online status that came earlier stays unless the payload has that
  // field too.
  LOAD_DELIVERY_INTEGRATIONS_SUCCESS: (state, { payload }) => withIntegrations(state, payload),
  // Loaded integrations are only ever laid over the held ones, so emptying the map here is what
  // lets a dropped platform disappear. Orders, acceptances and merges are left alone, so
  // unfinished work outlives the reload.
  RELOAD_FULL_DATA: (state) => withFields(state, { dineModes: [], integrations: {} }),

  'WebOrders/SET_QR_ORDERS_STATUS': (state, { qrOrdersActive, qrOrdersSuspendedUntil }) =>
    withFields(state, { qrOrdersActive, qrOrdersSuspendedUntil }),
  'WebOrders/SET_SHOW_FINISHED_ORDERS': (state, { showFinishedOrders }) => withFields(state, { showFinishedOrders }),
  'WebOrders/SET_SORTING_BASIS': (state, { sortingBasis }) => withFields(state, { sortingBasis }),
  'WebOrders/SET_WEB_ORDERS_VIEW_TYPE': (state, { viewType }) => withFields(state, { webOrdersViewType: viewType }),
  'WebOrders/SET_PLAY_NOTIFICATION_SOUND': (state, { payload }) =>
    withFields(state, { playNotificationSound: payload }),
  'WebOrders/SET_SHOW_SALEPOINT_NAME': (state, { payload }) => withFields(state, { showSalepointName: payload }),
  'WebOrders/SET_PAID_INVOICE_CLOSE_TRIGGER': (state, { payload }) =>
    withFields(state, { paidInvoiceCloseTrigger: payload }),

  'WebOrders/LOAD_URBANPIPER_STORE_STATUSES': (state, { payload }) =>
    withFields(state, { urbanPiperChannelStatuses: payload }),
  'WebOrders/UPDATE_URBANPIPER_STORE_STATUSES': (state, { payload }) =>
    withFields(state, {
      urbanPiperChannelStatuses: payload.reduce(
        (list, status) => put(list, status, ({ aggregator }) => aggregator === status.aggregator),
        state.urbanPiperChannelStatuses,
      ),
    }),
});
