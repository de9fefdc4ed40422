import { expect, test } from 'vitest';
import { ModuleId } from '@/core/constants/moduleIds';
import type { RootState } from '@/core/store/state';
import { availableActionRoutes } from './actionRoutes';
import { postLoginRoutes } from './postLoginTabs';

/** Ada works there, with these rights. */
function shop(settings: object = {}, modules: number[] = [], userRights: object = { Orders: true }): RootState {
  return {
    waiter: { activeWaiter: { vxUserId: 3, userRights }, superUser: null },
    shifts: { shifts: [] },
    webOrders: { ordersRequiringAttention: 4 },
    kds: { userBasedOrdersRequiringAttention: 0 },
    config: { posConfigV2: settings },
    modules: { modules: modules.map((moduleId) => ({ moduleId, active: true })) },
    cashpoint: { salePointAttributes: {} },
    devices: { list: [] },
    posPause: { statuses: [{ posPaused: true }, { posPaused: false }, { posPaused: true }] },
  } as unknown as RootState;
}

const all = [ModuleId.webSale, ModuleId.kds, ModuleId.saleOrdersAndPrePayments];
const pathsOf = (routes: { path: string }[]) => routes.map(({ path }) => path.split('/').at(-1));

test.each<[string, RootState, string[]]>([
  ['bills alone', shop(), ['bills']],
  ['bills and tickets', shop({ useValidationMode: { intValue: 1 } }), ['bills', 'tickets']],
  ['tickets alone', shop({ useValidationMode: { intValue: 2 } }), ['tickets']],
  ['all that there is', shop({}, all), ['bills', 'webOrders', 'kds', 'orders']],
  ['web orders switched off', shop({ enableWebOrders: { booleanValue: false } }, all), ['bills', 'kds', 'orders']],
  ['orders only sent to the kitchen', shop({ onlySendToKds: { intValue: 1 } }, all), ['bills', 'webOrders', 'orders']],
  ['a queue display', shop({ enableQDS: { booleanValue: true } }), ['bills', 'qds']],
])('the tabs of a shop with %s', (_shop, state, paths) => {
  expect(pathsOf(postLoginRoutes(state, false))).toEqual(paths);
});

test('without an open shift only the bills can be opened, and what waits is counted', () => {
  const state = shop({ useValidationMode: { intValue: 1 } }, all);
  const look = (now = state) =>
    postLoginRoutes(now, true).map(({ path, disabled, badge }) => [path, !disabled, badge?.label]);
  expect(look()).toEqual([
    ['/postLogin/bills', true, undefined],
    ['/postLogin/tickets', false, undefined],
    ['/postLogin/webOrders', false, 4],
    ['/postLogin/kds', false, undefined],
    ['/postLogin/orders', false, undefined],
    ['/actions/mobileNavigation', true, undefined],
  ]);
  const open = { ...state, shifts: { shifts: [{ vxUserId: 3, isPosShift: false }] } } as unknown as RootState;
  expect(look(open).every(([, isOpen]) => isOpen)).toBe(true);
});

test("the menu of other functions follows the rights of the moment and the shop's settings", () => {
  expect(pathsOf(availableActionRoutes(shop()))).toEqual(['shifts', 'invoicesHistory', 'settings']);
  const settings = { enableWriteOff: { booleanValue: true }, enablePOSPause: { booleanValue: true } };
  const state = shop(settings, [], { SaleReport: true });
  const routes = availableActionRoutes(state);
  expect(pathsOf(routes)).toEqual(['shifts', 'invoicesHistory', 'reports', 'posPause', 'writeOff', 'settings']);
  expect(routes[3]?.badge).toEqual({ rawLabel: 2 });
});
