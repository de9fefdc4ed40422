import { addPosLog } from '@/core/log/appLogger';
import { printingTime } from '@/core/platform/printingTime';
import type { ThunkAction } from '@/core/store/thunk';
import { setting } from '@/features/config/settings';
import type { PrintJob } from '../types';
import { attempt, refuse } from './attempt';
import { printerKey } from './printRoute';
import { receiptBytes } from './receiptBytes';
import { sendReceiptToTcpPrinter } from './sendToTcpPrinter';

/** How a handheld's system says that the printer hung up after it had everything. */
const CONNECTION_RESET = 'Connection reset';

/** Bits a second that a printer takes which holds no more than the line that it prints. */
const SLOWEST = 9600;
/** A printer that says nothing may take so long to be found, to be written to and to let go. */
const SHORTEST = 10_000;

/** Prints on a printer of the shop's network. */
export const printToNetworkPrinter =
  (job: PrintJob): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const { device } = job;
    void addPosLog(`IpPrinterActions -> printToIpPrinter: Print to IP printer ${printerKey(device)} started`);
    if (!device.ip) return dispatch(refuse(job, 'labels.settings.invalidIp', 'missing ip'));
    if (!device.tcpport) return dispatch(refuse(job, 'labels.settings.invalidPort', 'missing port'));
    const isStallFine = !setting(getState(), 'handleTimeoutAsFailure');
    const bytes = receiptBytes(getState(), job);
    const print = () =>
      sendReceiptToTcpPrinter(bytes, device, isStallFine).catch((error: Error) => {
        if (error.message !== CONNECTION_RESET) throw error;
      });
    await dispatch(attempt(job, { print, longest: printingTime(bytes.length, SLOWEST, SHORTEST) }));
  };
