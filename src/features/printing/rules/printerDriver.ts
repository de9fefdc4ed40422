import { DevicePort, PrintCodePage } from '@/core/constants/enums';
import { CARD_TERMINAL_PRINTERS, PAYMENT_TERMINALS } from '@/features/devices/rules/modelLists';
import { isDX8000Device } from '@/features/devices/rules/paymentDevices';
import { isRemoteDrvPrinter } from '@/features/devices/rules/printers';
import type { Device } from '@/features/devices/types';
import {
  cardTerminalPrinterDriver,
  escPosCommands,
  receiptKeywordReplacements,
  sdkPrinterCommands,
} from '../escpos/commands';
import type { DriverTable } from '../layout/tokens';

export const getTerminalPrinterDriver = (device: Pick<Device, 'deviceId'>): DriverTable =>
  isDX8000Device(device) ? receiptKeywordReplacements : cardTerminalPrinterDriver;

/** What the printer understands; without one receipts are built for the usual kind. */
export function getPrinterDriver(device: Device | null | undefined): DriverTable {
  if (!device) return escPosCommands;
  const { deviceId, port } = device;
  const isTerminal = CARD_TERMINAL_PRINTERS.includes(deviceId) || PAYMENT_TERMINALS.includes(deviceId);
  if (isTerminal || isDX8000Device(device)) return getTerminalPrinterDriver(device);
  return port === DevicePort.SDK ? sdkPrinterCommands : escPosCommands;
}

/**
 * Receipts reach it as pictures: it lacks the letters, or stands at another cashpoint behind a driver. How all others
 * there print is that cashpoint's own affair.
 */
export const isPicturePrinter = (device: Device): boolean =>
  isRemoteDrvPrinter(device) || (device.codePage === PrintCodePage.Arabic_WPC1256 && !device.destinationCashpoint);
