/*
 * Keeps the tables, the room plans and the user's last choices about them in the store. Loads are
 * combined with what is already held, using the id named in each call, and the delete actions take
 * entries out by the same kind of id. A delete without data passes an empty list of ids.
 */
import { removeKeysFromDataArray, updateDataArray } from '@/core/data/keyedLists';
import { createReducer, withFields } from '@/core/store/reducer';
import { deleteData, mergeUpdatedData, mergeUpdatedObject, removeKeys } from '@/core/utils/lists';
import type { TablesState } from './types';

/**
 * Also the state after a wipe or a full reload, so a new field needs its empty value here.
 */
const initial: TablesState = {
  list: [],
  tableMedia: {},
  floorPlans: [],
  tablesOnPlan: {},
  newInvoiceViaPlan: false,
  openInvoicesOnPlan: false,
  selectedFloorPlanId: null,
};

/** The tables, and how they stand in their rooms. */
export const tablesReducer = createReducer<TablesState>(initial, {
  LOAD_TABLES_SUCCESS: (state, { data }) => withFields(state, { list: mergeUpdatedData(data, state.list, 'tableId') }),
  LOAD_TABLE_MEDIA_SUCCESS: (state, { tableMedia }) =>
    withFields(state, { tableMedia: mergeUpdatedObject(tableMedia, state.tableMedia) }),
  LOAD_FLOOR_PLANS_SUCCESS: (state, { floorPlans }) =>
    withFields(state, { floorPlans: mergeUpdatedData(floorPlans, state.floorPlans, 'planId', 'orderNo') }),
  LOAD_TABLES_ON_PLAN_SUCCESS: (state, { tablesOnPlan }) =>
    withFields(state, { tablesOnPlan: updateDataArray(tablesOnPlan, state.tablesOnPlan, 'id', 'id') }),

  'DELETE/Tables': (state, { data }) => withFields(state, { list: deleteData(state.list, data ?? [], 'tableId') }),
  'DELETE/TableMedia': (state, { data }) =>
    withFields(state, { tableMedia: removeKeys(state.tableMedia, (data ?? []) as number[]) }),
  'DELETE/TablesOnPlan': (state, { data }) =>
    withFields(state, { tablesOnPlan: removeKeysFromDataArray(state.tablesOnPlan, data ?? [], 'id') }),
  'DELETE/TablePlans': (state, { data }) =>
    withFields(state, { floorPlans: deleteData(state.floorPlans, data ?? [], 'planId') }),

  // The one setter whose payload field, `viaPlan`, is named differently from the state field it
  // fills.
  SET_NEW_INVOICE_VIA_PLAN: (state, { viaPlan }) => withFields(state, { newInvoiceViaPlan: viaPlan }),
  SET_OPEN_INVOICES_ON_PLAN: (state, { openInvoicesOnPlan }) => withFields(state, { openInvoicesOnPlan }),
  SET_SELECTED_PLAN: (state, { selectedFloorPlanId }) => withFields(state, { selectedFloorPlanId }),
  // Clears the user's choices and the selected plan too, not just the loaded data.
  RELOAD_FULL_DATA: () => initial,
  WIPE_tables: () => initial,
});
