/*
 * Holds the pause statuses, this till's own pause and the flags of running requests. A fetch
 * replaces the list, while PosPause/SET patches the cashpoints it names and ends saving. Fetching
 * and saving have separate flags but share one error flag, which the start of either clears.
 */
import { createReducer, withFields } from '@/core/store/reducer';
import { ownPause } from './rules/statuses';
import type { PauseChange, PauseStatus, PosPauseState } from './types';

const initial: PosPauseState = {
  statuses: [],
  self: { paused: false, pausedUntil: null },
  fetching: false,
  saving: false,
  error: false,
  lastFetchedAt: null,
};

/** A record that isn't paused has no end. */
const withPause = (status: PauseStatus, { posPaused, pausedUntil }: PauseChange): PauseStatus => ({
  ...status,
  posPaused,
  pausedUntil: posPaused ? pausedUntil : null,
});

/**
 * Applies one change to every listed cashpoint it names and leaves the other records as the same
 * objects.
 */
function withChange(state: PosPauseState, change: PauseChange, ownId: number | null): PosPauseState {
  const { posIds, posPaused, pausedUntil } = change;
  const statuses = state.statuses.map((status) =>
    posIds.includes(status.cashpointId) ? withPause(status, change) : status,
  );
  // When the change names this till, its own pause comes from the change itself, so it takes
  // effect even if the list has no record of it: with own id 7, posIds [7] and an empty list, self
  // is still paused. Otherwise it is derived from the patched list.
  const isOwn = ownId !== null && posIds.includes(ownId);
  const self = isOwn ? { paused: posPaused, pausedUntil: posPaused ? pausedUntil : null } : ownPause(statuses, ownId);
  return { ...state, statuses, self, saving: false };
}

export const posPauseReducer = createReducer(initial, {
  'PosPause/FETCH_REQUEST': (state) => withFields(state, { fetching: true, error: false }),
  'PosPause/FETCH_SUCCESS': (state, { payload, ownCashpointId, fetchedAt }) => ({
    ...state,
    statuses: payload.map((status) => withPause(status, { ...status, posIds: [] })),
    self: ownPause(payload, ownCashpointId),
    lastFetchedAt: fetchedAt,
    fetching: false,
    error: false,
  }),
  'PosPause/FETCH_OUTDATED': (state) => withFields(state, { fetching: false }),
  'PosPause/FETCH_FAIL': (state) => withFields(state, { fetching: false, error: true }),
  'PosPause/REMOTE_REQUEST': (state) => withFields(state, { saving: true, error: false }),
  'PosPause/REMOTE_FAIL': (state) => withFields(state, { saving: false, error: true }),
  'PosPause/SET': (state, { payload, ownCashpointId }) => withChange(state, payload, ownCashpointId),
  'PosPause/CLEAR': () => initial,
});
