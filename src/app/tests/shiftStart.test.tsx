// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { MemoryRouter } from 'react-router';
import type { Store as ReduxStore } from 'redux';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { saveLastPOSShiftCash } from '@/features/shifts/actions';
import { endShift } from '@/features/shifts/operations/endShift';
import { startShift } from '@/features/shifts/operations/startShift';
import { ShiftScreen } from '@/features/shifts/screens/ShiftScreen';
import type { StartedTill } from '../testing/startTill';
import { startTill } from '../testing/startTill';

let started: StartedTill;

beforeEach(async () => {
  started = await startTill();
});
afterEach(async () => {
  cleanup();
  await started.stop();
});

/** The shop's drawer held 112.50 by the back office's count when shift 3 ended. */
function workAfterShift3(): void {
  const { office, till } = started;
  const last = { shiftNo: 3, isPosShift: true, cashpointId: 1, userCash: 112.5, shiftPayments: [], closed: 'yes' };
  office.tables.put('shifts', '1-3', { shift: last as never, actionTimes: [] });
  till.dispatch({ type: 'SHIFT_COUNTER', data: 3 });
  const { posConfigV2 } = till.getState().config;
  till.dispatch({
    type: 'LOAD_POS_CONFIG_V2_SUCCESS',
    data: { ...posConfigV2, strtPosSftPrevEndSum: { booleanValue: true } },
  });
  till.dispatch({ type: 'Waiter/SELECT_SUCCESS', waiter: { vxUserId: 11, userRights: {} } });
}

/** What the next shift of the till begins with. */
async function startNext(): Promise<number | undefined> {
  const { till } = started;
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
  return till.getState().shifts.shifts.find(({ isPosShift }) => isPosShift)?.inputCash;
}

test.each([
  ['by the count of the back office', false, 112.5],
  ['by its own when the back office is out of reach', true, 80],
])('a shift begins with the cash of the last one, %s', async (_whose, isAway, cash) => {
  workAfterShift3();
  if (isAway) started.office.disturbances.add('GET Shift/CashBalance', { kind: 'cutBefore' });
  started.till.dispatch(saveLastPOSShiftCash(80));
  expect(await startNext()).toBe(cash);
});

test('it is the cash of the last one also when the back office has yet to hear of its end', async () => {
  workAfterShift3();
  const { office, till } = started;
  till.dispatch(startShift({ isPosShift: true, cash: 60 }));
  await vi.waitFor(() => expect(till.getState().shifts.shiftsToSend).toEqual([]));
  office.disturbances.add('POST Shift', { kind: 'slow', milliseconds: 200 }, 1);
  await till.dispatch(endShift(true, 60));
  expect(await startNext()).toBe(60);
});
