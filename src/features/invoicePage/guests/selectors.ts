import type { RootState } from '@/core/store/state';
import { setting } from '@/features/config/settings';

/** The shop tells the guests at a table apart, unless it says that it doesn't. */
export const selectHasGuestNumbers = (state: RootState): boolean => setting(state, 'enableClientCode');
