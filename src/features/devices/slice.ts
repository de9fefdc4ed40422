import { createReducer, withFields } from '@/core/store/reducer';
import { deleteData, mergeUpdatedData } from '@/core/utils/lists';
import { completeDevice } from './rules/completeDevice';
import { reconcileLastReceiptPrinterRowId } from './rules/printers';
import type { Device, DevicesState } from './types';

const initial: DevicesState = { list: [], lastReceiptPrinterRowId: null };

const withList = (state: DevicesState, list: Device[]): DevicesState =>
  withFields(state, {
    list,
    lastReceiptPrinterRowId: reconcileLastReceiptPrinterRowId(list, state.lastReceiptPrinterRowId),
  });

export const devicesReducer = createReducer<DevicesState>(initial, {
  // Older records leave out what is usual; their printers print all the same.
  'Devices/LOAD_SUCCESS': (state, { data }) =>
    withList(state, mergeUpdatedData(data.map(completeDevice), state.list, 'rowId', 'rowId')),
  'DELETE/Devices': (state, { data }) => withList(state, deleteData(state.list, data ?? [], 'rowId')),
  'Devices/UPDATE_DEVICE': (state, { device }) => {
    const held = state.list.find(({ deviceId }) => deviceId === device.deviceId);
    return held
      ? withList(
          state,
          state.list.map((each) => (each === held ? device : each)),
        )
      : state;
  },
  // A load may have brought it before the answer to its adding came.
  'Devices/ADD_DEVICE': (state, { device }) =>
    withList(state, [...deleteData(state.list, [device.rowId], 'rowId'), device]),
  'Devices/DELETE_DEVICE': (state, { rowId }) => withList(state, deleteData(state.list, [rowId], 'rowId')),
  'Devices/SET_LAST_RECEIPT_PRINTER_ROW_ID': (state, { rowId }) =>
    withFields(state, { lastReceiptPrinterRowId: reconcileLastReceiptPrinterRowId(state.list, rowId) }),
  RELOAD_FULL_DATA: () => initial,
});
