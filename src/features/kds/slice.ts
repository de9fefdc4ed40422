/*
 * Holds the kitchen's orders and rows, the display's filters and the number of unseen rows. Loads
 * replace the lists, while the hub's messages are laid over them or take orders out; both recount.
 * Status changes made from here alter rows without a recount, so the number follows with the next
 * load, hub message, waiter or change of `showAll`.
 */
import { dequal } from 'dequal/lite';
import type { Reducer } from '@/core/store/reducer';
import { createReducer, withFields } from '@/core/store/reducer';
import { mergeUpdatedData } from '@/core/utils/lists';
import { getUserBasedOrdersRequiringAttention } from './rules/attention';
import { mergeKdsRows, socketRowUpdate, updateOrderRow, updateOrderRows } from './rules/changedRows';
import { GroupBy } from './rules/states';
import type { KdsState } from './types';

/**
 * Until a waiter with a name is known, all rows count, whatever `showAll` says.
 */
const initial: KdsState = {
  kdsOrders: [],
  kdsOrderRows: [],
  loadingData: false,
  userBasedOrdersRequiringAttention: 0,
  filters: {
    showAll: true,
    sortByUpdateTime: false,
    showDeleted: false,
    notifyForCurrentUserOnly: true,
    groupBy: GroupBy.InvoiceNo,
  },
  statuses: [],
  activeWaiter: null,
};

/** The number on the tab follows what comes, and whoever comes. What is being looked at it leaves alone. */
function counted(before: KdsState, fields: Partial<KdsState>): KdsState {
  // The new fields go in first, so that the count sees the new lists and waiter.
  const state = withFields(before, fields);
  const { kdsOrders, kdsOrderRows, filters, activeWaiter } = state;
  const view = { showAll: filters.showAll, showDeleted: filters.showDeleted, currentUser: activeWaiter };
  return withFields(state, {
    userBasedOrdersRequiringAttention: getUserBasedOrdersRequiringAttention(kdsOrders, kdsOrderRows, view),
  });
}

/** A load brings all orders each time: those that are as before stay the same, so that nobody draws or stores them again. */
function keptList<R>(before: readonly R[], loaded: readonly R[]): R[] {
  // Compared place by place, not by id: of [A, B] loaded as [A, C], A stays the held object. A new
  // order in front shifts the rest, and these then count as new.
  const kept = loaded.map((item, at) => (dequal(item, before[at]) ? (before[at] as R) : item));
  // The length has to be checked too: [A] loaded over [A, B] matches in every place and still
  // lacks B.
  const isSame = kept.length === before.length && kept.every((item, at) => item === before[at]);
  return isSame ? (before as R[]) : kept;
}

/**
 * Rows go together with their orders; an unseen one left behind would still count while
 * everybody's rows are shown.
 */
function withoutOrders(state: KdsState, orderIds: readonly number[]): KdsState {
  const gone = new Set(orderIds);
  return counted(state, {
    kdsOrders: state.kdsOrders.filter(({ orderId }) => !gone.has(orderId)),
    kdsOrderRows: state.kdsOrderRows.filter(({ orderId }) => !gone.has(orderId)),
  });
}

export const kdsReducer: Reducer<KdsState> = createReducer(initial, {
  'KDS/LOAD_KDS_ORDERS_REQUEST': (state) => withFields(state, { loadingData: true }),
  'KDS/LOAD_KDS_ORDERS_SUCCESS': (state, { kdsOrders, kdsOrderRows }) =>
    counted(state, {
      kdsOrders: keptList(state.kdsOrders, kdsOrders),
      kdsOrderRows: keptList(state.kdsOrderRows, kdsOrderRows),
      loadingData: false,
    }),
  'KDS/LOAD_KDS_ORDERS_FAIL': (state) => withFields(state, { loadingData: false }),
  'KDS/LOAD_ORDER_STATUSES_SUCCESS': (state, { statuses }) => withFields(state, { statuses }),
  'KDS/SET_FILTER': (state, { filterProperty, value }) => {
    const filters = withFields(state.filters, { [filterProperty]: value });
    // No other filter can change the number: unseen rows pass with or without `showDeleted`, and
    // sorting or grouping adds and removes none.
    return filterProperty === 'showAll' ? counted(state, { filters }) : withFields(state, { filters });
  },

  'KDS/SET_KDS_ORDER_ROW_VIEW_STATUS': (state, { orderId, rowId, viewStatus }) =>
    withFields(state, { kdsOrderRows: updateOrderRow(state.kdsOrderRows, orderId, rowId, { viewStatus }) }),
  'KDS/SET_KDS_ORDER_ROWS_VIEW_STATUS': (state, { rows, viewStatus }) =>
    withFields(state, { kdsOrderRows: updateOrderRows(state.kdsOrderRows, rows, { viewStatus }) }),
  'KDS/UPDATE_KDS_ORDER_ROWS': (state, { rows }) =>
    withFields(state, { kdsOrderRows: mergeKdsRows(state.kdsOrderRows, rows) }),

  'KDS/SOCKET_KDS_INSERT': (state, { kdsOrders, kdsOrderRows }) =>
    counted(state, {
      kdsOrders: mergeUpdatedData(kdsOrders, state.kdsOrders, 'orderId'),
      kdsOrderRows: mergeKdsRows(state.kdsOrderRows, kdsOrderRows),
    }),
  'KDS/SOCKET_UPDATE_ORDER_ROW': (state, { kdsOrderRows }) =>
    counted(state, { kdsOrderRows: socketRowUpdate(state.kdsOrderRows, kdsOrderRows) }),
  'KDS/SOCKET_KDS_DELETE': (state, { orderId }) => withoutOrders(state, [orderId]),
  'KDS/SOCKET_KDS_DELETE_MULTIPLE': (state, { orderIds }) => withoutOrders(state, orderIds),

  'Waiter/SELECT_SUCCESS': (state, { waiter: { firstName, lastName } }) =>
    counted(state, { activeWaiter: { firstName, lastName } }),
});
