import type { OwnPause, PauseStatus } from '../types';

/** The back office lists the asking cashpoint first, should its id be unknown here. */
export const ownStatus = (statuses: readonly PauseStatus[], ownId: number | null): PauseStatus | null =>
  statuses.find(({ cashpointId }) => cashpointId === ownId) ?? statuses[0] ?? null;

export function ownPause(statuses: readonly PauseStatus[], ownId: number | null): OwnPause {
  const own = ownStatus(statuses, ownId);
  return own?.posPaused ? { paused: true, pausedUntil: own.pausedUntil ?? null } : { paused: false, pausedUntil: null };
}

export const getPosDisplayName = ({ cashpointName, cashpointId }: PauseStatus): string =>
  cashpointName || `#${cashpointId}`;
