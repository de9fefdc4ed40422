import { useCallback, useEffect } from 'react';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { fetchCashpointStatuses, pauseCashpoints, resumeCashpoints } from './operations/pause';
import { selectOwnCashpointId, selectPauseStatuses } from './selectors';
import type { PauseStatus } from './types';

interface PosPause {
  statuses: readonly PauseStatus[];
  ownCashpointId: number | null;
  loading: boolean;
  saving: boolean;
  refresh: () => void;
  pause: (ids: readonly number[], end: string | null) => Promise<void>;
  resume: (ids: readonly number[]) => Promise<void>;
}

/** Reads who is paused when it starts, and each time the back office can be reached again. */
export function usePosPause(): PosPause {
  const dispatch = useDispatch();
  const isOnline = useSelector((state) => state.offline.online);
  const refresh = useCallback(() => {
    dispatch(fetchCashpointStatuses()).catch(() => {});
  }, [dispatch]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: asks anew with each change of the connection
  useEffect(refresh, [refresh, isOnline]);
  return {
    statuses: useSelector(selectPauseStatuses),
    ownCashpointId: useSelector(selectOwnCashpointId),
    loading: useSelector((state) => state.posPause.fetching),
    saving: useSelector((state) => state.posPause.saving),
    refresh,
    pause: (ids, end) => dispatch(pauseCashpoints(ids, end)),
    resume: (ids) => dispatch(resumeCashpoints(ids)),
  };
}
