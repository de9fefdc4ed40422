import { ModuleId } from '@/core/constants/moduleIds';
import type { RootState } from '@/core/store/state';
import { isModuleActive } from '@/features/config/selectors';
import { setting } from '@/features/config/settings';

/** Whether this till shows the kitchen's orders. It may only send them. */
export const selectHasKitchenDisplay = (state: RootState): boolean =>
  isModuleActive(state, ModuleId.kds) && !setting(state, 'onlySendToKds');

export const selectRowsRequiringAttention = (state: RootState): number => state.kds.userBasedOrdersRequiringAttention;
