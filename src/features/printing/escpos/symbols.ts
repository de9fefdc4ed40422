import { utf8Converter } from './codePages';

const CENTER = [0x1b, 0x61, 0x01];
const LEFT = [0x1b, 0x61, 0x00];
const GS = 0x1d;

/** More fits into no QR code, and a longer one would run over its length field into the printer's commands. */
const LONGEST_QR = 2953;

const isLatin = (data: string): boolean => [...data].every((char) => char.charCodeAt(0) <= 0xff && char.length === 1);

const bytesOf = (data: string): number[] =>
  isLatin(data) ? [...data].map((char) => char.charCodeAt(0)) : [...utf8Converter(data)];

const qrCommand = (fn: number, ...data: number[]): number[] => {
  const length = data.length + 2;
  return [GS, 0x28, 0x6b, length & 0xff, length >> 8, 0x31, fn, ...data];
};

/** Up to these lengths a code fits on the narrowest rolls, 384 dots wide. A printer leaves out a code that is wider. */
const WIDEST = { strong: 240, medium: 620 };

/** The more a code holds, the smaller its dots and the more of it may be lost to a crease, as long as the paper is wide enough. */
function proportions(length: number, size: number, adapt: boolean): { size: number; correction: number } {
  const smaller = (by: number, least: number): number => (adapt ? Math.max(least, size - by) : size);
  if (length <= 50) return { size, correction: 0x30 };
  if (length <= 100) return { size: smaller(1, 5), correction: 0x31 };
  if (length <= WIDEST.strong) return { size: smaller(2, 3), correction: 0x32 };
  if (length <= WIDEST.medium) return { size: smaller(3, 3), correction: 0x31 };
  return { size: smaller(4, 3), correction: 0x30 };
}

/** The bytes that print a QR code; none without data. */
export function buildQr(data: string, size = 7, adapt = true): number[] {
  const bytes = bytesOf(data);
  if (bytes.length === 0 || bytes.length > LONGEST_QR) return [];
  const { size: moduleSize, correction } = proportions(bytes.length, size, adapt);
  return [
    ...[0x1b, 0x21, 0x00],
    ...CENTER,
    ...qrCommand(0x41, 0x32, 0x00),
    ...qrCommand(0x43, moduleSize),
    ...qrCommand(0x45, correction),
    ...qrCommand(0x50, 0x30, ...bytes),
    ...qrCommand(0x51, 0x30),
    ...qrCommand(0x52, 0x30),
    0x0a,
    ...LEFT,
  ];
}

const LONGEST_BARCODE = 253;
const PRINTABLE = /^[\x20-\x7f]+$/;

/** The bytes that print a Code128 barcode; none for what such a code can't hold. */
export function buildBarcodeCode128(data: string): number[] {
  if (data.length < 2 || !PRINTABLE.test(data)) return [];
  // A brace begins a command inside the data; two of them are one to print.
  const bytes = bytesOf(data.replaceAll('{', '{{'));
  if (bytes.length > LONGEST_BARCODE) return [];
  return [...CENTER, GS, 0x48, 0x00, GS, 0x77, 0x02, GS, 0x6b, 0x49, bytes.length + 2, 0x7b, 0x42, ...bytes];
}
