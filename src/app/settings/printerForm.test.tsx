// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, within } from '@testing-library/react';
import { Provider } from 'react-redux';
import type { Store as ReduxStore } from 'redux';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Store } from '@/core/store/holder';
import type { Device } from '@/features/devices/types';
import { loadDevices } from '@/features/hardware/operations/changeDevices';
import type { RunningBackOffice } from '../../../backoffice/server';
import { linkHost } from '../testing/linkHost';
import { startTill } from '../testing/startTill';
import { findDeviceForm } from './deviceForms';

const RECEIPT_PRINTER = 14;
const RECEIPT_PRINTER_2 = 79;
const ORDER_PRINTER_3 = 22;
const CASH_DRAWER = 4;

let office: RunningBackOffice;
let till: Store;
let stop: () => Promise<void>;
let unplug: () => Promise<void>;

beforeEach(async () => {
  vi.spyOn(HTMLElement.prototype, 'offsetWidth', 'get').mockReturnValue(300);
  Element.prototype.animate ??= () => ({}) as Animation;
  ({ office, till, stop } = await startTill());
  unplug = linkHost(({ table }) => {
    table.handle('hardware:getActiveLanInterface', () => null);
    table.handle('hardware:listDrvPrinters', () => ['Laser', 'Till roll']);
  });
  till.dispatch({ type: 'Cashpoint/LOAD_SUCCESS', data: [{ cashpointId: 2, cashpointName: 'Terrace' }] as never });
  till.dispatch({
    type: 'Cashpoint/LOAD_VX4000_CASHPOINTS_SUCCESS',
    payload: [{ cashpointId: 7, cashpointName: 'Old bar' }],
  });
  const printers = [{ deviceId: RECEIPT_PRINTER, port: 'TCP' }, { deviceId: 4 }];
  till.dispatch({ type: 'Cashpoint/LOAD_VX4000_PRINTERS_SUCCESS', printers: { 2: printers, 7: printers } });
});

afterEach(async () => {
  cleanup();
  vi.restoreAllMocks();
  await unplug();
  await stop();
});

function show(device: Device, isAdd = false): void {
  const Form = findDeviceForm(device.deviceId);
  if (!Form) throw new Error('There is no form');
  const footer = { editable: true, deletable: true, openDeleteConfirmationModal: () => {} };
  render(
    <Provider store={till as unknown as ReduxStore}>
      <Form
        device={device}
        isAdd={isAdd}
        handleBack={() => {}}
        onExitEdit={() => {}}
        footerButtonsRequiredProps={footer}
      />
    </Provider>,
  );
}

const button = (name: string | RegExp) => screen.getByRole('button', { name }) as HTMLButtonElement;
const press = (...names: (string | RegExp)[]) => names.forEach((name) => void fireEvent.click(button(name)));
/** By its first letters: only a real browser draws the rows of a menu. */
const pick = async (field: RegExp, start: string) => {
  press(field);
  // The menu marks what is chosen first.
  await act(() => new Promise(requestAnimationFrame));
  const menu = screen.getByRole('menu');
  for (const key of [...start, 'Enter']) fireEvent.keyDown(menu, { key });
};
const type = (field: string, text: string) =>
  fireEvent.change(screen.getByLabelText(field), { target: { value: text } });
const stored = (model: number) =>
  office.tables.all('devices').find(({ deviceId, cashpointId }) => deviceId === model && cashpointId === 1);
const saved = (model: number, fields: object) => vi.waitFor(() => expect(stored(model)).toMatchObject(fields));

test('a new printer can be saved once its address says where it is', async () => {
  show({ deviceId: ORDER_PRINTER_3 }, true);
  expect(screen.queryByRole('button', { name: 'Other POS' })).toBeNull();
  expect(button('Confirm').disabled).toBe(true);
  type('Printer IP address', '192,168,1,50');
  type('Port', 'x');
  expect(button('Confirm').disabled).toBe(true);
  type('Port', '9101');
  press('Confirm');
  await saved(ORDER_PRINTER_3, { port: 'TCP', ip: '192.168.1.50', tcpport: 9101 });
});

test.each([
  [ORDER_PRINTER_3, 'Printer IP address'],
  [27, 'Terminal IP address'],
  [73, 'Terminal IP address'],
])('an address that was pasted for device %s leaves its blanks behind', (deviceId, field) => {
  show({ deviceId }, true);
  type(field, ' 192.168. 1,50\u00a0');
  expect(screen.getByLabelText<HTMLInputElement>(field).value).toBe('192.168.1.50');
});

test('a cash drawer on a port of its own is stored with the speed that the form shows', async () => {
  await till.dispatch(loadDevices(0));
  show(stored(CASH_DRAWER) as Device);
  press('Edit');
  await pick(/^Connection/, 'COM');
  type('Port', '7');
  press('Save');
  await saved(CASH_DRAWER, { port: 'COM7', baud: 9600 });
});

test('a receipt printer can be one of another POS until it gets an address of its own', async () => {
  show({ deviceId: RECEIPT_PRINTER_2 }, true);
  type('Printer IP address', '10.0.0.9');
  press('Other POS');
  expect([button('Confirm').disabled, button('Print test receipt').disabled]).toEqual([true, true]);
  await pick(/^Print at POS/, 'Ter');
  expect(button('Confirm').disabled).toBe(true);
  await pick(/^Printer/, 'Rec');
  press('Confirm');
  await saved(RECEIPT_PRINTER_2, { destinationCashpoint: 2, destinationPrinter: '0' });
  cleanup();

  show(stored(RECEIPT_PRINTER_2) as Device);
  press('Edit');
  expect(within(screen.getByRole('dialog')).getByText('Terrace (2)')).toBeTruthy();
  press('Enter IP address', 'Save');
  await saved(RECEIPT_PRINTER_2, { ip: '10.0.0.9', destinationCashpoint: null, destinationPrinter: null });
});

test('a Windows printer that was removed stays in sight, and says so', async () => {
  await till.dispatch(loadDevices(0));
  show({ ...(stored(RECEIPT_PRINTER) as Device), port: 'DRV', deviceInfo: 'Old roll' });
  press('Edit');
  await screen.findByText('Old roll (not installed)');
  await pick(/^PrinterOld roll/, 'Till');
  press('Save');
  await saved(RECEIPT_PRINTER, { port: 'DRV', deviceInfo: 'Till roll' });
});

test('another connection begins without what was set for the one before', async () => {
  show({ deviceId: ORDER_PRINTER_3 }, true);
  type('Printer IP address', '10.0.0.9');
  await pick(/^Connection/, 'COM');
  expect(button('Confirm').disabled).toBe(true);
  type('Port', '7');
  await pick(/^Connection/, 'COM');
  expect(button('Confirm').disabled).toBe(true);
  type('Port', 'COM 12');
  // Nothing is for sale yet.
  press('Print test receipt');
  await vi.waitFor(() => expect(till.getState().printers.jobs).toMatchObject([{ device: { port: 'COM12' } }]));
  press('Confirm');
  await saved(ORDER_PRINTER_3, { port: 'COM12', baud: 9600, ip: '', tcpport: null });
});
