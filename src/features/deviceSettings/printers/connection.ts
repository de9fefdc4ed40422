import { BTDeviceType, DevicePort } from '@/core/constants/enums';
import { isDesktopWindows } from '@/core/platform/platform';
import { bluetoothPrinterOf } from '@/features/devices/rules/deviceInfo';
import { COM_PRINTER_DEFAULT_BAUD, isComPort } from '@/features/devices/rules/serialSettings';
import type { Device } from '@/features/devices/types';
import { hasComPort } from '../fields/ComPortRow';

/** How a printer hangs on the till. Bluetooth printers come in two kinds, with one port. */
export type PrinterKind = 'TCP' | 'SDK' | 'DRV' | 'BT' | 'BT_GENERAL' | 'COM';

export function kindOf(printer: Device): PrinterKind | undefined {
  const { port } = printer;
  if (port === DevicePort.BT) return bluetoothPrinterOf(printer).isEpson ? 'BT' : 'BT_GENERAL';
  if (isComPort(port)) return 'COM';
  return port === DevicePort.TCP || port === DevicePort.SDK || port === DevicePort.DRV ? port : undefined;
}

/** Stands in the form for another POS that is still to be chosen; null is a printer of this one. */
const SOME_OTHER_POS = 0;

export const isAtOtherPos = ({ destinationCashpoint }: Device): boolean => destinationCashpoint != null;

export const atThisPos = (printer: Device): Device => ({
  ...printer,
  destinationCashpoint: null,
  destinationPrinter: null,
});

export const atOtherPos = (printer: Device): Device => ({
  ...printer,
  destinationCashpoint: SOME_OTHER_POS,
  destinationPrinter: null,
});

/** Only Windows has drivers; elsewhere they are those of another POS. */
const withPlace = (printer: Device): Device => {
  const isElsewhere = printer.port === DevicePort.DRV && !printer.deviceInfo?.trim() && !isDesktopWindows();
  return isElsewhere ? atOtherPos(printer) : atThisPos(printer);
};

/** A stored printer as its form takes it. */
export const forForm = (printer: Device): Device => (printer.destinationCashpoint ? printer : withPlace(printer));

const BLUETOOTH = { BT: BTDeviceType.Epson, BT_GENERAL: BTDeviceType.General } as const;

/** What was set for one kind of connection says nothing for another. */
export function connectBy(printer: Device, kind: PrinterKind): Device {
  // Choosing the COM port again begins anew, too: its number may have been wrong.
  if (kind === kindOf(printer) && kind !== 'COM') return printer;
  const isBluetooth = kind === 'BT' || kind === 'BT_GENERAL';
  return withPlace({
    ...printer,
    port: isBluetooth ? DevicePort.BT : kind,
    ip: '',
    tcpport: kind === 'TCP' ? 9100 : null,
    codePage: '',
    deviceInfo: isBluetooth ? JSON.stringify({ type: BLUETOOTH[kind] }) : '',
    ...(kind === 'COM' && { baud: COM_PRINTER_DEFAULT_BAUD }),
  });
}

/** Whether it says all that is needed to print there. */
export function isPrinterComplete(printer: Device): boolean {
  const { ip, tcpport, deviceInfo, destinationCashpoint, destinationPrinter } = printer;
  const isReachable: Record<PrinterKind, () => boolean> = {
    TCP: () => !!ip && !!tcpport,
    SDK: () => true,
    DRV: () => !!deviceInfo?.trim(),
    BT: () => !!ip && !!deviceInfo,
    BT_GENERAL: () => !!ip && !!deviceInfo,
    COM: () => hasComPort(printer),
  };
  const kind = kindOf(printer);
  if (isAtOtherPos(printer) && (kind === 'TCP' || kind === 'DRV')) {
    return !!destinationCashpoint && destinationPrinter != null;
  }
  return kind === undefined || isReachable[kind]();
}
