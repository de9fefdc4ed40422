import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ModuleId } from '@/core/constants/moduleIds';
import type { Store } from '@/core/store/holder';
import type { ThunkAction } from '@/core/store/thunk';
import { ANSWER_TIME_LIMIT } from '@/core/utils/timeLimit';
import type { InvoicePayment, ServerInvoice } from '@/features/invoice/types';
import { destroySoundPlayer } from '@/features/notifications/operations/sound';
import { isBeingAccepted } from '@/features/orderDesk/operations/acceptOnce';
import { updateDeliveryTime } from '@/features/orderDesk/operations/deliveryTime';
import { loadDineModes, loadWebOrders } from '@/features/webOrders/operations/loads';
import { startPlatformReads, updatePlatformStatus } from '@/features/webOrders/operations/platforms';
import { getQrOrdersStatus, setQrOrdersSuspension } from '@/features/webOrders/operations/qrOrders';
import { setProductSuspension } from '@/features/webOrders/operations/suspensions';
import { OrderDeliveryPlatform } from '@/features/webOrders/rules/deliveryPlatforms';
import { WebOrderAutoAcceptConf, WebOrderDeliveryStatus } from '@/features/webOrders/rules/orderStates';
import { selectDineMode } from '@/features/webOrders/selectors';
import type { WebOrder } from '@/features/webOrders/types';
import type { RunningBackOffice } from '../../../backoffice/server';
import { hubListeners } from '../hubMessages';
import { startTill } from '../testing/startTill';

let office: RunningBackOffice;
let till: Store;
let stop: () => Promise<void>;

const ring = vi.fn();

beforeEach(async () => {
  ({ office, till, stop } = await startTill());
  vi.stubGlobal(
    'Audio',
    class {
      play = ring;
      pause = vi.fn();
    },
  );
  till.dispatch({ type: 'WebOrders/SET_PLAY_NOTIFICATION_SOUND', payload: true });
  const stopTill = stop;
  stop = async () => {
    destroySoundPlayer();
    vi.unstubAllGlobals();
    vi.clearAllMocks();
    await stopTill();
  };
});

afterEach(() => stop());

const order = (fields: Partial<WebOrder> = {}): WebOrder => ({
  orderId: 1,
  invoice: 70,
  deliveryStatus: WebOrderDeliveryStatus.new,
  deliveryPlatform: OrderDeliveryPlatform.WOLT,
  deliveryType: 1,
  added: '2026-12-31T18:00:00+02:00',
  ...fields,
});

const state = () => till.getState().webOrders;
const store = (...orders: WebOrder[]) => {
  for (const each of orders) office.tables.put('webOrders', each.orderId, { ...each, salepointId: 1 });
};

function hear(action: string, content: unknown): void {
  const answer = hubListeners.find(({ event }) => event === 'SharedOrder')?.handle({ action, content });
  till.dispatch(answer as unknown as ThunkAction);
}

function acceptBy(mode: number, isChosen = true): void {
  const posConfig = { keyword: 'autoAcceptWebOrder', intValue: mode };
  till.dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data: { autoAcceptWebOrder: posConfig }, statisticsConfig: [] });
  till.dispatch({ type: 'Config/LOAD_SHOULD_AUTO_ACCEPT_WEB_ORDERS', shouldAutoAcceptWebOrders: isChosen });
}

test('the list follows loads and the hub, and says how many guests wait', async () => {
  store(order(), order({ orderId: 2, deliveryStatus: WebOrderDeliveryStatus.inProgress }));
  await till.dispatch(loadWebOrders());
  expect([state().ordersRequiringAttention, ring.mock.calls.length]).toEqual([1, 0]);
  store(order({ orderId: 3 }));
  await till.dispatch(loadWebOrders());
  expect([state().ordersRequiringAttention, ring.mock.calls.length]).toEqual([2, 1]);

  hear('Update', order({ deliveryStatus: WebOrderDeliveryStatus.declined }));
  hear('DELETEBYIDS', [3]);
  expect(state().webOrders.map(({ orderId }) => orderId)).toEqual([1, 2]);
  expect(state().ordersRequiringAttention).toBe(0);
  expect(selectDineMode(till.getState(), 1)).toBeUndefined();
  await till.dispatch(loadDineModes(0));
  expect(selectDineMode(till.getState(), 1)?.dineModeName).toEqual(expect.any(String));
});

test('staff hear once that a courier is on the way', () => {
  const toasts = () => till.getState().toaster.toasts.length;
  const before = toasts();
  const courier = { courierName: 'Kim', estimatedArrival: '2026-12-31T18:20:00+02:00' };
  hear('insert', order());
  hear('update', order({ courier: { courierName: 'Kim' } }));
  hear('update', order({ courier }));
  hear('update', order({ courier: { ...courier, estimatedArrival: '2026-12-31T18:25:00+02:00' } }));
  expect(toasts() - before).toBe(1);
});

const { all, fullyPaid, never } = WebOrderAutoAcceptConf;
const bill = (paid: number): ServerInvoice => ({
  invoiceNo: 70,
  invoiceSum: 10,
  payments: [{ paymentSum: paid, paymentType: 12 } as InvoicePayment],
});

test.each<[string, number, Partial<WebOrder>, boolean, boolean]>([
  ['all are', all, {}, true, true],
  ['it is paid', fullyPaid, { invoiceWithRows: bill(10) }, true, true],
  ['it is paid to the cent', fullyPaid, { invoiceWithRows: { ...bill(10), invoiceSum: 10.004 } }, true, true],
  ['it is paid in part', fullyPaid, { invoiceWithRows: bill(9) }, true, false],
  ['the guest was promised so', never, { autoConfirm: true }, true, true],
  ['nobody said so', never, {}, true, false],
  ['another cashpoint does it', all, {}, false, false],
  ['somebody has accepted it', all, { deliveryStatus: WebOrderDeliveryStatus.inProgress }, true, false],
])('an order from the hub is accepted by itself when %s: mode %i', (_why, mode, fields, isChosen, isAccepted) => {
  acceptBy(mode, isChosen);
  hear('insert', order({ invoiceWithRows: bill(0), ...fields }));
  expect(isBeingAccepted(1)).toBe(isAccepted);
});

test('a platform that never answers holds up no load, and its switch comes free again', async () => {
  office.disturbances.add('GET SalePoints/IntegratorStatus', { kind: 'silent' });
  const limits: (() => void)[] = [];
  const { setTimeout: later } = globalThis;
  const spy = vi
    .spyOn(globalThis, 'setTimeout')
    .mockImplementation(((work: () => void, time: number) =>
      time === ANSWER_TIME_LIMIT ? limits.push(work) : later(work, time)) as never);
  till.dispatch({ type: 'Modules/GET_SUCCESS', modules: [{ moduleId: ModuleId.webSale, active: true }] });
  await till.dispatch(startPlatformReads());
  const busy = () => Object.values(state().integrations).map(({ isLoadingOnlineStatus }) => isLoadingOnlineStatus);
  expect(busy()).toEqual([true, true, true]);
  for (const end of limits) end();
  await vi.waitFor(() => expect(busy()).toEqual([false, false, false]));
  spy.mockRestore();
});

test('a pause of QR orders holds against what was read while it was made', async () => {
  office.disturbances.add('GET Attributes/QRTableOrders', { kind: 'late', milliseconds: 50 }, 1);
  const heard = vi.spyOn(office.disturbances, 'take');
  const reading = till.dispatch(getQrOrdersStatus());
  await vi.waitFor(() => expect(heard).toHaveBeenCalled());
  const until = '2099-01-01T05:00:00+02:00';
  await till.dispatch(setQrOrdersSuspension(until));
  await reading;
  expect(state()).toMatchObject({ qrOrdersActive: false, qrOrdersSuspendedUntil: until });
});

const LATER = '2099-01-01T05:00:00+02:00';
const { WOLT } = OrderDeliveryPlatform;

test.each<[string, () => ThunkAction<Promise<void>>, () => unknown]>([
  ['SharedOrders/DeliveryTime', () => updateDeliveryTime(1, LATER), () => state().webOrders[0]?.deliveryTime === LATER],
  ['SalePoints/IntegratorStatus', () => updatePlatformStatus(WOLT, true), () => state().integrations[WOLT]?.isOnline],
  ['Attributes/QRTableOrders', () => setQrOrdersSuspension(LATER), () => !state().qrOrdersActive],
  ['Products/1/Suspension', () => setProductSuspension(1, LATER), () => true],
])(
  'what has arrived at %s counts, though its answer got lost; what never arrived fails',
  async (path, change, holds) => {
    store(order({ deliveryTime: '2026-12-31T18:20:00+02:00' }));
    await till.dispatch(loadWebOrders());
    office.disturbances.add(`PUT ${path}`, { kind: 'cutBefore' }, 2);
    await expect(till.dispatch(change())).rejects.toThrow();
    office.disturbances.clear();
    office.disturbances.add(`PUT ${path}`, { kind: 'cutAfter' }, 1);
    await till.dispatch(change());
    expect(holds()).toBe(true);
  },
);
