import type { RootState } from '@/core/store/state';
import { setting } from '@/features/config/settings';
import { CARD_TERMINAL_PRINTERS, RECEIPT_PRINTERS } from '@/features/devices/rules/modelLists';
import { PAYNT_PAX_LOCAL_LINK } from '@/features/devices/rules/models';
import { getCardPaymentDevice } from '@/features/devices/rules/paymentDevices';
import { isReceiptPrinter } from '@/features/devices/rules/printers';
import { selectDevices } from '@/features/devices/selectors';
import type { Device } from '@/features/devices/types';
import { cardTerminalPrinterDriver } from '../escpos/commands';
import type { DriverTable } from '../layout/tokens';
import { getPrinterDriver, getTerminalPrinterDriver } from './printerDriver';

/** Whether a setting names one: printer 0 is one, too. */
export const isPrinterGiven = (printer: number | string | null | undefined): printer is number | string =>
  printer !== null && printer !== undefined && printer !== '';

/** A printer, and the commands with which receipts for it are built. */
export interface PrinterChoice {
  printer: Device;
  driver: DriverTable;
}

const findIpPrinter = (state: RootState): Device | undefined => selectDevices(state).find(isReceiptPrinter);

/** The printer of a card terminal: that model, or the first there is. */
export const findTerminalPrinter = (state: RootState, model?: number): Device | undefined =>
  selectDevices(state).find(({ deviceId }) =>
    model === undefined ? CARD_TERMINAL_PRINTERS.includes(deviceId) : deviceId === model,
  );

export const printAvailable = (state: RootState): boolean => !!findIpPrinter(state);

export const terminalPrintAvailable = (state: RootState, model?: number): boolean =>
  !!findTerminalPrinter(state, model);

/** For screens, which show their print buttons by it. */
export const hasReceiptPrinter = (devices: readonly Device[]): boolean =>
  devices.some(({ deviceId }) => RECEIPT_PRINTERS.includes(deviceId));

export const ingenicoPrintAllowed = (state: RootState): boolean => setting(state, 'EMV_USEINGENICOPRINT');

const ofReceipts = (printer: Device): PrinterChoice => ({ printer, driver: getPrinterDriver(printer) });
const ofTerminal = (printer: Device): PrinterChoice => ({ printer, driver: getTerminalPrinterDriver(printer) });

/** The card terminal prints though no printer of it is set up; one that can't print is no printer. */
function paymentDeviceChoice(state: RootState): PrinterChoice | null {
  const printer = getCardPaymentDevice(selectDevices(state));
  if (!printer || printer.deviceId === PAYNT_PAX_LOCAL_LINK) return null;
  return { printer, driver: cardTerminalPrinterDriver };
}

/** Where a receipt comes out: some prefer the receipt printer to that of the card terminal, some insist on it. */
export function getPrinterWithDriverFromState(
  state: RootState,
  preferReceiptPrinter = false,
  forceReceiptPrinter = false,
): PrinterChoice | null {
  const receipts = findIpPrinter(state);
  const terminal = findTerminalPrinter(state);
  const isIngenicoAllowed = ingenicoPrintAllowed(state);
  if (receipts && terminal) {
    const takesReceiptPrinter = forceReceiptPrinter || (!isIngenicoAllowed && preferReceiptPrinter);
    return takesReceiptPrinter ? ofReceipts(receipts) : ofTerminal(terminal);
  }
  if (receipts) {
    return isIngenicoAllowed && preferReceiptPrinter ? paymentDeviceChoice(state) : ofReceipts(receipts);
  }
  return terminal ? ofTerminal(terminal) : null;
}

export const getIpReceiptPrinterCandidates = (devices: readonly Device[]): Device[] => devices.filter(isReceiptPrinter);

export const findIpReceiptCandidateByRowId = (
  candidates: readonly Device[],
  rowId: number | null | undefined,
): Device | undefined => (rowId ? candidates.find((device) => device.rowId === rowId) : undefined);

/** Several printers could take the receipt, and nothing says which. */
export function shouldPromptForIpReceiptPrinterSelection(state: RootState): boolean {
  const choice = getPrinterWithDriverFromState(state);
  return !!choice && isReceiptPrinter(choice.printer) && getIpReceiptPrinterCandidates(selectDevices(state)).length > 1;
}
