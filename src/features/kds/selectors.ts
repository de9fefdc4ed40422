import { ModuleId } from '@/core/constants/moduleIds';
import type { RootState } from '@/core/store/state';
import { isModuleActive } from '@/features/config/selectors';
import { setting } from '@/features/config/settings';

/** Whether this till shows the kitchen's orders. It may only send them. */
export const selectHasKitchenDisplay = (state: RootState): boolean =>
  isModuleActive(state, ModuleId.kds) && !setting(state, 'onlySendToKds');

/** Guests may read on the wall how far the kitchen is, also where the till itself only sends to it. */
export const selectNeedsKitchenOrders = (state: RootState): boolean =>
  selectHasKitchenDisplay(state) || setting(state, 'enableQDS');

export const selectRowsRequiringAttention = (state: RootState): number => state.kds.userBasedOrdersRequiringAttention;
