import { addPosLog } from '@/core/log/appLogger';
import { nativeModule } from '@/core/platform/nativeModules';
import { platformName } from '@/core/platform/platform';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { PromiseTimeout } from '@/core/utils/promiseTimeout';
import { setting } from '@/features/config/settings';
import type { ReceiptPicture } from '../picture/renderReceipt';
import { printerName } from '../rules/deviceTexts';
import type { PrintJob } from '../types';
import { aboutPaper } from './attempt';
import { attemptOnEpson } from './epsonPrinter';

/** Epson's older way from a handheld to its network printers, for shops whose printers don't get on with the newer one. */
interface OldEpsonPrinter {
  /** The picture in Base64. Answers whether it came out; in some versions with a list that begins with "yes". */
  printImage(picture: string, ip: string): Promise<unknown>;
}

declare module '@/core/platform/nativeModules' {
  interface NativeModules {
    OldEpsonPrinter: OldEpsonPrinter;
  }
}

/** Shorter than the queue waits for such a paper, or it would hand the same one over again. */
const LIMIT = 25_000;

const hasPrinted = (answer: unknown): boolean => (Array.isArray(answer) ? answer[0] === 'yes' : !!answer);

/** Nothing where the shop hasn't chosen it, or the device lacks it. */
export const oldEpsonPrinter = (state: RootState): OldEpsonPrinter['printImage'] | undefined =>
  setting(state, 'useOldPrinterDriver') ? nativeModule('OldEpsonPrinter')?.operations.printImage : undefined;

export function attemptOnOldEpson(
  job: PrintJob,
  { data }: ReceiptPicture,
  printImage: OldEpsonPrinter['printImage'],
): ThunkAction<Promise<void>> {
  const print = async (): Promise<void> => {
    const answer = await new PromiseTimeout(printImage(data, job.device.ip ?? ''), LIMIT).promise;
    if (!hasPrinted(answer)) throw new Error('Epson SDK failed to connect or print');
  };
  /** Android's module may have printed whatever it says: a second attempt could print twice. */
  const isLast = (): boolean => {
    void addPosLog('Epson SDK failed to connect or print on native level');
    if (platformName !== 'android') return false;
    const i18nOptions = { name: printerName(job.device) };
    showToaster('labels.hardware.drvJobMayStillPrint', { ...aboutPaper(job), i18nOptions });
    return true;
  };
  return attemptOnEpson(job, print, isLast);
}
