import { expect, test } from 'vitest';
import type { KitchenPrinterNet } from '@/features/config/types';
import type { Device } from '@/features/devices/types';
import { getKitchenLocationsByDeviceId } from './kitchenLocations';
import { getDeviceOverview } from './overview';

const usb = JSON.stringify({ vendorId: 1027, productId: 24577 });
const address = { ip: '10.0.0.5', tcpport: 9100 };

/** As it is read, with keys in the place of words. */
function line(device: Device): string {
  const { connectionLabelKey, details } = getDeviceOverview(device, new Map([[7, 'Kitchen POS (7)']]));
  const last = (key: string | null): string => key?.split('.').at(-1) ?? '-';
  return [last(connectionLabelKey), ...details.map(({ labelKey, value }) => `${last(labelKey)} ${value}`)].join(', ');
}

test.each<[string, Device]>([
  ['networkPrinter, ip 10.0.0.5, port 9100, alias Bar', { deviceId: 14, port: 'TCP', ...address, alias: 'Bar' }],
  ['networkPrinter, printsTo Kitchen POS (7)', { deviceId: 14, port: 'TCP', ...address, destinationCashpoint: 7 }],
  ['drv, printsTo 8', { deviceId: 14, port: 'DRV', deviceInfo: 'Office', destinationCashpoint: 8, alias: ' ' }],
  ['drv, printer Office', { deviceId: 14, port: 'DRV', deviceInfo: 'Office' }],
  ['bluetoothEpson, printer TM-P20', { deviceId: 20, port: 'BT', ip: '00:11', deviceInfo: 'Epson_TM-P20' }],
  ['bluetooth, printer Star', { deviceId: 20, port: 'BT', deviceInfo: '{"type":"GENERAL","name":"Star"}' }],
  ['bluetooth', { deviceId: 20, port: 'BT', deviceInfo: '{"type":' }],
  ['cashDrawerViaPrinter', { deviceId: 4, port: 'TCP', ...address }],
  ['comPrinter, port COM4, baud 9600', { deviceId: 4, port: 'COM4', baud: 9600 }],
  ['usb, adapter 0403:6001, baud 9600', { deviceId: 15, port: 'USB', deviceInfo: usb, baud: 9600 }],
  ['comPrinter, port COM3, baud 1200', { deviceId: 54, port: 'COM3', baud: 1200 }],
  ['-, ip 10.0.0.5, port 0', { deviceId: 27, port: 'TCP', ip: '10.0.0.5', tcpport: 0 }],
  ['-, terminal V400m - 12', { deviceId: 71, ip: 'V-1', deviceInfo: '{"modelName":"V400m","serialNumber":"12"}' }],
])('one line says how a device is connected: %s', (expected, device) => {
  expect(line(device)).toBe(expected);
});

test('a printer is named after the kitchens whose orders come out on it', () => {
  const route = (kitchenPrinterName: string, fields: Partial<KitchenPrinterNet> = {}): KitchenPrinterNet => ({
    rowId: 1,
    kitchenPrinterId: 1,
    fromCashPointId: 1,
    toCashPointId: 1,
    printerId: 1,
    deviceId: 20,
    kitchenPrinterName,
    ...fields,
  });
  const routes = [
    route('Grill'),
    route(' Grill '),
    route('Bar', { toCashPointId: 2, printerId: null }),
    route('Cellar', { toCashPointId: 2 }),
    route('Next door', { fromCashPointId: 2 }),
    route('Counter', { printerId: 0, deviceId: 14 }),
  ];
  const locations = (terminalPrinter?: number) =>
    Object.fromEntries(getKitchenLocationsByDeviceId(routes, 1, terminalPrinter));
  expect(locations()).toEqual({ 20: ['Grill', 'Bar'], 14: ['Counter'] });
  expect(locations(72)).toEqual({ 20: ['Grill', 'Bar'], 72: ['Counter'] });
});
