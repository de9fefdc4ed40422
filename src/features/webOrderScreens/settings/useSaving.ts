/*
 * Sends one setting under its keyword and tells the caller whether that worked, with a flag for
 * locking the control meanwhile.
 */
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { useDispatch } from '@/core/store/hooks';
import { showToaster } from '@/core/toaster/toaster';
import { ANSWER_TIME_LIMIT, withTimeLimit } from '@/core/utils/timeLimit';
import { setPosConfig } from '@/features/config/operations/posConfig';
import type { PosConfigEntry } from '@/features/config/types';

/** Saves one of the shop's settings; what is shown changes when the back office has it. */
export function useSaving(keyword: string) {
  const dispatch = useDispatch();
  const { run, isRunning } = useRunGuard();
  const save = (value: Pick<PosConfigEntry, 'intValue' | 'booleanValue'>) =>
    run(async () => {
      try {
        // An answer that takes too long counts as a failure, so the control isn't locked for good.
        await withTimeLimit(ANSWER_TIME_LIMIT, () => dispatch(setPosConfig({ keyword, ...value })));
        return true;
      } catch {
        showToaster('labels.webOrders.configUpdateFailed', { type: 'error' });
        // Failure is returned and not thrown, so callers that ignore the result need no catch.
        return false;
      }
    });
  return { save, isSaving: isRunning };
}
