/*
 * Prints the till's papers on the terminal by turning layout tokens into JSON rows. The parser
 * folds the tokens into one current column, which obey changes token by token and a line feed
 * closes as a row. The print queue's attempt runs the whole, with a limit on its length.
 */
import type { OutputList } from '@/features/printing/layout/tokens';
import { isBraced, LINE_FEED } from '@/features/printing/layout/tokens';
import { attempt } from '@/features/printing/queue/attempt';
import type { PrintPath } from '@/features/printing/queue/printQueue';
import { LONGEST_PAPER } from '../nativeAnswers';
import { nets } from './netsTerminal';

const FONT_SIZE = { small: 18, usual: 21, high: 26 };

/**
 * A row has a single column, so the last font and alignment before the line feed hold for its
 * whole text.
 */
interface Column {
  message: string;
  fontSize: number;
  alignment: 'LEFT' | 'CENTER' | 'RIGHT';
  isBold: boolean;
}

/** "{sHFontB}": small letters, high ones, and bold ones. */
function fontOf(token: string): Pick<Column, 'fontSize' | 'isBold'> {
  const isSmall = token.includes('s');
  const isHigh = token.includes('H');
  // High wins over small: "{sHFontB}" gives 26 and bold, "{sFont}" 18, and "{Font}" 21 without
  // bold.
  const fontSize = isHigh ? FONT_SIZE.high : isSmall ? FONT_SIZE.small : FONT_SIZE.usual;
  return { fontSize, isBold: token.includes('B') };
}

/**
 * Gives a changed copy for each token. Braced tokens it doesn't know, such as "{pCut}", leave the
 * column as it is and never reach the paper as text.
 */
function obey(column: Column, element: string): Column {
  if (element === '{SPACE}') return { ...column, message: `${column.message} ` };
  if (element === '{FCenter}') return { ...column, alignment: 'CENTER' };
  if (element === '{FRight}') return { ...column, alignment: 'RIGHT' };
  if (!isBraced(element)) return { ...column, message: column.message + element };
  return element.includes('Font') ? { ...column, ...fontOf(element) } : column;
}

/** A paper as the terminal prints it: line by line, each in one font. What follows the last line feed is left out. */
export function parseReceiptToJsonString(receipt: Readonly<OutputList>): string {
  const rows: { messageColumns: [Column] }[] = [];
  let column: Column = { message: '', fontSize: FONT_SIZE.usual, alignment: 'LEFT', isBold: false };
  for (const element of receipt) {
    if (element === LINE_FEED || element === '\n') {
      rows.push({ messageColumns: [column] });
      // Size and boldness carry over to the next line until another font token comes; alignment
      // starts at the left again.
      column = { ...column, message: '', alignment: 'LEFT' };
    } else column = obey(column, element);
  }
  return JSON.stringify({ messageRows: rows });
}

const print = async (receipt: Readonly<OutputList>): Promise<void> => {
  await nets().startPrintRequest({ customMessage: parseReceiptToJsonString(receipt) });
};

/** The till's own papers on the terminal's printer. */
export const printOnNets: PrintPath = (job) =>
  attempt(job, { print: () => print(job.receipt), longest: LONGEST_PAPER });
