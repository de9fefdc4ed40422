/** One cashpoint, as the back office tells it. */
export interface PauseStatus {
  cashpointId: number;
  cashpointName?: string | null;
  posPaused: boolean;
  pausedUntil: string | null;
}

/** The end is only shown: a pause lasts until somebody ends it. */
export interface OwnPause {
  paused: boolean;
  pausedUntil: string | null;
}

export interface PosPauseState {
  /** This cashpoint and those that it may pause. */
  statuses: PauseStatus[];
  self: OwnPause;
  fetching: boolean;
  saving: boolean;
  error: boolean;
  lastFetchedAt: string | null;
}

export interface PauseChange {
  posIds: readonly number[];
  posPaused: boolean;
  pausedUntil: string | null;
}

declare module '@/core/store/actions' {
  interface Actions {
    'PosPause/FETCH_REQUEST': object;
    'PosPause/FETCH_SUCCESS': { payload: PauseStatus[]; ownCashpointId: number | null; fetchedAt: string };
    'PosPause/FETCH_OUTDATED': object;
    'PosPause/FETCH_FAIL': object;
    'PosPause/REMOTE_REQUEST': object;
    'PosPause/REMOTE_FAIL': object;
    'PosPause/SET': { payload: PauseChange; ownCashpointId: number | null };
    'PosPause/CLEAR': object;
  }
}

declare module '@/core/store/state' {
  interface RootState {
    posPause: PosPauseState;
  }
}
