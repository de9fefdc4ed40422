import type { ThunkAction } from '@/core/store/thunk';
import { isDX8000Device } from '@/features/devices/rules/paymentDevices';
import { receiptKeywordReplacements } from '@/features/printing/escpos/commands';
import type { OutputList } from '@/features/printing/layout/tokens';
import { isBraced, LINE_FEED } from '@/features/printing/layout/tokens';
import { printTerminalReceipt } from '@/features/printing/operations/terminalReceipt';
import { attempt } from '@/features/printing/queue/attempt';
import type { PrintPath } from '@/features/printing/queue/printQueue';
import { getPrinterWithDriverFromState } from '@/features/printing/rules/printerChoice';
import type { TerminalPaper } from '../cardTerminal';
import { LONGEST_PAPER } from '../nativeAnswers';
import { runningService } from './service';

/** Characters on a line of the terminal's paper. */
const WIDTH = 32;

/**
 * Fits a line onto the paper by the gaps between its columns, each of which keeps a blank. What is still too long then loses
 * its end.
 */
export function cutReceiptRowToMaxLineChars(row: string, width = WIDTH): string {
  const excess = row.length - width;
  if (excess <= 0) return row;
  const pieces = row.split(/( {2,})/);
  const isGap = (piece: string): boolean => /^ {2,}$/.test(piece);
  let [left, gaps, removed] = [excess, pieces.filter(isGap).length, 0];
  if (gaps === 0) return row.slice(0, width);
  const shortened = pieces.map((piece) => {
    if (!isGap(piece) || removed >= excess) return piece;
    const share = Math.floor(left / gaps) + (left % gaps);
    const cut = Math.min(share, piece.length - 1);
    left -= cut;
    removed += cut;
    gaps -= 1;
    return piece.slice(cut);
  });
  return cutReceiptRowToMaxLineChars(shortened.join(''), width);
}

/** The text of a paper; the terminal knows none of its other commands. */
export function convertGoodReceiptArrayToString(receipt: Readonly<OutputList>): string {
  let [text, line] = ['', ''];
  for (const element of receipt) {
    if (element === LINE_FEED || element === '\n') {
      text += `${cutReceiptRowToMaxLineChars(line)}\n`;
      line = '';
    } else line += isBraced(element) ? (receiptKeywordReplacements[element] ?? '') : element.slice(0, WIDTH);
  }
  return text;
}

const printText = async (text: string): Promise<void> => {
  await (await runningService()).printReceipt(text, WIDTH);
};

/** What the terminal gave with a payment: the guest's copy comes out there, the shop's where its receipts do. */
export const printPaperOfVoicecom =
  (paper: TerminalPaper, copy: 'merchant' | 'customer'): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const printer = getPrinterWithDriverFromState(getState(), true)?.printer;
    const isElsewhere = copy === 'merchant' && printer && !isDX8000Device(printer);
    if (isElsewhere) dispatch(printTerminalReceipt(String(paper)));
    else await printText(String(paper));
  };

/** The till's own papers on the terminal's printer. */
export const printOnVoicecom: PrintPath = (job) =>
  attempt(job, { print: () => printText(convertGoodReceiptArrayToString(job.receipt)), longest: LONGEST_PAPER });
