import { ModuleId } from '@/core/constants/moduleIds';
import type { RootState } from '@/core/store/state';
import { getConfigCaseInsensitive } from '@/core/utils/config';
import { isModuleActive } from '@/features/config/selectors';

/** A till where clients and their cards are known. */
export const isCRMEnabled = (state: RootState): boolean =>
  isModuleActive(state, ModuleId.crm) && !!getConfigCaseInsensitive(state.config.config, 'EnableClients').intValue;
