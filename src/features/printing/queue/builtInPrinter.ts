import { SUN_MI_DEVICES_WITH_58_MM_PRINTER, SUNMI_MANUFACTURER } from '@/core/constants/codes';
import { deviceService } from '@/core/platform/deviceService';
import { nativeModule } from '@/core/platform/nativeModules';
import type { ThunkAction } from '@/core/store/thunk';
import { bytesToBase64 } from '@/core/utils/encoding';
import { prepareSunMiV2ProReceipt } from '../escpos/applyCodePage';
import type { ReceiptPicture } from '../picture/renderReceipt';
import type { PrintJob } from '../types';
import { attempt } from './attempt';

const [LEFT, CENTRE] = [0, 1];
/** Dots. */
const LOGO = { width: 384, height: 340 };

/** Pictures are in Base64, and so are bytes. */
interface SunmiPrinter {
  sendRAWData(bytes: string): Promise<unknown>;
  setAlignment(side: number): Promise<unknown>;
  printBitmap(picture: string, width: number, height: number): Promise<unknown>;
  printOriginalText(text: string): Promise<unknown>;
}

declare module '@/core/platform/nativeModules' {
  interface NativeModules {
    SunmiV2Printer: SunmiPrinter;
  }
}

async function sunmiPrinter(): Promise<SunmiPrinter> {
  const printer = nativeModule('SunmiV2Printer')?.operations;
  const maker = await deviceService().manufacturer();
  if (!printer || maker !== SUNMI_MANUFACTURER) throw new Error(`no printer is built into this device (${maker})`);
  return printer as SunmiPrinter;
}

/** The logo is no command of this printer: it comes above the text. */
async function sendReceiptToSunMiSDK(bytes: Uint8Array, logo: string | null): Promise<void> {
  const printer = await sunmiPrinter();
  if (logo) {
    await printer.setAlignment(CENTRE);
    await printer.printBitmap(logo, LOGO.width, LOGO.height);
    await printer.printOriginalText('\n');
    await printer.setAlignment(LEFT);
  }
  await printer.sendRAWData(bytesToBase64(bytes));
}

export async function sendImageToSunMiSDK({ data, width, height }: ReceiptPicture): Promise<void> {
  const printer = await sunmiPrinter();
  await printer.printBitmap(data, width, height);
  await printer.printOriginalText('\n');
  await printer.sendRAWData(bytesToBase64(prepareSunMiV2ProReceipt(['{fCut}'])));
}

/** Some of these devices take a narrower roll. */
export async function builtInPaperWidth(): Promise<number> {
  const { model } = await deviceService().describe();
  return SUN_MI_DEVICES_WITH_58_MM_PRINTER.some((name) => model.toLowerCase().includes(name)) ? 384 : 576;
}

/** Prints on the printer of a handheld that has one. */
export const printToBuiltInPrinter =
  (job: PrintJob): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const logo = job.receipt.includes('{Logo}') ? getState().config.companyLogo : null;
    await dispatch(attempt(job, { print: () => sendReceiptToSunMiSDK(prepareSunMiV2ProReceipt(job.receipt), logo) }));
  };
