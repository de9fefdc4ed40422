import type { ConfigType } from 'dayjs';
import dayjs from 'dayjs';
import { useCallback, useSyncExternalStore } from 'react';
import { CommonInterval } from './commonInterval';

function hasPassed(moment: ConfigType): boolean {
  const time = dayjs(moment || Number.NaN);
  return time.isValid() && !time.isAfter(dayjs());
}

/** Turns true within a second of the moment's coming; a missing or unreadable moment never comes. */
export function useTimeHasPassed(moment: ConfigType): boolean {
  const waitFor = useCallback(
    (changed: () => void) => {
      if (!moment || hasPassed(moment)) return () => {};
      const stop = CommonInterval.subscribe(() => {
        if (!hasPassed(moment)) return;
        stop();
        changed();
      });
      return stop;
    },
    [moment],
  );
  return useSyncExternalStore(waitFor, () => hasPassed(moment));
}
