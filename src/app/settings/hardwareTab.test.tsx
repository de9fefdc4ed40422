// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen, waitFor, within } from '@testing-library/react';
import { Provider } from 'react-redux';
import type { Store as ReduxStore } from 'redux';
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { Store } from '@/core/store/holder';
import { loadDevices } from '@/features/hardware/operations/changeDevices';
import type { RunningBackOffice } from '../../../backoffice/server';
import { startTill } from '../testing/startTill';
import { HardwareTab } from './HardwareTab';

let office: RunningBackOffice;
let till: Store;
let stop: () => Promise<void>;

beforeEach(async () => {
  ({ office, till, stop } = await startTill());
  await till.dispatch(loadDevices(0));
});

afterEach(async () => {
  cleanup();
  await stop();
});

function show(userRights: object): void {
  till.dispatch({ type: 'Waiter/SELECT_SUCCESS', waiter: { vxUserId: 11, userRights } as never });
  render(
    <Provider store={till as unknown as ReduxStore}>
      <HardwareTab isAdding setAdding={() => {}} />
    </Provider>,
  );
}

const press = (name: string, place = within(document.body)) => fireEvent.click(place.getByRole('button', { name }));
const drawers = () =>
  office.tables.all('devices').filter(({ deviceId, cashpointId }) => deviceId === 4 && cashpointId === 1);

test('a device that was deleted can be added again, and then only once', async () => {
  show({ CanChangeHardware: true });
  const wizard = within(screen.getByRole('dialog'));
  press('Cash drawer', wizard);
  press('Next', wizard);
  expect(wizard.queryByRole('button', { name: 'Cash drawer' })).toBeNull();

  fireEvent.click(screen.getByRole('button', { name: /^Cash drawer/, hidden: true }));
  fireEvent.click(screen.getByRole('button', { name: 'Delete', hidden: true }));
  press('Confirm', within(screen.getByRole('dialog', { name: 'Delete Cash drawer?' })));
  await waitFor(() => expect(drawers()).toEqual([]));

  fireEvent.click(await wizard.findByRole('button', { name: 'Cash drawer' }));
  press('Next', wizard);
  press('Confirm', wizard);
  await waitFor(() => expect(drawers()).toMatchObject([{ port: 'TCP' }]));
});

test('who may not change devices sees them, and no way to change them', () => {
  show({});
  fireEvent.click(screen.getByRole('button', { name: /^Cash drawer/ }));
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(screen.queryByRole('button', { name: 'Delete' })).toBeNull();
});
