/*
 * Prints on the terminal's own printer through the payment application. A print job's receipt is
 * flattened to one string first: braced elements are swapped for their replacement, or dropped if
 * they have none.
 */
import { receiptKeywordReplacements } from '@/features/printing/escpos/commands';
import type { OutputList } from '@/features/printing/layout/tokens';
import { isBraced } from '@/features/printing/layout/tokens';
import { attempt } from '@/features/printing/queue/attempt';
import type { PrintPath } from '@/features/printing/queue/printQueue';
import { LONGEST_PAPER } from '../nativeAnswers';
import { askAshburn } from './application';

/**
 * Takes its turn in the line of `askAshburn`, so a paper waits behind a running question.
 */
export const printText = async (text: string): Promise<void> => {
  await askAshburn('print receipt', (application) => application.openPrintTextActivity(text));
};

/** The terminal prints plain text. */
const textOf = (receipt: Readonly<OutputList>): string =>
  receipt.map((element) => (isBraced(element) ? (receiptKeywordReplacements[element] ?? '') : element)).join('');

/** The till's own papers on the terminal's printer. */
export const printOnAshburn: PrintPath = (job) =>
  attempt(job, { print: () => printText(textOf(job.receipt)), longest: LONGEST_PAPER });
