import { messageOf } from '@/core/api/errors';
import { sendWrite } from '@/core/api/fetchData';
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import { hostApi } from '@/core/platform/hostApi';
import { store } from '@/core/store/holder';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { selectIsLoggedIn } from '@/features/auth/selectors';
import { selectHasKitchenDisplay } from '@/features/kds/selectors';
import { openNotification } from '@/features/notifications/operations/openNotification';
import { NotificationCategory } from '@/features/notifications/types';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { selectIsWebSaleAvailable } from '@/features/webOrders/selectors';
import type { NotificationAction, PushMessage } from '../../desktop/bridge/records';

/** By which the back office reaches this device. */
let token: string | null = null;
/** Nothing has said yet what this till has: rather a message too many. */
let isLoaded = false;

const isWanted = (has: (state: RootState) => boolean): boolean => !isLoaded || has(store.getState());

const register = async (): Promise<void> => {
  try {
    if (token) await sendWrite('post', 'Push/Topics/Subscribe', { fcmToken: token });
  } catch (error) {
    void addPosErrorLog(`[FCM] Error subscribing to topic: ${messageOf(error)}`);
  }
};

/** Also of a company that was there before a restart: its orders are none of the next one's business. */
export async function withdrawPushToken(): Promise<void> {
  try {
    if (token) await sendWrite('post', 'Push/Topics/Unsubscribe', { fcmToken: token });
  } catch (error) {
    void addPosErrorLog(`[FCM] Error unsubscribing from topic: ${messageOf(error)}`);
  }
}

/** The company and its space, all of whose devices hear the same; nothing for a till that wants to hear of nothing. */
export function pushTopic(state: RootState): string | null {
  const { sharedSpaceId } = state.cashpoint.assigned ?? {};
  const { companyCode } = state.auth.user ?? {};
  const wantsMessages = selectIsWebSaleAvailable(state) || selectHasKitchenDisplay(state);
  return sharedSpaceId && companyCode && wantsMessages ? `${companyCode}_${sharedSpaceId}` : null;
}

/** After each load: what the till has may have changed, and with it what it wants to hear of. */
export const renewPushToken = (): ThunkAction => (_dispatch, getState) => {
  const state = getState();
  isLoaded = true;
  void withdrawPushToken().then(() => (pushTopic(state) ? register() : undefined));
};

/** Kitchens may want to tell each waiter of their own dishes only. */
export function isForSomebodyElse({ vxUserName }: Record<string, unknown>): boolean {
  const state = store.getState();
  const { firstName, lastName } = selectActiveWaiter(state) ?? {};
  return state.kds.filters.notifyForCurrentUserOnly && vxUserName !== `${firstName}\t${lastName}`;
}

const notify = (title: unknown, body: unknown, action?: NotificationAction): void => {
  if (!title || !body) return;
  const notification = { title: String(title), body: String(body), ...(action && { action }) };
  hostApi?.pushNotifications.showLocalNotification(notification).catch((error) => console.warn(error));
};

function handleMessage(message: PushMessage): void {
  // A log-out without a network could tell nobody.
  if (!selectIsLoggedIn(store.getState())) return;
  const { notification, data = {} } = message;
  const { category, title, body, invoice } = data;
  if (notification?.title) notify(notification.title, notification.body);
  else if (!category) void addPosLog(`[FCM] Unknown remote message payload: ${JSON.stringify(message)}`);
  else if (category === NotificationCategory.kds) {
    if (isWanted(selectHasKitchenDisplay) && !isForSomebodyElse(data)) notify(title, body, { type: category, invoice });
  } else if (category === NotificationCategory.sharedOrders) {
    if (isWanted(selectIsWebSaleAvailable)) notify(title, title, { type: category, invoice });
  } else void addPosLog(`[FCM] Unknown remote message category: ${JSON.stringify(message)}`);
}

/** Listens to what the host receives while the page stands. Gives the function that ends it. */
export function receivePushMessages(): () => void {
  const push = hostApi?.pushNotifications;
  if (!push) return () => {};
  push.onToken((next) => {
    const isNew = token !== null && token !== next;
    token = next;
    if (isNew && isLoaded && pushTopic(store.getState())) void register();
  });
  push.onMessage(handleMessage);
  push.onError((error) => void addPosLog(`[FCM] main process error: ${error}`));
  push.onNotificationClick(({ type }) => store.dispatch(openNotification(type)));
  push.start().then(
    (first) => {
      token = first ?? token;
    },
    (error) => void addPosErrorLog(`[FCM] start failed: ${messageOf(error)}`),
  );
  return () => {
    push.removeAllListeners();
    push.stop().catch((error) => console.warn(error));
  };
}
