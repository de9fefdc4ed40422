/*
 * Connects the print requests of the page with the code for each kind of printer: TCP, COM port,
 * system driver and ePOS. Pictures are first drawn as dots, which go out as command bytes to COM
 * and driver printers and as a raster to ePOS ones. The print handlers pass their promise through
 * `follow`, which keeps it in `underWay` until it settles, so that quitting can wait for it.
 */
import { printingTime, SHORTEST_FOR_PICTURE } from '../../../src/core/platform/printingTime';
import type { ImagePrint } from '../../bridge/records';
import type { Host } from '../../host';
import type { ComPorts } from '../serial/comPorts';
import { CUT, INITIALISE } from './commands';
import { ComPrinters } from './comPrinters';
import { printToEposPrinter } from './eposPrinter';
import { rasterCommands, rasterOf } from './raster';
import { SpoolerPrinters } from './spooler/spoolerPrinters';
import { printToTcpPrinter } from './tcpPrinter';

/** Brings papers to the shop's printers. What is on its way when the till closes still comes out. */
export function answerPrinterRequests(
  host: Pick<Host, 'table' | 'beforeQuit' | 'shell' | 'platform'>,
  ports: ComPorts,
): void {
  const { table, shell, platform } = host;
  const underWay = new Set<Promise<true>>();
  const follow = (print: Promise<true>): Promise<true> => {
    // The set holds the promise that `finally` returns, not `print` itself, so the same object
    // must be deleted. The callback runs only after `followed` has been assigned.
    const followed = print.finally(() => underWay.delete(followed));
    underWay.add(followed);
    return followed;
  };
  // A failed print doesn't reject here, so it can't cut short the wait for the others.
  host.beforeQuit(() => Promise.allSettled(underWay));

  const drawn = async (request: ImagePrint): Promise<Uint8Array> => {
    const commands = rasterCommands(await rasterOf(request, shell));
    // Only an explicit false leaves out the cut; a request that doesn't mention it gets one.
    return Buffer.concat([INITIALISE, commands, ...(request.addCut === false ? [] : [CUT])]);
  };

  table.handle('hardware:printToTcpPrinter', ([request]) => follow(printToTcpPrinter(request)));

  const comPrinters = new ComPrinters(ports);
  table.handle('hardware:printToComPrinter', ([{ receipt, device }]) => follow(comPrinters.print(device, receipt)));
  table.handle('hardware:testComPrinter', ([{ device }]) => follow(comPrinters.test(device)));
  table.handle('hardware:printImageToComPrinter', ([{ device, timeout, ...picture }]) =>
    follow(
      drawn(picture).then((bytes) => {
        const limit = timeout ?? printingTime(bytes.length, device.baud, SHORTEST_FOR_PICTURE);
        console.log(`[comPrinter] image print to ${device.port}: ${bytes.length} bytes, timeout ${limit}ms`);
        return comPrinters.print(device, bytes, limit);
      }),
    ),
  );

  const spooler = new SpoolerPrinters(platform);
  table.handle('hardware:listDrvPrinters', () => spooler.names());
  table.handle('hardware:printToDrvPrinter', ([{ receipt, device }]) => follow(spooler.print(device, receipt)));
  table.handle('hardware:printImageToDrvPrinter', ([{ device, ...picture }]) =>
    follow(drawn(picture).then((bytes) => spooler.print(device, bytes))),
  );

  table.handle('hardware:printImageToEposPrinter', ([{ ip, addCut, timeout, ...picture }]) => {
    if (!ip) throw new Error('IP is required');
    return follow(rasterOf(picture, shell).then((raster) => printToEposPrinter({ ip }, raster, addCut, timeout)));
  });
}
