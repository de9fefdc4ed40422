// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import type { Store as ReduxStore } from 'redux';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

vi.hoisted(() => Object.assign(globalThis, { handheldPlatform: 'android' }));

import type { BleManager, BluetoothEvents } from '@/core/platform/bluetooth';
import { browserDevice } from '@/core/platform/browserDevice';
import type { NativeModules } from '@/core/platform/nativeModules';
import type { Store } from '@/core/store/holder';
import { systemClock } from '@/core/utils/clock';
import { addToPrinterQueue } from '@/features/printing/actions';
import * as pictures from '@/features/printing/picture/renderReceipt';
import { startPrintQueue } from '@/features/printing/queue/printQueue';
import type { PrintTarget } from '@/features/printing/types';
import type { RunningBackOffice } from '../../../backoffice/server';
import { printPaths } from '../printPaths';
import { findDeviceForm } from '../settings/deviceForms';
import { startTill } from '../testing/startTill';

const ORDER_PRINTER_3 = 22;

let office: RunningBackOffice;
let till: Store;
let stopTill: () => Promise<void>;
let stopQueue: () => void;
/** What the device's own software was asked: "connect 15000". */
let asked: string[];

beforeEach(async () => {
  ({ office, till, stop: stopTill } = await startTill());
  stopQueue = startPrintQueue(till, printPaths, systemClock).stop;
  asked = [];
});

afterEach(async () => {
  cleanup();
  stopQueue();
  globalThis.tillShell = undefined;
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  await stopTill();
});

/** Does all that it is asked to do, and writes it down. */
const noting = <Module extends object>(answers: Partial<Module> = {}): Module =>
  new Proxy(answers, {
    get(_target, name: string) {
      if (name === 'then') return undefined;
      return async (...given: unknown[]) => {
        asked.push([name, ...given.map((each) => (typeof each === 'object' ? JSON.stringify(each) : each))].join(' '));
        return (answers as Record<string, (...args: unknown[]) => unknown>)[name]?.(...given);
      };
    },
  }) as Module;

function bringAlong(name: keyof NativeModules): void {
  vi.stubGlobal('tillNativeModules', { [name]: { constants: {}, operations: noting(), listen: () => () => {} } });
}

const print = async (device: PrintTarget): Promise<void> => {
  till.dispatch(addToPrinterQueue(['Tea', '{LF}'], device, { name: 'Tea' }));
  await vi.waitFor(() => expect(till.getState().printers.jobs).toEqual([]));
};
const TEA = btoa('Tea\n');

test('a handheld prints on the printer that is built into it', async () => {
  vi.spyOn(browserDevice, 'manufacturer').mockResolvedValue('SUNMI');
  bringAlong('SunmiV2Printer');
  await print({ deviceId: 14, port: 'SDK' });
  expect(asked.map((each) => atob(each.split(' ')[1] ?? ''))).toEqual([expect.stringMatching(/Tea\n$/)]);
});

test('an Epson printer is let go of after each paper', async () => {
  bringAlong('EscPosPrinter');
  await print({ deviceId: 14, port: 'BT', ip: '00:11', deviceInfo: 'Epson_TM-P20' });
  expect(asked).toEqual([
    'create 00:11 TM-m30II ANK',
    'connect 15000',
    'addTextLanguage multi',
    'addFeedLine 1',
    `addCommand ${TEA}`,
    'send 10000',
    'disconnect',
  ]);
});

test('two Epson printers take turns, as the software on the handheld prints one paper at a time', async () => {
  let release = (): void => {};
  const connect = () => new Promise<void>((resolve) => (release = resolve));
  const listen = () => () => {};
  vi.stubGlobal('tillNativeModules', { EscPosPrinter: { constants: {}, operations: noting({ connect }), listen } });
  const printers = ['00:11', '00:22'].map((ip) => ({ deviceId: 14, port: 'BT', ip, deviceInfo: 'Epson_TM-P20' }));
  for (const device of printers) till.dispatch(addToPrinterQueue(['Tea'], device, { name: 'Tea' }));
  const created = () => asked.filter((each) => each.startsWith('create'));
  await vi.waitFor(() => expect(asked).toContain('connect 15000'));
  expect(created()).toEqual(['create 00:11 TM-m30II ANK']);
  release();
  await vi.waitFor(() => expect(created()).toHaveLength(2), 5000);
  expect(asked.indexOf('disconnect')).toBeLessThan(asked.indexOf('create 00:22 TM-m30II ANK'));
});

test('a handheld draws receipts for an Epson printer on the network', async () => {
  bringAlong('EscPosPrinter');
  vi.spyOn(pictures, 'renderReceiptOnCanvas').mockResolvedValue({ data: 'UE5H', width: 576, height: 60 });
  await print({ deviceId: 14, port: 'TCP', ip: '10.0.0.5', tcpport: 9100, codePage: 'Arabic_WPC1256' });
  expect(asked.slice(0, 2)).toEqual(['create TCP:10.0.0.5 TM-T20 ANK', 'connect 3000']);
  expect(asked.find((each) => each.startsWith('addImage'))).toContain('data:image/png;base64,UE5H');
  expect(asked.at(-1)).toBe('disconnect');
});

test.each([
  ['says so', async () => true, 0],
  ['says so in a list', async () => ['yes', ''], 0],
  ['says nothing', async () => null, 1],
  ['fails', () => Promise.reject(new Error('The printer is off')), 1],
])(
  'a shop that prefers the older software has a receipt printed once by it, also when it %s',
  async (_, printImage, told) => {
    const modules = { OldEpsonPrinter: noting({ printImage }), EscPosPrinter: noting() };
    const listed = Object.entries(modules).map(([name, operations]) => [name, { operations }]);
    vi.stubGlobal('tillNativeModules', Object.fromEntries(listed));
    till.dispatch({ type: 'Config/LOAD_SUCCESS', config: [{ keyword: 'useOldPrinterDriver', booleanValue: true }] });
    vi.spyOn(pictures, 'renderReceiptOnCanvas').mockResolvedValue({ data: 'UE5H', width: 576, height: 60 });
    await print({ deviceId: 14, port: 'TCP', ip: '10.0.0.5', tcpport: 9100, codePage: 'Arabic_WPC1256' });
    expect(asked).toEqual(['printImage UE5H 10.0.0.5']);
    const warnings = till.getState().toaster.toasts.filter(({ message }) => message.includes('stopped halfway'));
    expect(warnings).toHaveLength(told);
  },
);

test('a Bluetooth printer is found nearby, and kept with the channel that it prints by', async () => {
  const channels = [
    { service: 'battery', characteristic: 'b1', properties: { Notify: 'Notify', Write: 'Write' } },
    { service: 'paper', characteristic: 'p1', properties: ['WriteWithoutResponse', 'Notify'] },
  ];
  const listeners: ((device: BluetoothEvents['discovered']) => void)[] = [];
  const bluetooth = noting<BleManager>({ retrieveServices: async () => ({ characteristics: channels }) });
  const listen = (event: string, handler: never) => {
    if (event === 'discovered') listeners.push(handler);
    return () => {};
  };
  globalThis.tillShell = { bluetooth: Object.assign(Object.create(bluetooth), { listen }) };

  const Form = findDeviceForm(ORDER_PRINTER_3);
  if (!Form) throw new Error('There is no form');
  const footer = { editable: true, deletable: true, openDeleteConfirmationModal: () => {} };
  const device = { deviceId: ORDER_PRINTER_3, port: 'BT', deviceInfo: '{"type":"GENERAL"}' };
  render(
    <Provider store={till as unknown as ReduxStore}>
      <Form device={device} isAdd handleBack={() => {}} onExitEdit={() => {}} footerButtonsRequiredProps={footer} />
    </Provider>,
  );
  await vi.waitFor(() => expect(asked.some((each) => each.startsWith('scan'))).toBe(true));
  for (const rssi of [-80, -60]) listeners[0]?.({ id: 'AA:01', name: 'Belt printer', rssi });
  listeners[0]?.({ id: 'AA:02', name: null });
  await screen.findByText('RSSI: -60');
  expect(screen.getAllByText(/^MAC/)).toHaveLength(1);
  fireEvent.click(screen.getByRole('button', { name: 'Connect' }));
  await screen.findByRole('button', { name: 'Disconnect' });
  fireEvent.click(screen.getByRole('button', { name: 'Confirm' }));
  const stored = () =>
    office.tables.all('devices').find(({ deviceId, cashpointId }) => deviceId === ORDER_PRINTER_3 && cashpointId === 1);
  await vi.waitFor(() => expect(stored()).toMatchObject({ port: 'BT', ip: 'AA:01' }));

  asked = [];
  await print(stored() as PrintTarget);
  expect(asked).toContain(`writeWithoutResponse AA:01 paper p1 ${JSON.stringify([...Buffer.from('Tea\n')])}`);
  expect(asked.at(-1)).toBe('disconnect AA:01');
});
