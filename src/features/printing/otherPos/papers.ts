import type { RootState } from '@/core/store/state';
import { modelOfNotation } from '@/features/devices/rules/printers';
import { selectDevices } from '@/features/devices/selectors';
import type { Device } from '@/features/devices/types';
import type { OutputList } from '../layout/tokens';
import { BEEP, MOCK_TEST_COMMAND } from '../layout/tokens';
import { findTerminalPrinter } from '../rules/printerChoice';
import { getPrinterDriver } from '../rules/printerDriver';
import { fitToPrinter, keepsWidths } from '../rules/widths';
import { readOrder } from './orderMark';

/** A paper that another till has sent to a printer of this one. */
export interface RemoteReceipt {
  /** The back office's own number for it. */
  id: number;
  /** The printer's number; 0 is the card terminal's, where there is one, else the receipt printer. */
  printer: number;
  /** 0 for an order to the kitchen. */
  copies: number;
  added?: string | null;
  isImage?: boolean | null;
  rawReceipt?: unknown;
}

/** How this till knows a paper that comes once more. */
export interface TakenOverPaper {
  id: number;
  /** The same for a paper that was sent twice, under two numbers; empty where nothing tells two orders apart. */
  mark: string;
}

/** Two numbers of 32 bits, as no single one is rare enough for the orders of a year. */
function shorten(text: string): string {
  let [a, b] = [0x811c9dc5, 0x1b873593];
  for (let at = 0; at < text.length; at += 1) {
    const code = text.charCodeAt(at);
    a = Math.imul(a ^ code, 0x01000193);
    b = Math.imul(b ^ code, 0x85ebca6b) ^ (b >>> 13);
  }
  return `${(a >>> 0).toString(36)}-${(b >>> 0).toString(36)}`;
}

export const traceOf = ({ id, added, printer, rawReceipt }: RemoteReceipt): TakenOverPaper => ({
  id,
  mark: added ? shorten(JSON.stringify([added, printer, rawReceipt])) : '',
});

export const isTakenOver = (known: readonly TakenOverPaper[], { id, mark }: TakenOverPaper): boolean =>
  known.some((paper) => paper.id === id || (mark !== '' && paper.mark === mark));

/** The model that another till means by that number. */
export const modelFor = (state: RootState, printer: number): number | undefined =>
  (printer === 0 ? findTerminalPrinter(state)?.deviceId : undefined) ?? modelOfNotation(printer);

/** Two tills whose receipt printers each print on the other would send one receipt to and fro for ever. */
const goesOnFor = (device: Device, { copies }: RemoteReceipt): boolean => !!device.destinationCashpoint && copies !== 0;

export function printerFor(state: RootState, paper: RemoteReceipt): Device | undefined {
  const model = modelFor(state, paper.printer);
  const device = selectDevices(state).find(({ deviceId }) => deviceId === model);
  return device && goesOnFor(device, paper) ? undefined : device;
}

/** No till opens the cash drawer of another. And who tries a printer from there doesn't stand here to hear how it went. */
const NOT_FROM_ELSEWHERE: readonly string[] = [BEEP, MOCK_TEST_COMMAND];

const isList = (receipt: unknown): receipt is OutputList =>
  Array.isArray(receipt) && receipt.length > 0 && receipt.every((element) => typeof element === 'string');

/** As this till's printer prints it, and the bill that it belongs to; nothing when it can't be printed. */
export function paperFor(state: RootState, device: Device, { rawReceipt, isImage, copies }: RemoteReceipt) {
  if (isImage || !isList(rawReceipt)) return null;
  const { receipt, order } = readOrder(rawReceipt);
  const allowed = copies === 0 ? receipt : receipt.filter((element) => !NOT_FROM_ELSEWHERE.includes(element));
  return { receipt: keepsWidths(state, device) ? allowed : fitToPrinter(allowed, getPrinterDriver(device)), order };
}
