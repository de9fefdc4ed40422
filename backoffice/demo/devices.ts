import type { BackOffice } from '../backOffice';
import type { Device, KitchenPrinter } from '../routes/devices';
import type { Seed } from './seed';
import { keyed } from './seed';

/** The demo's paper comes out on this machine: whoever runs it listens there. */
export const RECEIPT_PRINTER_PORT = 9100;
export const KITCHEN_PRINTER_PORT = 9101;
export const BAR_PRINTER_PORT = 9102;

const RECEIPT_PRINTER = 14;
const ORDER_PRINTER_1 = 20;
const ORDER_PRINTER_2 = 21;
const CASH_DRAWER = 4;
const BARCODE_READER = 35;
const CARD_READER = 25;

const printer = {
  port: 'TCP',
  ip: '127.0.0.1',
  codePage: 'Baltic_WPC1257',
  destinationCashpoint: null,
  destinationPrinter: null,
};

function devicesOf(cashpointId: number, hasOrderPrinters: boolean): Omit<Device, 'rowId'>[] {
  return [
    { ...printer, cashpointId, deviceId: RECEIPT_PRINTER, tcpport: RECEIPT_PRINTER_PORT, alias: 'Receipts' },
    { cashpointId, deviceId: CASH_DRAWER, port: 'TCP' },
    { cashpointId, deviceId: BARCODE_READER, port: 'KBD', customPrefix: null, customSufix: null },
    { cashpointId, deviceId: CARD_READER, port: 'KBD', customPrefix: '0x10DE', customSufix: '0x10DD0D' },
    ...(hasOrderPrinters
      ? [
          { ...printer, cashpointId, deviceId: ORDER_PRINTER_1, tcpport: KITCHEN_PRINTER_PORT, alias: 'Kitchen' },
          { ...printer, cashpointId, deviceId: ORDER_PRINTER_2, tcpport: BAR_PRINTER_PORT, alias: 'Bar' },
        ]
      : []),
  ];
}

const devices = [...devicesOf(1, true), ...devicesOf(2, true), ...devicesOf(3, false)].map(
  (device, index): Device => ({
    ...device,
    deviceId: Number(device.deviceId),
    cashpointId: Number(device.cashpointId),
    rowId: index + 1,
  }),
);

/** Both tills of the restaurant print in the kitchen and at the bar themselves: the printers are on the network. */
const kitchenPrinters: KitchenPrinter[] = [1, 2].flatMap((fromCashPointId) =>
  [
    { kitchenPrinterId: 1, kitchenPrinterName: 'Kitchen', deviceId: ORDER_PRINTER_1 },
    { kitchenPrinterId: 2, kitchenPrinterName: 'Bar', deviceId: ORDER_PRINTER_2 },
  ].map((route) => ({
    ...route,
    rowId: fromCashPointId * 10 + route.kitchenPrinterId,
    fromCashPointId,
    toCashPointId: fromCashPointId,
    printerId: route.kitchenPrinterId,
    port: 'TCP',
    codePage: '',
    destinationScreen: '1',
    hideFromOtherPrinters: false,
    disableOtherPrinterRows: false,
    redirectable: true,
  })),
);

export const deviceSeed: Seed = {
  devices: keyed(devices, ({ rowId }) => rowId),
  kitchenPrinters: keyed(kitchenPrinters, ({ rowId }) => rowId),
};

type Office = Pick<BackOffice, 'tables'>;

/** Has papers come out on other ports of this machine. Those that aren't named go on as before. */
export function printOn({ tables }: Office, ports: { receipts?: number; kitchen?: number; bar?: number }): void {
  const byModel = new Map([
    [RECEIPT_PRINTER, ports.receipts],
    [ORDER_PRINTER_1, ports.kitchen],
    [ORDER_PRINTER_2, ports.bar],
  ]);
  for (const { deviceId, rowId } of tables.all('devices')) {
    const tcpport = byModel.get(Number(deviceId));
    if (tcpport) tables.edit('devices', rowId, { tcpport });
  }
}

/** No order is printed for the cooks. */
export function closeKitchen({ tables }: Office): void {
  for (const { rowId } of tables.all('kitchenPrinters')) tables.remove('kitchenPrinters', rowId);
}

/** A till in a plain browser prints nothing; without printers it doesn't say so either. */
export function unplugPrinters(office: Office): void {
  const { tables } = office;
  for (const { rowId, tcpport } of tables.all('devices')) if (tcpport) tables.remove('devices', rowId);
  closeKitchen(office);
}
