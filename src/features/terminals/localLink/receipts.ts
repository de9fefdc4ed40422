import type { OutputList } from '@/features/printing/layout/tokens';
import { LINE_FEED, printableText } from '@/features/printing/layout/tokens';

/**
 * A row as the terminal gives it: one text with its size, side and style, or two texts, one at each end of the line, with
 * the same. An empty row is an empty line.
 */
export type PayntReceipt = readonly (readonly string[])[];

const WIDTH = 32;

const SIZES: ReadonlyMap<string, string> = new Map([
  ['1', 's'],
  ['9', 'H'],
]);
const STYLES: ReadonlyMap<string, string> = new Map([
  ['B', 'B'],
  ['U', 'U'],
]);

const blanks = (count: number): string => ' '.repeat(Math.max(0, count));

const besides: Readonly<Record<string, (left: string, right: string) => string>> = {
  S: (left, right) => left + blanks(WIDTH - left.length - right.length) + right,
  L: (left, right) => `${left} ${right}`,
  R: (left, right) => `${blanks(WIDTH - left.length - right.length - 1)}${left} ${right}`,
};

const alone: Readonly<Record<string, (text: string) => string>> = {
  R: (text) => blanks(WIDTH - text.length) + text,
  C: (text) => blanks(Math.floor((WIDTH - text.length) / 2)) + text,
};

function lineOf(row: readonly string[]): { text: string; size?: string; style?: string } {
  if (row.length === 5) {
    const [left = '', right = '', size, side = '', style] = row;
    return { text: besides[side]?.(left, right) ?? `${left} ${right}`, size, style };
  }
  if (row.length !== 4) return { text: '' };
  const [text = '', size, side = '', style] = row;
  return { text: alone[side]?.(text) ?? text, size, style };
}

/** For the shop's receipt printer. */
export const convertPayntPaxReceiptToEscPos = (receipt: PayntReceipt): OutputList => [
  ...receipt.flatMap((row) => {
    if (row.length === 0) return [LINE_FEED];
    const { text, size = '', style = '' } = lineOf(row);
    const font = `{${SIZES.get(size) ?? ''}Font${STYLES.get(style) ?? ''}}`;
    return [font, printableText(text), LINE_FEED];
  }),
  '{fCut}',
];
