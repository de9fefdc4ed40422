import { addPosLog } from '@/core/log/appLogger';
import { hostApi } from '@/core/platform/hostApi';
import { printingTime } from '@/core/platform/printingTime';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import type { ReceiptPicture } from '../picture/renderReceipt';
import type { PrintJob, PrintTarget } from '../types';
import { attempt } from './attempt';
import { receiptBytes } from './receiptBytes';

type HostPrinter = NonNullable<typeof hostApi>['hardware']['printer'];

/** The host's answer where the machine has no such ports. */
const COM_WINDOWS_ONLY = 'COM_PRINTING_WINDOWS_ONLY';

async function ask(what: string, { port }: PrintTarget, work: (host: HostPrinter) => Promise<boolean>): Promise<true> {
  try {
    if (!hostApi) throw new Error(COM_WINDOWS_ONLY);
    if (!(await work(hostApi.hardware.printer))) throw new Error(`${what} returned failure`);
    return true;
  } catch (error) {
    const { message } = error as Error;
    void addPosLog(`${what} (${port}) error: ${message}`);
    if (message.includes(COM_WINDOWS_ONLY)) showToaster('labels.hardware.comPrintingWindowsOnly', { type: 'error' });
    throw error;
  }
}

const sendReceiptToComPrinter = (bytes: Uint8Array, device: PrintTarget): Promise<true> =>
  ask('COM Printer', device, (host) => host.printToComPrinter(bytes, device));

export const sendImageToComPrinter = (picture: ReceiptPicture, device: PrintTarget): Promise<true> =>
  ask('COM Image Printer', device, (host) => {
    const { data: imageBase64, width, height } = picture;
    return host.printImageToComPrinter({ imageBase64, device, width, height });
  });

/** Prints how the port is set, on a printer that may not have been saved yet. */
export const testComPrinter = (device: PrintTarget): Promise<true> =>
  ask('COM Test Printer', device, (host) => host.testComPrinter(device));

/** The host gives up before the page lets the next paper pass. */
const LATER = 5000;

export const longestOnComPort = (bytes: number, { baud }: PrintTarget, shortest?: number): number =>
  printingTime(bytes, baud, shortest) + LATER;

/** Prints on a printer at one of this machine's serial ports. */
export const printToComPrinter =
  (job: PrintJob): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const bytes = receiptBytes(getState(), job);
    const print = () => sendReceiptToComPrinter(bytes, job.device);
    await dispatch(attempt(job, { print, longest: longestOnComPort(bytes.length, job.device) }));
  };
