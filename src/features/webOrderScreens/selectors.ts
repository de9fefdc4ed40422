import { ModuleId } from '@/core/constants/moduleIds';
import type { RootState } from '@/core/store/state';
import { isModuleActive } from '@/features/config/selectors';
import { OrderDeliveryPlatform } from '@/features/webOrders/rules/deliveryPlatforms';

/** One that was never asked counts as open. */
export const selectIsPlatformOnline = ({ webOrders }: RootState, platform: number): boolean =>
  platform === OrderDeliveryPlatform.QR_TABLE
    ? webOrders.qrOrdersActive
    : (webOrders.integrations[platform]?.isOnline ?? true);

export const selectHasQrOrders = (state: RootState): boolean =>
  isModuleActive(state, ModuleId.vx5MobileOrder) || isModuleActive(state, ModuleId.onlineMenus);
