import { ModuleId } from '@/core/constants/moduleIds';
import type { RootState } from '@/core/store/state';
import { timeToSecond } from '@/core/utils/timeStamps';
import { nextTimeOfDay } from '@/core/utils/wallClock';
import { isModuleActive } from '@/features/config/selectors';
import { OrderDeliveryPlatform } from '@/features/webOrders/rules/deliveryPlatforms';

/** One that was never asked counts as open. */
export const selectIsPlatformOnline = ({ webOrders }: RootState, platform: number): boolean =>
  platform === OrderDeliveryPlatform.QR_TABLE
    ? webOrders.qrOrdersActive
    : (webOrders.integrations[platform]?.isOnline ?? true);

/** When guests can order again that staff have sent away for today: the start of the shop's next day. */
export function suspensionEnd({ config }: RootState, now = new Date()): string {
  const entry = config.vx4000Config.find(({ keyword }) => keyword?.toLowerCase() === 'daystart');
  return timeToSecond(nextTimeOfDay(entry?.textValue, now).getTime());
}

export const selectHasQrOrders = (state: RootState): boolean =>
  isModuleActive(state, ModuleId.vx5MobileOrder) || isModuleActive(state, ModuleId.onlineMenus);
