import type { RootState } from '@/core/store/state';
import { setting } from '@/features/config/settings';
import { nameOf } from '@/features/kds/rules/extendedRows';
import { selectActiveWaiter } from '@/features/waiter/selectors';

/** Whose rows the waiter may mark: those of nobody and their own, or all. */
export const mayMark = (state: RootState, vxUserName: string | undefined): boolean => {
  const waiter = selectActiveWaiter(state);
  if (!waiter) return false;
  return setting(state, 'allUserModifyKds') || !vxUserName || vxUserName === nameOf(waiter);
};
