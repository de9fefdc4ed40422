// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { MemoryRouter } from 'react-router';
import type { Store as ReduxStore } from 'redux';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { saveLastPOSShiftCash } from '@/features/shifts/actions';
import { ShiftScreen } from '@/features/shifts/screens/ShiftScreen';
import type { StartedTill } from './testing/startTill';
import { startTill } from './testing/startTill';

let started: StartedTill;

beforeEach(async () => {
  started = await startTill();
});
afterEach(async () => {
  cleanup();
  await started.stop();
});

test.each([
  ['by the count of the back office', false, 112.5],
  ['by its own when the back office is out of reach', true, 80],
])('a shift begins with the cash of the last one, %s', async (_whose, isAway, cash) => {
  const { office, till } = started;
  const last = { shiftNo: 3, isPosShift: true, cashpointId: 1, userCash: 112.5, shiftPayments: [], closed: 'yes' };
  office.tables.put('shifts', '1-3', { shift: last as never, actionTimes: [] });
  if (isAway) office.disturbances.add('GET Shift/CashBalance', { kind: 'cutBefore' });
  const { posConfigV2 } = till.getState().config;
  till.dispatch({
    type: 'LOAD_POS_CONFIG_V2_SUCCESS',
    data: { ...posConfigV2, strtPosSftPrevEndSum: { booleanValue: true } },
  });
  till.dispatch(saveLastPOSShiftCash(80));
  till.dispatch({ type: 'Waiter/SELECT_SUCCESS', waiter: { vxUserId: 11, userRights: {} } });
  render(
    <Provider store={till as unknown as ReduxStore}>
      <MemoryRouter initialEntries={[{ pathname: '/', state: { isShiftStart: true, isPosShift: true } }]}>
        <ShiftScreen />
      </MemoryRouter>
    </Provider>,
  );
  const yes = screen.getByTestId('startShiftButton');
  await vi.waitFor(() => expect(yes.getAttribute('aria-busy')).toBeNull());
  act(() => void fireEvent.click(yes));
  expect(till.getState().shifts.shifts).toMatchObject([{ isPosShift: true, inputCash: cash }]);
});
