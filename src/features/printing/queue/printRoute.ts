import { DevicePort } from '@/core/constants/enums';
import type { DeviceFacts } from '@/features/devices/facts';
import { deviceFacts } from '@/features/devices/facts';
import { isRemoteDrvPrinter } from '@/features/devices/rules/printers';
import { isComPort } from '@/features/devices/rules/serialSettings';
import { isPicturePrinter } from '../rules/printerDriver';
import type { PrintJob, PrintTarget } from '../types';

/** The ways from the till to a printer. */
export type PrintRoute =
  | 'picture'
  | NonNullable<DeviceFacts['terminal']>
  | 'otherCashpoint'
  | 'builtIn'
  | 'bluetooth'
  | 'serial'
  | 'driver'
  | 'network';

const PORTS: ReadonlyMap<string | undefined, PrintRoute> = new Map([
  [DevicePort.SDK, 'builtIn'],
  [DevicePort.BT, 'bluetooth'],
  [DevicePort.DRV, 'driver'],
]);

export function printRoute({ device, params }: Pick<PrintJob, 'device' | 'params'>): PrintRoute {
  const { deviceId, port, destinationCashpoint, isKitchenReceipt } = device;
  // A kitchen's printer at another cashpoint has its number there in the place of a model.
  const terminal = isKitchenReceipt ? undefined : deviceFacts(deviceId)?.terminal;
  if (destinationCashpoint && !terminal) return 'otherCashpoint';
  if (!params.forceHex && isPicturePrinter(device)) return 'picture';
  return terminal ?? PORTS.get(port) ?? (isComPort(port) ? 'serial' : 'network');
}

const LOCAL: readonly (string | undefined)[] = [DevicePort.SDK, DevicePort.BT];

/** Prints without any network. */
export const isLocalPrint = (device: PrintTarget): boolean =>
  LOCAL.includes(device.port) ||
  isComPort(device.port) ||
  (device.port === DevicePort.DRV && !isRemoteDrvPrinter(device));

/** Tells one machine from another: each prints one paper at a time, whatever the others do. */
export function printerKey(device: PrintTarget): string {
  const { deviceId, port, ip, tcpport, deviceInfo, destinationCashpoint, destinationPrinter } = device;
  if (destinationCashpoint) return `POS:${destinationCashpoint}:${destinationPrinter ?? deviceId}`;
  if (port === DevicePort.DRV) return `DRV:${deviceInfo || '?'}`;
  if (port === DevicePort.BT) return ip ?? '';
  if (isComPort(port)) return port ?? '';
  const terminal = deviceFacts(deviceId)?.terminal;
  // A card terminal and the printer in it are two devices of the list.
  if (terminal) return `${terminal}:${ip ?? ''}`;
  return port === DevicePort.SDK ? `device:${deviceId}` : `${ip}:${tcpport}`;
}
