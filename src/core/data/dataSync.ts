/*
 * Keeps how far the till's copy of the back office's data has come, and when it was last
 * completed.
 */
import { createReducer, withFields } from '@/core/store/reducer';
import type { DataSyncState } from './types';

const initial: DataSyncState = { maxRowVer: null, dataLoaded: false, dataLoadTime: null };

export const dataSyncReducer = createReducer(initial, {
  GET_MAX_ROW_VERSION: (state, { rowVersion }) => withFields(state, { maxRowVer: rowVersion }),
  // From version 0 the loaders fetch everything again.
  RELOAD_FULL_DATA: (state) => withFields(state, { maxRowVer: 0, dataLoaded: false }),
  'App/DATA_DOWNLOAD_SUCCESS': (state, { time }) => withFields(state, { dataLoaded: true, dataLoadTime: time }),
});
