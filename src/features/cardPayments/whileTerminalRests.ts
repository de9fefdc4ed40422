import type { PrintPath } from '@/features/printing/queue/printQueue';
import { cardRun } from './run/state';

/**
 * For the printers in card terminals: a paper that comes while a card is being charged waits in its line, and no attempt
 * counts. Nobody would see it printed over the payment, and five tries are soon over.
 */
export const whileTerminalRests =
  (print: PrintPath): PrintPath =>
  (job) =>
    cardRun().isAtTerminal ? async () => {} : print(job);
