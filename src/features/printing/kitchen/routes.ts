import { DevicePort } from '@/core/constants/enums';
import { service } from '@/core/services';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { selectCashpointId } from '@/features/cashpoint/selectors';
import { isReceiptPrinter, modelOfNotation } from '@/features/devices/rules/printers';
import { selectDevices } from '@/features/devices/selectors';
import type { Device } from '@/features/devices/types';
import { addToPrinterQueue } from '../actions';
import type { OutputList } from '../layout/tokens';
import type { PrintParams, PrintTarget } from '../types';
import type { KitchenTicket } from './types';

/** A paper for a printer that hangs on another till: it travels through the back office. */
export interface PaperForOtherPos {
  destinationPos: number;
  /** By the number that tills call each other's printers by. */
  printer: number;
  receipt: Readonly<OutputList>;
  /** 0: as many as that till prints for its own kitchen. */
  copies?: number;
  codePage?: string;
}

declare module '@/core/services' {
  interface OptionalServices {
    printToOtherPOS: (paper: PaperForOtherPos) => void;
  }
}

/** How a ticket reaches its printer. */
export interface TicketRoute {
  /** Kitchen printers call the cook with it. On a receipt printer it would open the cash drawer. */
  beeps: boolean;
  send: (receipt: OutputList, params: PrintParams, copies: number) => ThunkAction;
}

const isDrawerPrinter = (notation: number): boolean => isReceiptPrinter({ deviceId: modelOfNotation(notation) ?? 0 });

const toDevice = (device: PrintTarget, beeps: boolean): TicketRoute => ({
  beeps,
  send: (receipt, params, copies) => (dispatch) => {
    for (let copy = 0; copy < copies; copy += 1) dispatch(addToPrinterQueue(receipt, device, params));
  },
});

/** Another till prints its own number of copies. */
function toOtherPos(destinationPos: number, notation: number, from: Partial<Device>): TicketRoute | null {
  const beeps = !isDrawerPrinter(notation);
  if (from.port === DevicePort.DRV) {
    const { port, alias } = from;
    const device = { port, alias, destinationCashpoint: destinationPos, deviceId: notation, isKitchenReceipt: true };
    const once = toDevice(device, beeps);
    return { beeps, send: (receipt, params) => once.send(receipt, params, 1) };
  }
  const print = service('printToOtherPOS');
  if (!print) return null;
  const { codePage } = from;
  return {
    beeps,
    send: (receipt) => () => print({ destinationPos, printer: notation, receipt, codePage }),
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
  if (!destinationCashpoint) return toDevice(device, !isReceiptPrinter(device));
  if (!isGiven(destinationPrinter)) return null;
  return toOtherPos(destinationCashpoint, Number(destinationPrinter), { ...device, alias });
}
