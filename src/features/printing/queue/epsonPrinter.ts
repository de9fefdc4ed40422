import { nativeModule } from '@/core/platform/nativeModules';
import { bytesToBase64 } from '@/core/utils/encoding';
import type { ReceiptPicture } from '../picture/renderReceipt';

/** The maker's own way to its Bluetooth printers. What is added waits in the module until it is sent. */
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

/** The module knows no other name, and takes it for all. */
const DEVICE_NAME = 'TM-m30II';
const CONNECT_LIMIT = 15_000;
const SEND_LIMIT = 10_000;
/** In which one paper gets there or fails. */
export const LONGEST_ON_EPSON = CONNECT_LIMIT + SEND_LIMIT + 5000;

/** Throws where there is none: on the desktop, and on handhelds without the maker's module. */
export function epsonPrinter(): EpsonPrinter {
  const printer = nativeModule('EscPosPrinter')?.operations;
  if (!printer) throw new Error('Epson Bluetooth printers are not supported on this device');
  return printer as EpsonPrinter;
}

async function printBy(target: string, add: (printer: EpsonPrinter) => Promise<unknown>): Promise<void> {
  const printer = epsonPrinter();
  await printer.create(target, DEVICE_NAME, 'ANK');
  try {
    await printer.connect(CONNECT_LIMIT);
    await printer.addTextLanguage('multi');
    await printer.addFeedLine(1);
    await add(printer);
    await printer.send(SEND_LIMIT);
  } finally {
    await printer.disconnect().catch((error) => console.warn('Epson Bluetooth printer:', error));
  }
}

export const sendReceiptToEscPosBtPrinter = (bytes: Uint8Array, target: string): Promise<void> =>
  printBy(target, (printer) => printer.addCommand(bytesToBase64(bytes)));

export const sendImageToEscPosBtPrinter = ({ data, width }: ReceiptPicture, target: string): Promise<void> =>
  printBy(target, async (printer) => {
    const source = `data:image/png;base64,${data}`;
    await printer.addImage({ source, width, mode: 'mono', halftone: 'errorDiffusion' });
    await printer.addCut('feed');
  });
