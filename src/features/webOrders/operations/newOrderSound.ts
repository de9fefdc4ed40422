import type { ThunkAction } from '@/core/store/thunk';
import { setting } from '@/features/config/settings';
import { playNotificationSound } from '@/features/notifications/operations/sound';
import { isNewOrder } from '../rules/orderKinds';
import { selectWebOrders, shouldPlayNotificationSound } from '../selectors';

/** Sounds until nobody waits any more, as far as the shop wants to hear it. */
export const playNotificationSoundOnNewOrder = (): ThunkAction => (_dispatch, getState) => {
  if (!shouldPlayNotificationSound(getState())) return;
  void playNotificationSound({
    repeatInterval: setting(getState(), 'webOrderNotificationInterval'),
    shouldRepeatNotification: () =>
      shouldPlayNotificationSound(getState()) && selectWebOrders(getState()).some(isNewOrder),
  });
};
