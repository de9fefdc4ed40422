/*
 * Turns a receipt, a list of text pieces and command tokens, into the bytes that a printer takes.
 * Each element is tried as a symbol, then as a command, and is otherwise converted as text. One
 * path writes text in the device's code page and also accepts raw hex, the other writes UTF-8 with
 * the commands of built-in printers.
 */
import { PrintCodePage } from '@/core/constants/enums';
import type { DriverTable, OutputList } from '../layout/tokens';
import { afterPrefix, BARCODE_PRINT_PREFIX, QR_PRINT_PREFIX, RAW_HEX_PREFIX } from '../layout/tokens';
import type { CharTable } from './codePages';
import { codePageDrivers, convertTextToCodePage, cp437CharTable, utf8Converter } from './codePages';
import { escPosCommands, sdkPrinterCommands } from './commands';
import { buildBarcodeCode128, buildQr } from './symbols';

/**
 * Reads two digits at a time and skips what forms no pair: '1B40' gives [27, 64].
 */
const hexToBytes = (digits: string): number[] =>
  (digits.match(/[\dA-Fa-f]{2}/g) ?? []).map((pair) => Number.parseInt(pair, 16));

const commandBytes = (commands: DriverTable): Map<string, number[]> =>
  new Map(Object.entries(commands).flatMap(([token, digits]) => (digits ? [[token, hexToBytes(digits)]] : [])));

const escPosBytes = commandBytes(escPosCommands);
/**
 * '{Logo}' stands for itself here and holds no hex pair, so it maps to an empty list. That still
 * counts as found, and the token puts nothing on paper.
 */
const sdkBytes = commandBytes(sdkPrinterCommands);

/**
 * Undefined means that the element is no symbol, which lets callers go on with ??.
 */
function symbolBytes(element: string): number[] | undefined {
  const qr = afterPrefix(element, QR_PRINT_PREFIX);
  if (qr !== undefined) return buildQr(qr);
  const barcode = afterPrefix(element, BARCODE_PRINT_PREFIX);
  return barcode === undefined ? undefined : buildBarcodeCode128(barcode);
}

/**
 * Raw hex goes first and text last, since the text conversion accepts anything and would print a
 * token literally.
 */
function elementBytes(element: string, table: CharTable, isKnown: boolean): number[] {
  const raw = afterPrefix(element, RAW_HEX_PREFIX);
  if (raw !== undefined) return hexToBytes(raw);
  return symbolBytes(element) ?? escPosBytes.get(element) ?? convertTextToCodePage(element, table, isKnown);
}

/**
 * A receipt as one stream of bytes in the printer's code page. `announced` has the stream begin with that code page's
 * selector, for printers that were set to another.
 */
export function applyCodePage(
  receipt: Readonly<OutputList>,
  device: { codePage?: string | null },
  announced = false,
): Uint8Array {
  // A missing or empty name means cp437. An unknown name also gets the cp437 table, but no
  // selector.
  const codePage = codePageDrivers.get(device.codePage || PrintCodePage.cp437);
  const table = codePage?.table ?? cp437CharTable;
  const selector = announced ? (codePage?.selector ?? []) : [];
  // Decides what happens to characters outside the table. With the Baltic page announced, „ leaves
  // as a plain quote, 0x22; unannounced, it leaves as its three UTF-8 bytes.
  const isKnown = selector.length > 0;
  return Uint8Array.from([...selector, ...receipt.flatMap((element) => elementBytes(element, table, isKnown))]);
}

const UTF8_MODE = [0x1c, 0x26, 0x1c, 0x43, 0xff];

/** The same for a printer that is built into a handheld: it reads UTF-8. */
export const prepareSunMiV2ProReceipt = (receipt: Readonly<OutputList>): Uint8Array =>
  Uint8Array.from([
    ...UTF8_MODE,
    ...receipt.flatMap((element) => symbolBytes(element) ?? sdkBytes.get(element) ?? [...utf8Converter(element)]),
  ]);
