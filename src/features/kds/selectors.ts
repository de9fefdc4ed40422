import { ModuleId } from '@/core/constants/moduleIds';
import type { RootState } from '@/core/store/state';
import { isModuleActive } from '@/features/config/selectors';

/** Whether this till shows the kitchen's orders. It may only send them. */
export const selectHasKitchenDisplay = (state: RootState): boolean =>
  isModuleActive(state, ModuleId.kds) && !state.config.posConfigV2.onlySendToKds?.intValue;

export const selectRowsRequiringAttention = (state: RootState): number => state.kds.userBasedOrdersRequiringAttention;
