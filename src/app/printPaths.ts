import { printToNetworkPrinter } from '@/features/printing/queue/networkPrinter';
import type { PrintPaths } from '@/features/printing/queue/printQueue';

/** How each kind of printer is reached. A paper for one that isn't here fails, and the user hears of it. */
export const printPaths: PrintPaths = {
  network: printToNetworkPrinter,
};
