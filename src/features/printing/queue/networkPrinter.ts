import { addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { setting } from '@/features/config/settings';
import type { PrintJob } from '../types';
import { attempt, refuse } from './attempt';
import { printerKey } from './printRoute';
import { receiptBytes } from './receiptBytes';
import { sendReceiptToTcpPrinter } from './sendToTcpPrinter';

/** How a handheld's system says that the printer hung up after it had everything. */
const CONNECTION_RESET = 'Connection reset';

/** Prints on a printer of the shop's network. */
export const printToNetworkPrinter =
  (job: PrintJob): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const { device } = job;
    void addPosLog(`IpPrinterActions -> printToIpPrinter: Print to IP printer ${printerKey(device)} started`);
    if (!device.ip) return dispatch(refuse(job, 'labels.settings.invalidIp', 'missing ip'));
    if (!device.tcpport) return dispatch(refuse(job, 'labels.settings.invalidPort', 'missing port'));
    const isStallFine = !setting(getState(), 'handleTimeoutAsFailure');
    await dispatch(
      attempt(job, {
        print: () =>
          sendReceiptToTcpPrinter(receiptBytes(getState(), job), device, isStallFine).catch((error: Error) => {
            if (error.message !== CONNECTION_RESET) throw error;
          }),
      }),
    );
  };
