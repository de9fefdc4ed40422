import { backgroundExecution } from '@/core/platform/backgroundExecution';
import { perStore } from '@/core/store/holder';
import type { ThunkAction } from '@/core/store/thunk';
import type { TimerId } from '@/core/utils/clock';
import { setting } from '@/features/config/settings';
import { WebOrderDeliveryStatus } from '@/features/webOrders/rules/orderStates';
import { selectWebOrders } from '@/features/webOrders/selectors';
import type { WebOrder } from '@/features/webOrders/types';
import { handleOrderAccept } from './acceptOrder';

const MINUTE = 60_000;

const timer = perStore((): { id?: TimerId } => ({}));

/** One without a readable time waits for somebody's hand. */
const isDue = ({ deliveryStatus, deliveryTime }: WebOrder, minutesBefore: number): boolean => {
  const minuteOfDelivery = Math.floor(Date.parse(deliveryTime ?? '') / MINUTE);
  return (
    deliveryStatus === WebOrderDeliveryStatus.preOrder &&
    minuteOfDelivery - minutesBefore <= Math.floor(Date.now() / MINUTE)
  );
};

/** Who fails is tried again a minute later; what went wrong has been told. */
const acceptThoseDue = (): ThunkAction => (dispatch, getState) => {
  const state = getState();
  const minutesBefore = setting(state, 'PreorderAcceptTime');
  if (!minutesBefore || !state.offline.online) return;
  for (const order of selectWebOrders(state).filter((each) => isDue(each, minutesBefore))) {
    dispatch(handleOrderAccept(order)).catch(() => {});
  }
};

export function stopPreOrdersAutoAccepting(): void {
  backgroundExecution().clock.clearTimeout(timer().id);
  delete timer().id;
}

/** Also on a handheld that lies in somebody's pocket. */
const lookEachMinute = (): ThunkAction => (dispatch) => {
  timer().id = backgroundExecution().clock.setTimeout(() => {
    dispatch(lookEachMinute());
    dispatch(acceptThoseDue());
  }, MINUTE);
};

/** Orders for later go to the kitchen when it is time, at the one till that the back office has chosen. */
export const startPreOrdersAutoAccepting = (): ThunkAction => (dispatch, getState) => {
  stopPreOrdersAutoAccepting();
  const state = getState();
  if (!state.config.shouldAutoAcceptWebOrders || !setting(state, 'PreorderAcceptTime')) return;
  dispatch(lookEachMinute());
};
