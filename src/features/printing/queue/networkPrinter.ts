import { addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { setting } from '@/features/config/settings';
import { applyCodePage } from '../escpos/applyCodePage';
import { printerName } from '../rules/deviceTexts';
import type { PrintJob } from '../types';
import { acquirePrinter } from './busyPrinters';
import { printerKey } from './printRoute';
import { printComplete, printFailed, printStart } from './reports';
import { sendReceiptToTcpPrinter } from './sendToTcpPrinter';

/** How a handheld's system says that the printer hung up after it had everything. */
const CONNECTION_RESET = 'Connection reset';

/** No attempt would ever succeed: the paper leaves the line, and the user hears why. */
const refuse =
  ({ receipt, device, params }: PrintJob, missing: 'ip' | 'port'): ThunkAction =>
  (dispatch) => {
    void addPosLog(`IpPrinterActions -> printToIpPrinter: NO ${missing.toUpperCase()}, CAN NOT PRINT!`);
    const subMessage = [params.name, printerName(device)].filter(Boolean).join(' — ');
    const text = missing === 'ip' ? 'labels.settings.invalidIp' : 'labels.settings.invalidPort';
    showToaster(text, { type: 'error', duration: 0, subMessage });
    dispatch(printFailed(`ERROR: missing ${missing}`, receipt, device, true));
  };

/** Prints on a printer of the shop's network, in its code page. */
export const printToNetworkPrinter =
  (job: PrintJob): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const { receipt, device } = job;
    const key = printerKey(device);
    void addPosLog(`IpPrinterActions -> printToIpPrinter: Print to IP printer ${key} started`);
    if (!device.ip) return dispatch(refuse(job, 'ip'));
    if (!device.tcpport) return dispatch(refuse(job, 'port'));
    const free = acquirePrinter(key);
    if (!free) return;
    dispatch(printStart(key, device));
    try {
      const bytes = applyCodePage(receipt, device, setting(getState(), 'autoSendCodePage'));
      await sendReceiptToTcpPrinter(bytes, device, !setting(getState(), 'handleTimeoutAsFailure'));
      dispatch(printComplete(`COMPLETE: ${key}`, receipt, device));
    } catch (error) {
      const text = (error as Error).message;
      if (text === CONNECTION_RESET) dispatch(printComplete(`COMPLETE: ${key}`, receipt, device));
      else dispatch(printFailed(`ERROR: ${key} ${text}`, receipt, device));
    } finally {
      free();
    }
  };
