import { afterEach, beforeEach, expect, test } from 'vitest';
import type { Store } from '@/core/store/holder';
import { setLastReceiptPrinterRowId } from '@/features/devices/actions';
import {
  ORDER_PRINTER_1,
  PAYNT_PAX_LOCAL_LINK,
  RECEIPT_PRINTER,
  RECEIPT_PRINTER_2,
} from '@/features/devices/rules/models';
import type { Device } from '@/features/devices/types';
import {
  addDevice,
  deleteDevice,
  loadDevices,
  updateDevice,
  updateIp,
} from '@/features/hardware/operations/changeDevices';
import type { RunningBackOffice } from '../../../backoffice/server';
import { startTill } from '../testing/startTill';

let office: RunningBackOffice;
let till: Store;
let stop: () => Promise<void>;

beforeEach(async () => {
  ({ office, till, stop } = await startTill());
  await till.dispatch(loadDevices(0));
});

afterEach(() => stop());

const state = () => till.getState();
const devices = () => state().devices.list;
const find = (model: number) => devices().find(({ deviceId }) => deviceId === model) as Device;
const toast = () => state().toaster.toasts.at(-1)?.type;

test('a device is added, changed and taken out here when the back office has done so', async () => {
  const terminal = { deviceId: PAYNT_PAX_LOCAL_LINK, port: 'TCP', ip: '10.0.0.7', maker: 'kept' };
  await till.dispatch(addDevice(terminal));
  const stored = find(PAYNT_PAX_LOCAL_LINK);
  expect([stored, toast()]).toMatchObject([{ ...terminal, rowId: expect.any(Number) }, 'success']);
  till.dispatch({ type: 'Devices/ADD_DEVICE', device: stored });
  expect(devices().filter(({ deviceId }) => deviceId === PAYNT_PAX_LOCAL_LINK)).toEqual([stored]);

  await till.dispatch(updateDevice({ ...stored, ip: '10.0.0.8' }));
  office.disturbances.add('PUT Devices', { kind: 'refuse', status: 500 }, 1);
  await expect(till.dispatch(updateDevice({ ...stored, ip: '10.0.0.9' }))).rejects.toThrow();
  expect([find(PAYNT_PAX_LOCAL_LINK).ip, toast()]).toEqual(['10.0.0.8', 'danger']);

  await till.dispatch(deleteDevice(stored));
  expect([find(PAYNT_PAX_LOCAL_LINK), office.tables.get('devices', stored.rowId as number)]).toEqual([
    undefined,
    undefined,
  ]);
});

test('a printer whose record leaves out what is usual is one like any other', () => {
  const data = [{ rowId: 999, deviceId: RECEIPT_PRINTER_2, port: null, tcpport: null, ip: '10.0.0.9' } as never];
  till.dispatch({ type: 'Devices/LOAD_SUCCESS', data });
  expect(find(RECEIPT_PRINTER_2)).toMatchObject({ port: 'TCP', tcpport: 9100, ip: '10.0.0.9' });
});

test("a terminal's own key reaches the back office and no log", async () => {
  const deviceInfo = JSON.stringify({ serialNumber: 'S1', authToken: 'opens-the-terminal' });
  const terminal = { deviceId: PAYNT_PAX_LOCAL_LINK, deviceInfo };
  await till.dispatch(addDevice(terminal));
  expect(find(PAYNT_PAX_LOCAL_LINK).deviceInfo).toBe(deviceInfo);
  expect(office.tables.all('devices').at(-1)?.deviceInfo).toBe(deviceInfo);
  const { list, deviceLogs } = state().logs;
  expect(list.at(-1)?.description).toContain('S1');
  expect(JSON.stringify([list, deviceLogs])).not.toContain('opens-the-terminal');
});

test('the receipt printer that was chosen last counts as long as it is there', async () => {
  const choose = (model: number) => {
    till.dispatch(setLastReceiptPrinterRowId(find(model).rowId ?? null));
    return state().devices.lastReceiptPrinterRowId;
  };
  expect([choose(ORDER_PRINTER_1), choose(RECEIPT_PRINTER)]).toEqual([null, find(RECEIPT_PRINTER).rowId]);
  till.dispatch({ type: 'DELETE/Devices', data: [find(RECEIPT_PRINTER).rowId as number] });
  expect(state().devices.lastReceiptPrinterRowId).toBeNull();
});

test("the card terminal's new address counts for all, or the user hears that it doesn't", async () => {
  await till.dispatch(updateIp('10.0.0.5', 4445));
  expect(toast()).toBe('danger');
  await till.dispatch(addDevice({ deviceId: 27, port: 'TCP', ip: '10.0.0.4', tcpport: 4445 }));
  await till.dispatch(updateIp('10.0.0.5', 4446));
  expect([find(27), toast()]).toMatchObject([{ ip: '10.0.0.5', tcpport: 4446 }, 'success']);
});
