import { ModuleId } from '@/core/constants/moduleIds';
import type { RootState } from '@/core/store/state';
import { isModuleActive } from '@/features/config/selectors';
import { setting } from '@/features/config/settings';

/** The shop sells visits in advance, and counts them. */
export const areServiceCardsEnabled = (state: RootState): boolean =>
  isModuleActive(state, ModuleId.sportClub) && setting(state, 'enableServCards');
