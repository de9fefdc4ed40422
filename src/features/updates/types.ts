/** Where a kind of till gets its versions from. */
export interface UpdateTrack {
  trackName?: string;
  /** The installer's feed. */
  trackUrl?: string;
}

export interface TempUpdateTrack extends UpdateTrack {
  /** The last day on which it is followed. */
  trackExp?: string | null;
}

export interface UpdateTrackInfo {
  updateTrack?: UpdateTrack | null;
  tempTrack?: TempUpdateTrack | null;
}

export interface AppUpdatesState {
  checking: boolean;
  updateAvailable: boolean;
  updateDownloaded: boolean;
  /** Set aside by the user. */
  dismissed: boolean;
  installOnNextStart: boolean;
  updateTrackInfo: UpdateTrackInfo | null;
  latestVersion: string | null;
  error: string | null;
}

declare module '@/core/store/actions' {
  interface Actions {
    'AppUpdates/CHECK_REQUEST': object;
    'AppUpdates/SET_TRACK_INFO': { updateTrackInfo: UpdateTrackInfo | null };
    'AppUpdates/UPDATE_AVAILABLE': { latestVersion: string | null };
    'AppUpdates/UPDATE_NOT_AVAILABLE': object;
    'AppUpdates/UPDATE_DOWNLOADED': { latestVersion: string | null };
    'AppUpdates/UPDATE_ERROR': { error: string };
    'AppUpdates/SET_INSTALL_ON_NEXT_START': object;
  }
}

declare module '@/core/store/state' {
  interface RootState {
    appUpdates: AppUpdatesState;
  }
}
