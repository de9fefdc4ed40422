import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { selectCashpointId } from '@/features/cashpoint/selectors';
import type { KitchenPrinterNet } from '@/features/config/types';
import { isReceiptPrinter } from '@/features/devices/rules/printers';
import { selectDevices } from '@/features/devices/selectors';
import type { Device } from '@/features/devices/types';
import { addToPrinterQueue } from '../actions';
import { escPosCommands } from '../escpos/commands';
import type { DriverTable, OutputList } from '../layout/tokens';
import { modelOf } from '../rules/deviceTexts';
import { findTerminalPrinter, isPrinterGiven } from '../rules/printerChoice';
import { getPrinterDriver, isPicturePrinter } from '../rules/printerDriver';
import type { PrintParams, PrintTarget } from '../types';
import type { KitchenTicket } from './types';

/** How a ticket reaches its printer. */
export interface TicketRoute {
  /** Kitchen printers call the cook with it. On a receipt printer it would open the cash drawer. */
  beeps: boolean;
  /** What the printer understands; one at another till is served by that till. */
  driver: DriverTable;
  /** As a picture, on which columns have widths of their own. */
  isDrawn: boolean;
  send: (receipt: OutputList, params: PrintParams, copies: number) => ThunkAction;
}

/** A kitchen printer set to the receipt printer means the card terminal's, where the till has one. */
const modelFor = (state: RootState, { printerId, deviceId }: KitchenPrinterNet) =>
  (printerId === 0 && findTerminalPrinter(state)?.deviceId) || deviceId;

const atOtherPos = (
  destinationCashpoint: number,
  notation: number,
  { port, alias, codePage }: Partial<Device>,
): PrintTarget => ({ port, alias, codePage, destinationCashpoint, deviceId: notation, isKitchenReceipt: true });

/** Where a kitchen's orders come out now; nothing when no printer can be reached that way. */
export function printerOfKitchen(state: RootState, kitchen: KitchenPrinterNet): PrintTarget | null {
  const { toCashPointId, printerId, kitchenPrinterName, port, codePage } = kitchen;
  const alias = kitchenPrinterName ?? undefined;
  if (toCashPointId !== selectCashpointId(state) && isPrinterGiven(printerId)) {
    return atOtherPos(toCashPointId, printerId, { alias, port: String(port ?? ''), codePage: String(codePage ?? '') });
  }
  const model = modelFor(state, kitchen);
  const device = selectDevices(state).find(({ deviceId }) => deviceId === model);
  if (!device?.destinationCashpoint) return device ?? null;
  const { destinationCashpoint, destinationPrinter } = device;
  if (!isPrinterGiven(destinationPrinter)) return null;
  return atOtherPos(destinationCashpoint, Number(destinationPrinter), { ...device, alias });
}

export const hasDrawer = (printer: PrintTarget): boolean => isReceiptPrinter({ deviceId: modelOf(printer) });

/** Nothing when nobody would cook what the ticket orders. */
export function ticketRoute(state: RootState, { printer }: Pick<KitchenTicket, 'printer'>): TicketRoute | null {
  const device = printerOfKitchen(state, printer);
  if (!device) return null;
  const { isKitchenReceipt } = device;
  return {
    beeps: !hasDrawer(device),
    driver: isKitchenReceipt ? escPosCommands : getPrinterDriver(device),
    isDrawn: !isKitchenReceipt && isPicturePrinter(device),
    send: (receipt, params, copies) => (dispatch) => {
      const ofKitchen = printer.kitchenPrinterId;
      // Another till prints its own number of copies.
      const count = isKitchenReceipt ? 1 : copies;
      for (let copy = 0; copy < count; copy += 1) {
        dispatch(addToPrinterQueue(receipt, device, { ...params, ofKitchen }));
      }
    },
  };
}
