/*
 * Loads the list once on mount and again on each call of `load`, and keeps only what the newest
 * run brings. Each run draws its own check from `starts`, so a slow earlier answer can't replace a
 * later one or end its loading state.
 */
import { useCallback, useEffect, useState } from 'react';
import { addPosErrorLog } from '@/core/log/appLogger';
import { latest } from '@/core/utils/latest';
import type { CheckIn } from './checkIns';
import { handleGetForusCheckIns } from './checkIns';

/** The partner's guests who are here now. A list that can't be read leaves the last one. */
export function useCheckIns() {
  const [checkIns, setCheckIns] = useState<readonly CheckIn[]>([]);
  const [isLoading, setLoading] = useState(false);
  const [starts] = useState(latest);
  const load = useCallback(async () => {
    const isLatest = starts();
    setLoading(true);
    try {
      const found = await handleGetForusCheckIns();
      if (isLatest()) setCheckIns(found);
    } catch (error) {
      void addPosErrorLog(`The partner's check-ins were not read: ${error}`);
    } finally {
      if (isLatest()) setLoading(false);
    }
  }, [starts]);
  useEffect(() => {
    void load();
    // Starting one more turn on unmount outdates the run that is still open, so its answer sets no
    // state.
    return () => void starts();
  }, [load, starts]);
  return { checkIns, isLoading, load };
}
