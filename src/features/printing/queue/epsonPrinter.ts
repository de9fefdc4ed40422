import { nativeModule } from '@/core/platform/nativeModules';
import type { ThunkAction } from '@/core/store/thunk';
import { bytesToBase64 } from '@/core/utils/encoding';
import type { ReceiptPicture } from '../picture/renderReceipt';
import type { PrintJob } from '../types';
import { attempt } from './attempt';
import { acquirePrinter } from './busyPrinters';

/** The maker's own way to its printers, from a handheld. What is added waits in the module until it is sent. */
export interface EpsonPrinter {
  create(target: string, deviceName: string, language: string): Promise<unknown>;
  connect(timeout: number): Promise<unknown>;
  disconnect(): Promise<unknown>;
  addTextLanguage(language: string): Promise<unknown>;
  addFeedLine(lines: number): Promise<unknown>;
  /** Bytes in Base64. */
  addCommand(bytes: string): Promise<unknown>;
  addImage(picture: { source: string; width: number; mode: string; halftone: string }): Promise<unknown>;
  addCut(kind: string): Promise<unknown>;
  send(timeout: number): Promise<unknown>;
  /** Tells of each one that it finds by the event "printerFound", with its `target` and `deviceName`. */
  startDiscovery(search: { timeout: number; onlyBonded: boolean }): Promise<unknown>;
  stopDiscovery(): Promise<unknown>;
  /** Has the system ask the user with which printer. */
  pairBluetoothDevice(): Promise<unknown>;
}

declare module '@/core/platform/nativeModules' {
  interface NativeModules {
    EscPosPrinter: EpsonPrinter;
  }
}

/** How the module reaches a printer. It knows few models by name, and takes these for all. */
interface Way {
  target: string;
  deviceName: string;
  connectLimit: number;
}
const byBluetooth = (target: string): Way => ({ target, deviceName: 'TM-m30II', connectLimit: 15_000 });
const byNetwork = (ip: string): Way => ({ target: `TCP:${ip}`, deviceName: 'TM-T20', connectLimit: 3000 });

const SEND_LIMIT = 10_000;
/** In which one paper gets there or fails. */
export const LONGEST_ON_EPSON = 30_000;

/** Throws where there is none: on the desktop, and on handhelds without the maker's module. */
export function epsonPrinter(): EpsonPrinter {
  const printer = nativeModule('EscPosPrinter')?.operations;
  if (!printer) throw new Error("Epson's own way to its printers is missing on this device");
  return printer as EpsonPrinter;
}

/** The module prints one paper at a time, on whichever printer: the queue hands the others over again. */
export const attemptOnEpson =
  (job: PrintJob, print: () => Promise<void>, isLast?: () => boolean): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    const free = acquirePrinter('EscPosPrinter', LONGEST_ON_EPSON);
    if (!free) return;
    try {
      await dispatch(attempt(job, { print, longest: LONGEST_ON_EPSON, isLast }));
    } finally {
      free();
    }
  };

async function printBy(way: Way, add: (printer: EpsonPrinter) => Promise<unknown>): Promise<void> {
  const printer = epsonPrinter();
  await printer.create(way.target, way.deviceName, 'ANK');
  try {
    await printer.connect(way.connectLimit);
    await printer.addTextLanguage('multi');
    await printer.addFeedLine(1);
    await add(printer);
    await printer.send(SEND_LIMIT);
  } finally {
    await printer.disconnect().catch((error) => console.warn('Epson printer:', error));
  }
}

export const sendReceiptToEscPosBtPrinter = (bytes: Uint8Array, address: string): Promise<void> =>
  printBy(byBluetooth(address), (printer) => printer.addCommand(bytesToBase64(bytes)));

const printImageBy = (way: Way, { data, width }: ReceiptPicture): Promise<void> =>
  printBy(way, async (printer) => {
    const source = `data:image/png;base64,${data}`;
    await printer.addImage({ source, width, mode: 'mono', halftone: 'errorDiffusion' });
    await printer.addCut('feed');
  });

export const sendImageToEscPosBtPrinter = (picture: ReceiptPicture, address: string): Promise<void> =>
  printImageBy(byBluetooth(address), picture);

export const sendImageToEscPosTcpPrinter = (picture: ReceiptPicture, ip: string): Promise<void> =>
  printImageBy(byNetwork(ip), picture);
