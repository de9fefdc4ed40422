/**
 * The language of receipt layouts: a list of tokens, where "{name}" is a value of the bill, a command to the printer or
 * the beginning of a block, "{<18}" the width and side of what follows, and all else a text to print.
 */
export type Token = `{${string}}`;

/** What is to be printed, in order: texts, commands such as "{LF}", and symbols and bytes by their prefixes. */
export type OutputList = string[];

/** What a kind of printer understands, and what each command becomes there; an empty text counts as missing. */
export type DriverTable = Readonly<Record<string, string>>;

export const LINE_FEED = '{LF}';
export const SPACE = '{SPACE}';
export const BEEP = '{Beep}';
/** Marks a trial print: a failure of it isn't tried again. */
export const MOCK_TEST_COMMAND = '{TEST}';

export const QR_PRINT_PREFIX = 'QR_PRINT_';
export const BARCODE_PRINT_PREFIX = 'BARCODE_PRINT_';
/** Bytes in hexadecimal digits, sent as they are. */
export const RAW_HEX_PREFIX = 'RAW_HEX_';

const PREFIXES = [QR_PRINT_PREFIX, BARCODE_PRINT_PREFIX, RAW_HEX_PREFIX];

export const isBraced = (token: string): token is Token => token.startsWith('{') && token.endsWith('}');

/** What follows the prefix, up to a second one; undefined without it. */
export const afterPrefix = (element: string, prefix: string): string | undefined =>
  element.startsWith(prefix) ? element.split(prefix)[1] : undefined;

export const isDriverCommand = (token: string, driver: DriverTable): boolean =>
  Object.hasOwn(driver, token) && driver[token] !== '';

// biome-ignore lint/suspicious/noControlCharactersInRegex: these are what a printer would obey
const CONTROL_CHARACTERS = /[\u0000-\u0009\u000b-\u001f\u007f-\u009f]/g;

/**
 * A text that somebody typed, here or on the web, as a text and nothing else: a guest called "{Beep}" must not open the
 * cash drawer. Whatever comes from a record passes here before it joins a receipt.
 */
export function printableText(text: unknown): string {
  // A letter and its mark are one character on paper, however they were typed.
  const plain = String(text ?? '')
    .normalize()
    .replace(CONTROL_CHARACTERS, '')
    // Printers in card terminals take what begins so for a command, wherever in a line it stands.
    .replaceAll('{*', '{ *');
  return plain.startsWith('{') || PREFIXES.some((prefix) => plain.startsWith(prefix)) ? ` ${plain}` : plain;
}

/** What guests write on the web takes one line: on the next one it would read as a dish. */
export const printableLine = (text: unknown): string =>
  printableText(
    String(text ?? '')
      .trim()
      .replace(/\s+/g, ' '),
  );
