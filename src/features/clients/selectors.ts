import { ModuleId } from '@/core/constants/moduleIds';
import type { RootState } from '@/core/store/state';
import { isModuleActive } from '@/features/config/selectors';
import { setting } from '@/features/config/settings';

/** A till where clients and their cards are known. */
export const isCRMEnabled = (state: RootState): boolean =>
  isModuleActive(state, ModuleId.crm) && setting(state, 'enableClients');
