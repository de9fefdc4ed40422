// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { Provider } from 'react-redux';
import { MemoryRouter, useLocation } from 'react-router';
import type { Store as ReduxStore } from 'redux';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ModuleId } from '@/core/constants/moduleIds';
import { setLogPlace } from '@/core/log/appLogger';
import { setKeyValueEntries } from '@/core/platform/keyValueStore';
import { memoryEntries } from '@/core/platform/memoryEntries';
import { createStore } from '@/core/store/createStore';
import type { Store } from '@/core/store/holder';
import { holdStore } from '@/core/store/holder';
import { runThunks } from '@/core/store/middleware';
import { createRootReducer } from '@/core/store/rootReducer';
import type { Invoice } from '@/features/invoice/types';
import { OpenInvoicesScreen } from '@/features/openInvoices/screens/OpenInvoicesScreen';
import { setOpenInvoicesOnPlan } from '@/features/tables/actions';
import type { FloorPlan, TableOnPlan } from '@/features/tables/types';
import { reducers } from '../reducers';
import { noLogFiles } from '../testing/startTill';

const ADA = 1;
const POS = 4;

let till: Store;

const place = () => screen.getByTestId('place').textContent;
const press = (table: string) => act(() => void fireEvent.click(screen.getByTestId(`planTable-${table}`)));

function seat(invoiceNo: number, tableId: string, currentlyOpenedInPos = ''): void {
  const invoice = {
    invoiceNo,
    tableId,
    currentlyOpenedInPos,
    vxUserId: ADA,
    invoiceSum: 5,
    payments: [],
    own: {} as Invoice['own'],
  };
  till.dispatch({ type: 'Invoice/SET_INVOICE_HEADER', payload: invoice as Partial<Invoice> as Invoice });
}

function Place() {
  return <p data-testid="place">{useLocation().pathname}</p>;
}

beforeEach(() => {
  till = createStore(createRootReducer(reducers), [runThunks]);
  holdStore(till);
  setKeyValueEntries(memoryEntries(new Map()));
  setLogPlace({ files: noLogFiles, describeDevice: async () => ({}) });
  till.dispatch({ type: 'Cashpoint/ACTIVATION_SUCCESS', data: { assignedCashpoint: { cashpointId: POS } } });
  till.dispatch({ type: 'Waiter/SELECT_SUCCESS', waiter: { vxUserId: ADA, userRights: {} } });
  till.dispatch({
    type: 'Modules/GET_SUCCESS',
    modules: [{ moduleId: ModuleId.graphicTableManagement, active: true }],
  });
  till.dispatch({ type: 'LOAD_FLOOR_PLANS_SUCCESS', floorPlans: [{ planId: 1 } as FloorPlan] });
  const tables = [1, 2, 3, 4].map(
    (id) => ({ id, typeId: 1, tableId: id, tableName: String(id), height: 40 }) as TableOnPlan,
  );
  const unlinked = { id: 5, typeId: 2, tableId: null, tableName: 'Window', height: 40 } as TableOnPlan;
  till.dispatch({ type: 'LOAD_TABLES_ON_PLAN_SUCCESS', tablesOnPlan: { 1: [...tables, unlinked] } });
  till.dispatch({ type: 'Counters/SUCCESS_LOAD_INITIAL', data: { invoiceNo: 4_000_009 } });
  till.dispatch(setOpenInvoicesOnPlan(true));
  seat(4_000_001, '1');
  seat(4_000_002, '2');
  seat(4_000_003, '2');
  seat(4_000_004, '4', '2,');
  render(
    <Provider store={till as unknown as ReduxStore}>
      <MemoryRouter initialEntries={['/postLogin/bills']}>
        <Place />
        <OpenInvoicesScreen />
      </MemoryRouter>
    </Provider>,
  );
});

afterEach(() => {
  cleanup();
  vi.unstubAllGlobals();
  holdStore(null);
});

test('a table with one bill leads to it', () => {
  press('1');
  expect(place()).toBe('/invoice/4000001');
});

test('a table with several bills asks which one', () => {
  press('2');
  expect(screen.getByRole('dialog').textContent).toMatch(/#4000002.*#4000003/);
  fireEvent.click(screen.getByTestId('invoice:4000003'));
  expect(place()).toBe('/invoice/4000003');
});

test('a table whose bills all end at other tills says so to whoever looks at them', () => {
  press('2');
  for (const [invoiceNo, left] of [
    [4_000_002, /#4000003[^#]*$/],
    [4_000_003, /No open invoices$/],
  ] as const) {
    const invoice = till.getState().invoices.headers.get(invoiceNo) as Invoice;
    act(() => void till.dispatch({ type: 'Invoice/DELETE_SUCCESS', invoice }));
    expect(screen.getByRole('dialog').textContent).toMatch(left);
  }
});

test('a drawing that no table belongs to begins no bill', () => {
  press('Window');
  expect(place()).toBe('/postLogin/bills');
  expect(till.getState().invoices.headers.size).toBe(4);
});

test('a free table gets a bill, and a second press no other one', async () => {
  const next = () => till.getState().counters.invoiceNo;
  const before = next() as number;
  press('3');
  press('3');
  await waitFor(() => expect(place()).toBe(`/invoice/${before}`));
  press('3');
  expect(till.getState().invoices.headers.get(before)?.tableId).toBe('3');
  expect(next()).toBe(before + 1);
});

test('a bill that another till shows stays there', () => {
  press('4');
  expect(place()).toBe('/postLogin/bills');
  expect(till.getState().toaster.toasts.at(-1)?.message).toContain('4');
});

test('a paused till opens and begins none', () => {
  act(() => {
    till.dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data: { enablePOSPause: { booleanValue: true } } });
    const payload = { posIds: [POS], posPaused: true, pausedUntil: null };
    till.dispatch({ type: 'PosPause/SET', payload, ownCashpointId: POS });
  });
  press('1');
  press('3');
  expect(place()).toBe('/postLogin/bills');
});
