import type { Host } from '../../host';
import { printToTcpPrinter } from './tcpPrinter';

/** Brings bytes to the shop's printers. What is on its way when the till closes still comes out. */
export function answerPrinterRequests(host: Pick<Host, 'table' | 'beforeQuit'>): void {
  const underWay = new Set<Promise<true>>();
  host.beforeQuit(() => Promise.allSettled(underWay));
  host.table.handle('hardware:printToTcpPrinter', ([request]) => {
    const print = printToTcpPrinter(request).finally(() => underWay.delete(print));
    underWay.add(print);
    return print;
  });
}
