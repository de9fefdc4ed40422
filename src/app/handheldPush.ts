import { TOPWISE_MANUFACTURERS } from '@/core/constants/codes';
import { addPosLog } from '@/core/log/appLogger';
import { deviceService } from '@/core/platform/deviceService';
import type { PushedPayload } from '@/core/platform/pushClient';
import { pushClient } from '@/core/platform/pushClient';
import { store } from '@/core/store/holder';
import type { ThunkAction } from '@/core/store/thunk';
import { selectIsLoggedIn } from '@/features/auth/selectors';
import { setting } from '@/features/config/settings';
import { addNotification } from '@/features/notifications/actions';
import { openNotification } from '@/features/notifications/operations/openNotification';
import { NotificationCategory } from '@/features/notifications/types';
import { isForSomebodyElse, pushTopic } from './pushMessages';

const ICON = 'ic_notification';
const ALL_TOPICS = '*';

/** Where the till draws the bar above its screens itself, messages stand in a list of its own: a strip has none. */
const hasOwnList = async (): Promise<boolean> =>
  !store.getState().localConfig.statusBubbleVisible &&
  TOPWISE_MANUFACTURERS.includes(await deviceService().manufacturer());

async function show(payload: Record<string, unknown>): Promise<void> {
  const title = String(payload.title);
  const message = String(payload.body || title);
  if (!(await hasOwnList())) pushClient()?.notify(title, message, payload);
  else store.dispatch(addNotification({ id: Math.floor(Date.now() / 1000), title, message, metadata: payload }));
}

function handleMessage(payload: PushedPayload): void {
  if (typeof payload === 'string') {
    void addPosLog(`Faulty Pushy notification received: ${payload}`);
    return;
  }
  if (!payload?.title) {
    void addPosLog(`Pushy notification is missing title: ${JSON.stringify(payload)}`);
    return;
  }
  // A log-out without a network could tell nobody.
  if (!selectIsLoggedIn(store.getState())) return;
  if (payload.category === NotificationCategory.kds && isForSomebodyElse(payload)) return;
  show(payload).catch((error) => console.warn('A message was not shown:', error));
}

function handlePress(payload: PushedPayload): void {
  if (typeof payload !== 'string') store.dispatch(openNotification(payload.category));
}

/** The company pays for this service by the device. */
const register = (): ThunkAction<Promise<unknown>> => async (_dispatch, getState) =>
  setting(getState(), 'pushyActive') ? pushClient()?.register() : undefined;

const quietly = (work: Promise<unknown> | undefined): Promise<void> =>
  Promise.resolve(work).then(
    () => {},
    (error) => console.warn('Pushy:', error),
  );

export const registerForPushMessages = (): ThunkAction<Promise<void>> => async (dispatch) => {
  pushClient()?.listen(ICON, { message: handleMessage, press: handlePress });
  await quietly(dispatch(register()));
};

export const leavePushTopics = (): Promise<void> => quietly(pushClient()?.unsubscribe(ALL_TOPICS));

/** After each load: what the till has may have changed, and with it what it wants to hear of. */
export const renewPushTopic = (): ThunkAction => (dispatch, getState) => {
  const client = pushClient();
  if (!client) return;
  const subscribe = async (): Promise<void> => {
    await dispatch(register());
    const topic = pushTopic(getState());
    if (topic && (await client.isRegistered())) await client.subscribe(topic);
  };
  void leavePushTopics().then(() => quietly(subscribe()));
};
