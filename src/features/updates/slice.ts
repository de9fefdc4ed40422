import { createReducer, withFields } from '@/core/store/reducer';
import type { AppUpdatesState } from './types';

const initial: AppUpdatesState = {
  checking: false,
  updateAvailable: false,
  updateDownloaded: false,
  dismissed: false,
  installOnNextStart: false,
  updateTrackInfo: null,
  latestVersion: null,
  error: null,
};

export const appUpdatesReducer = createReducer(initial, {
  'AppUpdates/CHECK_REQUEST': (state) => withFields(state, { checking: true, error: null }),
  'AppUpdates/SET_TRACK_INFO': (state, { updateTrackInfo }) => withFields(state, { updateTrackInfo }),
  'AppUpdates/UPDATE_AVAILABLE': (state, { latestVersion }) =>
    withFields(state, {
      checking: false,
      updateAvailable: true,
      latestVersion: latestVersion || state.latestVersion,
    }),
  'AppUpdates/UPDATE_NOT_AVAILABLE': (state) => withFields(state, { checking: false, updateAvailable: false }),
  'AppUpdates/UPDATE_DOWNLOADED': (state, { latestVersion }) =>
    withFields(state, { updateDownloaded: true, latestVersion: latestVersion || state.latestVersion }),
  'AppUpdates/UPDATE_ERROR': (state, { error }) =>
    withFields(state, { checking: false, updateAvailable: false, updateDownloaded: false, error }),
  'AppUpdates/SET_INSTALL_ON_NEXT_START': (state) => withFields(state, { installOnNextStart: true, dismissed: true }),
  RELOAD_FULL_DATA: () => initial,
});
