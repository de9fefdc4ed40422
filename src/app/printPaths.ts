import { whileTerminalRests } from '@/features/cardPayments/whileTerminalRests';
import { printToNetworkPrinter } from '@/features/printing/queue/networkPrinter';
import type { PrintPaths } from '@/features/printing/queue/printQueue';
import { printOnTerminal } from '@/features/terminals/ecr/print';

/** How each kind of printer is reached. A paper for one that isn't here fails, and the user hears of it. */
export const printPaths: PrintPaths = {
  network: printToNetworkPrinter,
  ingenico: whileTerminalRests(printOnTerminal),
};
