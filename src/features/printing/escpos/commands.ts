import type { DriverTable } from '../layout/tokens';

const FORMATTING = {
  '{LF}': '0A',
  '{SPACE}': '20',
  '{TEST}': '00',
  '{HT}': '09',
  '{Init}': '1B40',
  '{InitCustom}': '1D65FF01',
  '{FLeft}': '1B6130',
  '{FCenter}': '1B6131',
  '{FRight}': '1B6132',
  '{FTypeA}': '1B4D00',
  '{FTypeB}': '1B4D01',
  '{FTypeC}': '1B4D02',
  '{Black}': '1B7200',
  '{Red}': '1B7201',
  '{top}': '0A1B7B00',
  '{bottom}': '0A1B7B01',
  /** The pulse that opens the cash drawer; kitchen printers have a buzzer there. */
  '{Beep}': '1B70001020',
  '{fCut}': '0A0A0A0A0A1B690A',
  '{fCut2}': '1B69',
  '{pCut}': '0A1B6D',
  /** The picture that was stored in the printer, centred. */
  '{Logo}': '1B61311D284C06003045202001011B6130',
  '{LogoSam4s}': '1C700100',
  '{Line48}': '5F'.repeat(48),
  '{Line100}': '',
  '{barcodeEAN13}': '',
};

/** Double height, double width and the small font are bits of one command; so are bold and underlined. */
const SIZES = { '': 0x00, H: 0x10, W: 0x20, HW: 0x30, s: 0x01, sH: 0x11, sW: 0x21, sHW: 0x31 };
const STYLES = { '': 0x00, B: 0x0c, BU: 0x8c, U: 0x80 };

const hexByte = (value: number): string => value.toString(16).toUpperCase().padStart(2, '0');

const fonts = Object.fromEntries(
  Object.entries(SIZES).flatMap(([size, base]) =>
    Object.entries(STYLES).map(([style, bits]) => [`{${size}Font${style}}`, `1B21${hexByte(base + bits)}`]),
  ),
);

/** The bytes of each command, in hexadecimal digits. */
export const escPosCommands: DriverTable = { ...FORMATTING, ...fonts };

/** Printers built into a handheld. The logo is no command there: their link prints it when the list names it. */
export const sdkPrinterCommands: DriverTable = {
  ...escPosCommands,
  '{Beep}': '1014000000',
  '{fCut}': '1D564200',
  '{pCut}': '1D564200',
  '{Logo}': '{Logo}',
};

/** Printers built into card terminals take marks of their own. */
export const cardTerminalPrinterDriver: DriverTable = {
  '{Font}': '{*15C*}',
  '{FontB}': '{*15C,BLD*}',
  '{HFont}': '{*11C*}',
  '{HWFont}': '{*11C,BLD*}',
  '{HWFontB}': '{*11C,BLD*}',
  '{sFont}': '{*20C*}',
  '{sFontB}': '{*20C,BLD*}',
  '{WFont}': '{*11C*}',
  '{FCenter}': '{*CNT*}',
  '{FRight}': '{*RGT*}',
  '{SPACE}': ' ',
  '{LF}': '\n',
  '{TEST}': ' ',
};

/** One terminal that prints plain text only. */
export const receiptKeywordReplacements: DriverTable = { '{SPACE}': ' ', '{LF}': '\n', '{TEST}': ' ' };
