import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { selectCashpointId } from '@/features/cashpoint/selectors';
import { isReceiptPrinter, modelOfNotation } from '@/features/devices/rules/printers';
import { selectDevices } from '@/features/devices/selectors';
import type { Device } from '@/features/devices/types';
import { addToPrinterQueue } from '../actions';
import { escPosCommands } from '../escpos/commands';
import type { DriverTable, OutputList } from '../layout/tokens';
import { getPrinterDriver } from '../rules/printerDriver';
import type { PrintParams, PrintTarget } from '../types';
import type { KitchenTicket } from './types';

/** How a ticket reaches its printer. */
export interface TicketRoute {
  /** Kitchen printers call the cook with it. On a receipt printer it would open the cash drawer. */
  beeps: boolean;
  /** What the printer understands; one at another till is served by that till. */
  driver: DriverTable;
  send: (receipt: OutputList, params: PrintParams, copies: number) => ThunkAction;
}

const isDrawerPrinter = (notation: number): boolean => isReceiptPrinter({ deviceId: modelOfNotation(notation) ?? 0 });

const toDevice = (device: Device): TicketRoute => ({
  beeps: !isReceiptPrinter(device),
  driver: getPrinterDriver(device),
  send: (receipt, params, copies) => (dispatch) => {
    for (let copy = 0; copy < copies; copy += 1) dispatch(addToPrinterQueue(receipt, device, params));
  },
});

/** Another till prints its own number of copies. */
function toOtherPos(destinationPos: number, notation: number, from: Partial<Device>): TicketRoute {
  const { port, alias, codePage } = from;
  const ofThatPos = { destinationCashpoint: destinationPos, deviceId: notation, isKitchenReceipt: true };
  const device: PrintTarget = { port, alias, codePage, ...ofThatPos };
  return {
    beeps: !isDrawerPrinter(notation),
    driver: escPosCommands,
    send: (receipt, params) => (dispatch) => void dispatch(addToPrinterQueue(receipt, device, params)),
  };
}

const isGiven = (value: number | string | null | undefined): value is number | string =>
  value !== null && value !== undefined && value !== '';

/** Nothing when no printer can be reached that way: then nobody would cook what the ticket orders. */
export function ticketRoute(state: RootState, { printer, deviceId }: KitchenTicket): TicketRoute | null {
  const { toCashPointId, printerId, kitchenPrinterName } = printer;
  const alias = kitchenPrinterName ?? undefined;
  if (toCashPointId !== selectCashpointId(state) && isGiven(printerId)) {
    return toOtherPos(toCashPointId, printerId, {
      alias,
      port: String(printer.port ?? ''),
      codePage: String(printer.codePage ?? ''),
    });
  }
  const device = selectDevices(state).find((candidate) => candidate.deviceId === deviceId);
  if (!device) return null;
  const { destinationCashpoint, destinationPrinter } = device;
  if (!destinationCashpoint) return toDevice(device);
  if (!isGiven(destinationPrinter)) return null;
  return toOtherPos(destinationCashpoint, Number(destinationPrinter), { ...device, alias });
}
