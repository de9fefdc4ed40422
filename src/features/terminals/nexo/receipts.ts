/*
 * Converts receipts in both directions between the till's layout tokens and the pieces of lines
 * that terminals use. Towards the terminal, tokens are cut into lines and each line into pieces of
 * one look. From the terminal, names and values are first made into printable pieces, and these
 * can then be written as tokens for the shop's printer. EndOfLineFlag holds the pieces together: a
 * line goes on until a piece that has it set.
 */
import type { OutputList } from '@/features/printing/layout/tokens';
import { isBraced, LINE_FEED, printableText, SPACE } from '@/features/printing/layout/tokens';
import { formValues, textIn } from './packedTexts';

/** How a terminal's printer is told to write. */
export const Receipt = {
  CharacterNormal: 'Normal',
  CharacterBold: 'Bold',
  CharacterUnderline: 'Underline',
  LeftAlignment: 'Left',
  CenterAlignment: 'Centred',
  RightAlignment: 'Right',
  JustifiedAlignment: 'Justified',
} as const;

/** A piece of a line; the last one ends it. */
export interface ReceiptLine {
  Text: string;
  CharacterStyle?: string;
  Alignment?: string;
  EndOfLineFlag?: boolean;
}

/** A blank that the terminal's printer doesn't swallow. */
const EN_QUAD = '\u2000';

/**
 * Bold wins where a font is both bold and underlined.
 */
const styleOf = (font: string): string => {
  if (font.includes('B')) return Receipt.CharacterBold;
  return font.includes('U') ? Receipt.CharacterUnderline : Receipt.CharacterNormal;
};

const ALIGNMENTS: ReadonlyMap<string, string> = new Map([
  ['{FCenter}', Receipt.CenterAlignment],
  ['{FRight}', Receipt.RightAlignment],
  ['{FLeft}', Receipt.LeftAlignment],
]);

function convertLine(tokens: readonly string[]): ReceiptLine[] {
  const pieces: ReceiptLine[] = [];
  // Each line starts plain and at the left: a font set on one line doesn't carry over to the next.
  let look = { CharacterStyle: Receipt.CharacterNormal as string, Alignment: Receipt.LeftAlignment as string };
  let text = '';
  const change = (changed: Partial<typeof look>): void => {
    // The text gathered so far is closed under the old look before the new one applies. With no
    // text there is nothing to close, so tokens in a row make no empty pieces.
    if (text) pieces.push({ Text: text, ...look, EndOfLineFlag: false });
    text = '';
    look = { ...look, ...changed };
  };
  for (const token of tokens) {
    const alignment = ALIGNMENTS.get(token);
    // Blanks inside the text are replaced as well, to keep columns in place. Braced tokens that no
    // branch knows are dropped.
    if (!isBraced(token)) text += token.replaceAll(/\s/g, EN_QUAD);
    else if (token.includes('Font')) change({ CharacterStyle: styleOf(token.replace('Font', '')) });
    else if (alignment) change({ Alignment: alignment });
    else if (token === SPACE) text += EN_QUAD;
  }
  // The closing piece is added even when its text is empty, which keeps blank lines and gives each
  // line its end.
  return [...pieces, { Text: text, ...look, EndOfLineFlag: true }];
}

/** A paper of the till for the printer in a terminal. What follows the last line feed isn't printed. */
export function convertReceiptForAdyenApi(receipt: Readonly<OutputList>): ReceiptLine[] {
  // The list always ends with a line still open, and that one is cut off at the end: "A", line
  // feed, "B" gives two lines, of which only "A" is printed.
  const lines: string[][] = [[]];
  for (const token of receipt) {
    if (token === LINE_FEED) lines.push([]);
    else lines.at(-1)?.push(token);
  }
  return lines.slice(0, -1).flatMap(convertLine);
}

/** What the terminal gives as names and values, as lines that can be printed. */
export const convertAdyenReceiptToPrintable = (receipt: readonly ReceiptLine[]): ReceiptLine[] =>
  receipt.flatMap((line) => {
    // "name=Total&value=10.00" becomes "Total" at the left and "10.00" at the right of the same
    // line; a name alone is centred.
    const values = formValues(line.Text);
    const [name, value] = [textIn(values, 'name'), textIn(values, 'value')];
    // Comes before the check of the name, which would drop a filler that has none.
    if (textIn(values, 'key') === 'filler') return [{ ...line, Text: ' ' }];
    if (!name) return [];
    if (!value) return [{ ...line, Text: name, Alignment: Receipt.CenterAlignment, EndOfLineFlag: true }];
    return [
      { ...line, Text: name, Alignment: Receipt.LeftAlignment, EndOfLineFlag: false },
      { ...line, Text: value, Alignment: Receipt.RightAlignment, EndOfLineFlag: true },
    ];
  });

/**
 * Other styles, or none, fall back to the plain font.
 */
const FONTS: ReadonlyMap<string | undefined, string> = new Map([
  [Receipt.CharacterBold, '{FontB}'],
  [Receipt.CharacterUnderline, '{FontU}'],
]);

/**
 * A name and its value share a line, so their widths add up to that of a centred text: 16 + 16 =
 * 32.
 */
const WIDTHS: ReadonlyMap<string | undefined, string> = new Map([
  [Receipt.CenterAlignment, '{<>32}'],
  [Receipt.RightAlignment, '{>16}'],
  [Receipt.LeftAlignment, '{<16}'],
]);

/** The same as a layout for the shop's receipt printer. */
export const convertAdyenReceiptToEscPos = (receipt: readonly ReceiptLine[]): OutputList => [
  ...convertAdyenReceiptToPrintable(receipt).flatMap(({ Text, CharacterStyle, Alignment, EndOfLineFlag }) => {
    const width = WIDTHS.get(Alignment);
    return [
      FONTS.get(CharacterStyle) ?? '{Font}',
      ...(width ? [width] : []),
      printableText(Text),
      ...(EndOfLineFlag ? [LINE_FEED] : []),
    ];
  }),
  LINE_FEED,
  LINE_FEED,
  LINE_FEED,
  '{pCut}',
];
