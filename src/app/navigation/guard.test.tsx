// @vitest-environment jsdom
import { act, cleanup, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { MemoryRouter, useLocation, useNavigate } from 'react-router';
import type { Store as ReduxStore } from 'redux';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { redirect } from '@/core/navigation/redirect';
import { provideService } from '@/core/services';
import { createStore } from '@/core/store/createStore';
import type { Store } from '@/core/store/holder';
import { holdStore } from '@/core/store/holder';
import { runThunks } from '@/core/store/middleware';
import { createRootReducer } from '@/core/store/rootReducer';
import type { ShiftRecord } from '@/features/shifts/types';
import { reducers } from '../reducers';
import { AppNavigatorGuard } from './AppNavigatorGuard';
import { usePostLoginRoutes } from './postLoginTabs';

const ada = { vxUserId: 3, firstName: 'Ada', userRights: {} };

let till: Store;
let go: (path: string) => void;

function Tabs() {
  usePostLoginRoutes();
  return null;
}

function Place() {
  const navigate = useNavigate();
  const { pathname } = useLocation();
  go = (path) => act(() => void navigate(path));
  return (
    <main>
      {pathname}
      {/* The menu of other functions draws the tabs anew. */}
      <Tabs key={pathname.split('/')[1]} />
    </main>
  );
}
const place = () => screen.getByRole('main').textContent;

const restore = () => act(() => void till.dispatch({ type: 'persist/REHYDRATE', payload: {} }));
const logIn = (seconds = 3600) =>
  act(() => {
    till.dispatch({ type: 'LOGIN_SUCCESS', user: { refresh: { exp: Date.now() / 1000 + seconds } } });
  });
const bind = () =>
  act(() => {
    till.dispatch({ type: 'Cashpoint/ACTIVATION_SUCCESS', data: { assignedCashpoint: { cashpointId: 12 } } });
  });
const select = (waiter: typeof ada) => act(() => void till.dispatch({ type: 'Waiter/SELECT_SUCCESS', waiter }));

const openShift = () =>
  act(() => void till.dispatch({ type: 'Shift/LOAD_SUCCESS', data: [{ vxUserId: ada.vxUserId } as ShiftRecord] }));
const endShift = () => till.dispatch({ type: 'Shift/LOAD_SUCCESS', data: [] });

const pause = () =>
  act(() => {
    till.dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data: { enablePOSPause: { booleanValue: true } } });
    const payload = { posIds: [12], posPaused: true, pausedUntil: null };
    till.dispatch({ type: 'PosPause/SET', payload, ownCashpointId: 12 });
  });

function startWork(): void {
  restore();
  logIn();
  bind();
  openShift();
  select(ada);
}

beforeEach(() => {
  till = createStore(createRootReducer(reducers), [runThunks]);
  holdStore(till);
  render(
    <Provider store={till as unknown as ReduxStore}>
      <MemoryRouter>
        <AppNavigatorGuard />
        <Place />
      </MemoryRouter>
    </Provider>,
  );
});
afterEach(() => {
  cleanup();
  holdStore(null);
});

test('a device goes from login to cashpoint to waiter to bills, and back when its login is lost', () => {
  expect(place()).toBe('/');
  restore();
  expect(place()).toBe('/identityAuthentication');
  logIn();
  expect(place()).toBe('/deviceActivation');
  bind();
  expect(place()).toBe('/users');
  openShift();
  select(ada);
  expect(place()).toBe('/postLogin/bills');
  act(() => void till.dispatch({ type: 'LOGIN_LOST', binding: null }));
  expect(place()).toBe('/identityAuthentication');
});

test('a data load and new tokens bring the same people as new records, and leave an open bill open', () => {
  startWork();
  go('/invoice/12000001');
  select({ ...ada });
  logIn(7200);
  expect(place()).toBe('/invoice/12000001');
});

test('a pressed notification leads to its screen each time, and only then', () => {
  act(() => void till.dispatch(redirect('WebOrders')));
  startWork();
  expect(place()).toBe('/postLogin/bills');
  for (let time = 0; time < 2; time += 1) {
    act(() => void till.dispatch(redirect('WebOrders')));
    expect(place()).toBe('/postLogin/webOrders');
    expect(till.getState().navigation.redirectTo).toBeNull();
    go('/postLogin/bills');
  }
});

test('no notification leads past the start of a shift, or the sums of the last one', () => {
  startWork();
  act(endShift);
  act(() => void till.dispatch(redirect('/postLogin/webOrders/17')));
  expect(place()).toBe('/postLogin/shiftStart');
});

test.each<[string, () => void, string]>([
  ['till is paused', pause, '/postLogin/bills'],
  ['shift is ended elsewhere', () => act(endShift), '/postLogin/shiftStart'],
])(
  'a bill whose guest is being charged stays on the screen, though a notification is pressed and the %s',
  (_, end, next) => {
    const charge = (pending: boolean) =>
      act(() => void till.dispatch({ type: 'Payment/SET_ROOM_CHARGE_PENDING', pending }));
    startWork();
    go('/invoice/12000001');
    charge(true);
    act(() => void till.dispatch(redirect('WebOrders')));
    end();
    expect(place()).toBe('/invoice/12000001');
    charge(false);
    expect(place()).toBe(next);
  },
);

test.each<[string, () => void, string]>([
  ['a notification is pressed', () => till.dispatch(redirect('WebOrders')), '/postLogin/webOrders'],
  ['the shift was ended at another till', endShift, '/postLogin/shiftStart'],
  ['the waiter was logged out with it', () => till.dispatch({ type: 'Waiter/EXIT' }), '/users'],
])('whoever is led off a bill lets go of it: %s', (_when, lead, path) => {
  startWork();
  go('/invoice/12000001');
  const leave = vi.fn();
  const close = provideService('leaveInvoicePage', leave);
  act(lead);
  close();
  expect(leave.mock.calls).toEqual([[path]]);
  expect(place()).toBe(path);
});

test('a paused till leads out of its bills and says why', () => {
  startWork();
  pause();
  go('/invoice/12000001');
  expect(place()).toBe('/postLogin/bills');
  expect(till.getState().toaster.toasts).toHaveLength(1);
});

test('the start of a shift is asked for, and left when the shift is open', () => {
  startWork();
  act(endShift);
  expect(place()).toMatch(/shiftStart$/);
  openShift();
  expect(place()).toBe('/postLogin/bills');
});

const validate = (intValue: number) =>
  act(() => void till.dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data: { useValidationMode: { intValue } } }));

test('tickets are also opened from the menu of other functions, and left when the shop checks none any more', () => {
  startWork();
  validate(1);
  go('/actions/mobileNavigation');
  go('/postLogin/tickets');
  expect(place()).toBe('/postLogin/tickets');
  validate(0);
  expect(place()).toBe('/postLogin/bills');
});

test('a shop that only checks tickets leads to them whenever others come to their bills', () => {
  startWork();
  validate(2);
  expect(place()).toBe('/postLogin/tickets');
  go('/postLogin/shiftStart');
  go('/postLogin/bills');
  expect(place()).toBe('/postLogin/tickets');
});
