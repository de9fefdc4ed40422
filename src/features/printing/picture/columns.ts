import { getSpaces, isSpacingCommand } from '../layout/ReceiptLineBuilder';
import type { OutputList } from '../layout/tokens';
import { isBraced, LINE_FEED } from '../layout/tokens';

/** No printer has longer lines, and no line made for pictures is so short. */
const MOST_CHARACTERS = 64;
const FEWEST_CHARACTERS = 32;

/** In a wide font half as many characters fill the line. */
const cellsOf = (font: string): number => (/^\{s?H?W/.test(font) ? 2 : 1);

/**
 * Layouts for pictures count their columns in parts of a hundred, all others in characters. Gives the part of the paper's
 * width that a column takes by its number and the font that it is set in.
 */
export function columnWidths(receipt: Readonly<OutputList>): (columns: number, font: string) => number {
  let [line, longest, font] = [0, 0, ''];
  for (const element of receipt) {
    if (element === LINE_FEED) line = 0;
    else if (!isBraced(element)) continue;
    else if (element.includes('Font')) font = element;
    else if (isSpacingCommand(element)) line += getSpaces(element) * cellsOf(font);
    longest = Math.max(longest, line);
  }
  if (longest > MOST_CHARACTERS) return (columns) => columns / 100;
  const characters = Math.max(longest, FEWEST_CHARACTERS);
  return (columns, fontOfColumn) => (columns * cellsOf(fontOfColumn)) / characters;
}
