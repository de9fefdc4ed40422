/*
 * Reads the pause state for the rest of the app: whether the feature is on, the list of statuses,
 * and this till's own pause. The own id picks the own record out of the list, and what remains are
 * the self-service cashpoints. Selectors that build arrays are memoised, the others return stored
 * values or primitives.
 */
import { createSelector } from 'reselect';
import type { RootState } from '@/core/store/state';
import { selectCashpointId } from '@/features/cashpoint/selectors';
import { setting } from '@/features/config/settings';
import { ownStatus } from './rules/statuses';
import type { OwnPause, PauseStatus } from './types';

export const isPosPauseEnabled = (state: RootState): boolean => setting(state, 'enablePOSPause');

/**
 * The configured id steps in only for null or undefined, so an id of 0 would be kept.
 */
export const selectOwnCashpointId = (state: RootState): number | null =>
  selectCashpointId(state) ?? state.cashpoint.config.cashpointId ?? null;

export const selectPauseStatuses = (state: RootState): readonly PauseStatus[] => state.posPause.statuses;

const selectOwnPauseStatus = (state: RootState): PauseStatus | null =>
  ownStatus(selectPauseStatuses(state), selectOwnCashpointId(state));

/**
 * Compares by reference, so the own record has to be the very object from the list. When there is
 * no own record, all statuses remain.
 */
const selectSelfServiceStatuses = createSelector(
  [selectPauseStatuses, selectOwnPauseStatus],
  (statuses, own): readonly PauseStatus[] => statuses.filter((status) => status !== own),
);

/**
 * Keeps returning the same array until its input changes, which spares subscribers a render.
 */
export const selectPausedSelfServiceStatuses = createSelector(
  [selectSelfServiceStatuses],
  (statuses): readonly PauseStatus[] => statuses.filter(({ posPaused }) => posPaused),
);

export const selectPausedPosCount = (state: RootState): number =>
  selectPauseStatuses(state).filter(({ posPaused }) => posPaused).length;

/** The back office hasn't heard yet that this till was paused, or goes on. */
export const hasPendingOwnPauseWrite = ({ offline }: RootState): boolean =>
  offline.outbox.some(({ type }) => type === 'PosPause/SET');

export const selectOwnPauseDisplay = (state: RootState): OwnPause => state.posPause.self;

/**
 * With the setting off, a pause that is still in the state doesn't count.
 */
export const isOwnPosPaused = (state: RootState): boolean => isPosPauseEnabled(state) && state.posPause.self.paused;
