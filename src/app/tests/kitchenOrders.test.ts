import { afterEach, beforeEach, expect, test } from 'vitest';
import type { Store } from '@/core/store/holder';
import type { ThunkAction } from '@/core/store/thunk';
import { sendToKDS, setFilter } from '@/features/kds/actions';
import { getOrderStatuses, loadKDSOrders } from '@/features/kds/operations/loads';
import { selectRowsRequiringAttention } from '@/features/kds/selectors';
import type { KdsSendRecord } from '@/features/kds/types';
import type { RunningBackOffice } from '../../../backoffice/server';
import { hubListeners } from '../hubMessages';
import { senders } from '../outbox';
import { startTill } from '../testing/startTill';

let office: RunningBackOffice;
let till: Store;
let stop: () => Promise<void>;

beforeEach(async () => {
  ({ office, till, stop } = await startTill());
});

afterEach(() => stop());

function hear(action: string, content: unknown): void {
  const answer = hubListeners.find(({ event }) => event === 'KDS')?.handle({ action, content });
  till.dispatch(answer as unknown as ThunkAction);
}

const order = (orderId: number, vxUserName: string) => ({
  orderId,
  invoice: orderId,
  vxUserName,
  addedTime: '2026-12-31T18:00:00+02:00',
  kitchenPrinterId: 1,
  salepointId: 1,
});
const row = (orderId: number) => ({
  orderId,
  rowId: 1,
  invRowId: 1,
  invoice: orderId,
  productName: 'Soup',
  quantity: 1,
  statusId: 1,
  viewStatus: 0,
  addedTime: '2026-12-31T18:00:00+02:00',
});

test('the waiter is told of what the kitchen has, and of their own when they want no more', async () => {
  for (const [orderId, name] of [
    [1, 'Ada\tLindqvist'],
    [2, 'Bruno\tOkafor'],
  ] as const) {
    office.tables.put('kitchenOrders', orderId, order(orderId, name));
    office.tables.put('kitchenOrderRows', `${orderId}-1`, row(orderId));
  }
  const count = () => selectRowsRequiringAttention(till.getState());
  await till.dispatch(loadKDSOrders());
  await till.dispatch(getOrderStatuses());
  const waiter = { vxUserId: 11, firstName: 'Ada', lastName: 'Lindqvist', userRights: {} };
  till.dispatch({ type: 'Waiter/SELECT_SUCCESS', waiter });
  expect(count()).toBe(2);
  till.dispatch(setFilter('showAll', false));
  till.dispatch(setFilter('showAll', undefined));
  expect(count()).toBe(1);
  hear('Insert', { kdsOrders: [order(3, 'Ada\tLindqvist')], kdsOrderRows: null });
  hear('Insert', { kdsOrders: null, kdsOrderRows: [row(3)] });
  expect(count()).toBe(2);
  hear('DeleteByIds', [1, 3]);
  expect([count(), till.getState().kds.kdsOrders.length]).toEqual([0, 1]);
});

test('a dish moves on when the hub tells nothing but its new status', () => {
  hear('Insert', { kdsOrders: [order(1, 'Ada\tLindqvist')], kdsOrderRows: [row(1)] });
  const news = { statusId: 5, statusChanged: '2026-12-31T18:10:00+02:00' };
  hear(
    'Update',
    [1, 2].map((orderId) => ({ orderId, rowId: 1, ...news })),
  );
  // Of the other one nobody knows what it is.
  expect(till.getState().kds.kdsOrderRows).toEqual([{ ...row(1), ...news }]);
});

test('the waiter hears of an order that the back office never takes for the display', () => {
  till.dispatch(sendToKDS([{ invoice: 1_000_001 } as KdsSendRecord]));
  const toasts = () => till.getState().toaster.toasts.map(({ message }) => message);
  for (const expected of [0, 0, 1]) {
    const [offlineAction] = till.getState().offline.outbox;
    const meta = { completed: true, success: false, offlineAction };
    till.dispatch({ type: 'Offline/DEFAULT_ROLLBACK', payload: { response: { status: 400 } }, meta });
    expect(toasts()).toHaveLength(expected);
  }
  expect(toasts()[0]).toContain('1000001 did not reach the kitchen display');
});

test('a till that only sends to the kitchen hears after an outage what its queue display missed', async () => {
  const data = { onlySendToKds: { intValue: 1 }, enableQDS: { booleanValue: true } };
  till.dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data, statisticsConfig: [] });
  hear('Insert', { kdsOrders: [order(1, 'Ada\tLindqvist')], kdsOrderRows: [row(1)] });
  office.tables.put('kitchenOrders', 1, order(1, 'Ada\tLindqvist'));
  office.tables.put('kitchenOrderRows', '1-1', { ...row(1), statusId: 5 });
  for (const { isWanted, load } of senders.dataReload) {
    if (isWanted?.(till.getState()) ?? true) await till.dispatch(load(new AbortController().signal));
  }
  expect(till.getState().kds.kdsOrderRows).toMatchObject([{ statusId: 5 }]);
});
