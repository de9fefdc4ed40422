import type { Call, Routes } from '../call';
import { integer, Refusal, record } from '../call';
import { changed } from '../changes';

/** One printer, reader or drawer of a cashpoint; the till decides what else belongs to it. */
export interface Device {
  rowId: number;
  cashpointId: number;
  deviceId: number;
  port?: string;
  ip?: string;
  tcpport?: number | null;
  alias?: string;
  [setting: string]: unknown;
}

/** Where the orders of a kitchen printer come out. */
export interface KitchenPrinter {
  rowId: number;
  kitchenPrinterId: number;
  kitchenPrinterName: string;
  fromCashPointId: number;
  toCashPointId: number;
  printerId: number;
  deviceId: number;
  port: string;
  codePage: string;
  destinationScreen: string;
  hideFromOtherPrinters: boolean;
  disableOtherPrinterRows: boolean;
  redirectable: boolean;
}

declare module '../tables' {
  interface TableRows {
    devices: Device;
    kitchenPrinters: KitchenPrinter;
  }
}

function ownDevice({ tables, cashpointId }: Call, rowId: unknown): Device {
  const device = tables.get('devices', integer(rowId, 'rowId'));
  if (device?.cashpointId !== cashpointId) throw new Refusal(404, 'Device_NotFound', 'There is no such device');
  return device;
}

function addDevice({ tables, cashpointId, body }: Call): Device {
  const sent = record(body);
  const rowId = tables.nextKey('devices');
  return tables.put('devices', rowId, { ...sent, deviceId: integer(sent.deviceId, 'deviceId'), rowId, cashpointId });
}

function changeDevice(call: Call): Device {
  const { rowId, cashpointId } = ownDevice(call, call.params.rowId);
  return call.tables.put('devices', rowId, { ...(record(call.body) as Device), rowId, cashpointId });
}

function deleteDevice(call: Call): void {
  call.tables.remove('devices', ownDevice(call, call.query.get('rowId')).rowId);
}

/** A terminal's new address, told by the model of the device. */
function changeAddress({ tables, cashpointId, body }: Call): void {
  const { deviceId, ip, tcpport } = record(body);
  const device = tables.all('devices').find((each) => each.cashpointId === cashpointId && each.deviceId === deviceId);
  if (!device) throw new Refusal(404, 'Device_NotFound', 'There is no such device');
  tables.edit('devices', device.rowId, { ip: String(ip), tcpport: integer(tcpport, 'tcpport') });
}

/** What a card terminal tells of itself: the till writes to it in the protocol that it speaks. */
function keepTerminalInfo({ tables, cashpointId, body }: Call): void {
  const { deviceId, protocolVersion } = record(body);
  const device = tables.all('devices').find((each) => each.cashpointId === cashpointId && each.deviceId === deviceId);
  if (!device) throw new Refusal(404, 'Device_NotFound', 'There is no such device');
  tables.edit('devices', device.rowId, { protocolVersion: String(protocolVersion) });
}

/** Those that a cashpoint's orders go to, and those whose orders come out there. */
const ownKitchenPrinters = (call: Call) =>
  changed('kitchenPrinters')(call).filter(({ fromCashPointId, toCashPointId }) =>
    [fromCashPointId, toCashPointId].includes(call.cashpointId),
  );

function redirectKitchenPrinter({ tables, params, body }: Call): KitchenPrinter {
  const rowId = integer(params.rowId, 'rowId');
  const printer = tables.get('kitchenPrinters', rowId);
  if (!printer) throw new Refusal(404, 'KitchenPrinter_NotFound', 'There is no such kitchen printer');
  if (!printer.redirectable)
    throw new Refusal(403, 'KitchenPrinter_Fixed', 'This kitchen printer may not be redirected');
  return tables.put('kitchenPrinters', rowId, { ...printer, ...record(body), rowId });
}

export const deviceRoutes: Routes = {
  'GET Devices': (call) => changed('devices')(call).filter(({ cashpointId }) => cashpointId === call.cashpointId),
  'POST Devices': addDevice,
  'PUT Devices/UpdateDevice': changeAddress,
  'PUT Devices/UpdateTerminalInfo': keepTerminalInfo,
  'PUT Devices/:rowId': changeDevice,
  'DELETE Devices': deleteDevice,
  'GET KitchenPrinterNet': ownKitchenPrinters,
  'PUT KitchenPrinterNet/:rowId': redirectKitchenPrinter,
};
