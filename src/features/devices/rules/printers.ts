import { DevicePort } from '@/core/constants/enums';
import { deviceFacts, deviceModels } from '../facts';
import type { Device } from '../types';
import { CASHBOX } from './models';
import { isComPort } from './serialSettings';

type Devices = readonly Device[];

/** Those for the guest's receipts; the printers of card terminals don't count. */
export const isReceiptPrinter = ({ deviceId }: Pick<Device, 'deviceId'>): boolean =>
  deviceFacts(deviceId)?.prints === 'receipts';

/** The number by which another cashpoint asks for a printer says which model it is here. */
export const modelOfNotation = (asked: number): number | undefined =>
  deviceModels.find(({ notation }) => notation === asked)?.model;

/** The system's driver prints, on another cashpoint. */
export const isRemoteDrvPrinter = ({ port, destinationCashpoint }: Device): boolean =>
  port === DevicePort.DRV && !!destinationCashpoint;

export const isLocalDrvPrinter = ({ port, destinationCashpoint }: Device): boolean =>
  port === DevicePort.DRV && !destinationCashpoint;

/** The choice holds as long as that receipt printer is there. */
export function reconcileLastReceiptPrinterRowId(devices: Devices, rowId: number | null | undefined): number | null {
  const chosen = devices.find((device) => device.rowId === rowId);
  return rowId != null && chosen && isReceiptPrinter(chosen) ? rowId : null;
}

const findComCashDrawer = (devices: Devices): Device | undefined =>
  devices.find(({ deviceId, port }) => deviceId === CASHBOX && isComPort(port));

/** What opens the drawer: the drawer's own port, or the first receipt printer that it hangs on. */
export function resolveCashDrawerTarget(devices: Devices, isOnWindowsDesktop: boolean): Device | undefined {
  const drawer = isOnWindowsDesktop ? findComCashDrawer(devices) : undefined;
  if (drawer) return drawer;
  const printer = devices.find(isReceiptPrinter);
  if (!printer || isRemoteDrvPrinter(printer)) return undefined;
  return isLocalDrvPrinter(printer) && !isOnWindowsDesktop ? undefined : printer;
}
