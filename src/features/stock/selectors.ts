import type { RootState } from '@/core/store/state';
import { selectActiveWaiter, selectSuperUser } from '@/features/waiter/selectors';
import type { WriteOffDraft } from './types';

export const selectWriteOffDraft = (state: RootState): WriteOffDraft => state.writeOff.draft;

export const hasWriteOffDraft = (state: RootState): boolean => selectWriteOffDraft(state).touched;

/** The store that this till sells from. */
export const selectDefaultStoreId = (state: RootState): number | null => state.cashpoint.config.posStoreId || null;

/** Whoever writes off: a manager who has stepped in, else the waiter. */
export const selectWriteOffUserId = (state: RootState): number | null =>
  (selectSuperUser(state) ?? selectActiveWaiter(state))?.vxUserId ?? null;
