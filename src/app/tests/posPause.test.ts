import dayjs from 'dayjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { provideService } from '@/core/services';
import type { Store } from '@/core/store/holder';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { fetchCashpointStatuses, pauseCashpoints, resumeOwnCashpoint } from '@/features/posPause/operations/pause';
import { isOwnPosPaused, selectPausedPosCount } from '@/features/posPause/selectors';
import type { RunningBackOffice } from '../../../backoffice/server';
import { startTill } from '../testing/startTill';

let office: RunningBackOffice;
let till: Store;
let stop: () => Promise<void>;

beforeEach(async () => {
  ({ office, till, stop } = await startTill());
  till.dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data: { enablePOSPause: { booleanValue: true } } });
  till.dispatch({ type: 'Waiter/SELECT_SUCCESS', waiter: { vxUserId: 11, userRights: {} } });
});
afterEach(() => stop());

const waiter = () => till.getState().waiter.activeWaiter;
const isPausedThere = (id: number) => office.tables.get('cashpoints', id)?.posPaused;

test('a till that pauses takes no bill, frees the open one and lets the waiter go; the office hears of it', async () => {
  const leave = vi.fn();
  const takeBack = provideService('leaveInvoicePage', leave);
  const end = dayjs().add(20, 'minute');
  await till.dispatch(pauseCashpoints([], end));
  takeBack();
  expect([leave.mock.calls, waiter(), isOwnPosPaused(till.getState())]).toEqual([[['/users']], null, true]);
  await expect(till.dispatch(addInvoice(null, 11))).rejects.toThrow('POS is paused');
  const sent = () => till.getState().offline.outbox.map(({ meta }) => meta.offline.effect);
  const pausedUntil = end.format('YYYY-MM-DDTHH:mm:ss');
  expect(sent()).toMatchObject([{ url: 'v2/Cashpoint/Status', body: { posPaused: true, pausedUntil } }]);
  await till.dispatch(resumeOwnCashpoint());
  expect(sent().at(-1)).toMatchObject({ body: { posPaused: false, pausedUntil: null } });
});

test('a list that was asked for before the pause does not undo it', async () => {
  office.disturbances.add('GET v2/Cashpoint/Status', { kind: 'slow', milliseconds: 200 }, 1);
  const load = till.dispatch(fetchCashpointStatuses());
  await till.dispatch(pauseCashpoints([]));
  await load;
  expect(till.getState().posPause).toMatchObject({ fetching: false, self: { paused: true } });
});

test('nor does it undo the pause of another', async () => {
  await till.dispatch(fetchCashpointStatuses());
  office.disturbances.add('GET v2/Cashpoint/Status', { kind: 'late', milliseconds: 200 }, 1);
  const load = till.dispatch(fetchCashpointStatuses());
  await till.dispatch(pauseCashpoints([2]));
  await load;
  expect(selectPausedPosCount(till.getState())).toBe(1);
});

test('others that cannot be told go on, and this till is paused all the same', async () => {
  await till.dispatch(fetchCashpointStatuses());
  office.disturbances.add('POST v2/Cashpoint/Status', { kind: 'cutBefore' }, 1);
  await expect(till.dispatch(pauseCashpoints([1, 2]))).rejects.toThrow();
  expect([waiter(), isOwnPosPaused(till.getState()), selectPausedPosCount(till.getState())]).toEqual([null, true, 1]);
  expect(isPausedThere(2)).toBeFalsy();
  expect(till.getState().posPause).toMatchObject({ saving: false, error: true });
});
