/*
 * Prints a receipt as a picture. printPicture finds the printer's real route, renders the receipt
 * once for that paper, and dispatches the route's entry in paths, which picks the sender and its
 * time limit. Routes without an entry throw before anything is rendered.
 */
import { hostApi } from '@/core/platform/hostApi';
import { SHORTEST_FOR_PICTURE } from '@/core/platform/printingTime';
import type { ThunkAction } from '@/core/store/thunk';
import type { ReceiptPicture } from '../picture/renderReceipt';
import type { PrintJob } from '../types';
import { attempt, refuse } from './attempt';
import { attemptOnBluetooth } from './bluetoothPrinter';
import { builtInPaperWidth, sendImageToSunMiSDK } from './builtInPrinter';
import { longestOnComPort, sendImageToComPrinter } from './comPrinter';
import { attemptOnDriver, sendImageToDrvPrinter } from './driverPrinter';
import { attemptOnEpson } from './epsonPrinter';
import { attemptOnOldEpson, oldEpsonPrinter } from './oldEpsonPrinter';
import type { PrintRoute } from './printRoute';
import { printRoute } from './printRoute';
import { LONGEST_PICTURE, sendImageToTcpPrinter } from './sendToTcpPrinter';

type PicturePath = (job: PrintJob, picture: ReceiptPicture) => ThunkAction<Promise<void>>;

/** How a receipt's picture gets to each kind of printer. */
const paths: Partial<Record<PrintRoute, PicturePath>> = {
  serial: (job, picture) => {
    // One bit for each dot, with every row filled up to whole bytes: 390 dots take 49 bytes, so
    // 1000 rows make 49,000. The time limit follows from this and the port's speed.
    const bytes = Math.ceil(picture.width / 8) * picture.height;
    const longest = longestOnComPort(bytes, job.device, SHORTEST_FOR_PICTURE);
    return attempt(job, { print: () => sendImageToComPrinter(picture, job.device), longest });
  },
  driver: (job, picture) => attemptOnDriver(job, () => sendImageToDrvPrinter(picture, job.device)),
  builtIn: (job, picture) => attempt(job, { print: () => sendImageToSunMiSDK(picture) }),
  bluetooth: (job, picture) => attemptOnBluetooth(job, { picture }),
  network: (job, picture) => {
    const { device } = job;
    if (!device.ip) return async (dispatch) => dispatch(refuse(job, 'labels.settings.invalidIp', 'missing ip'));
    const print = () => sendImageToTcpPrinter(picture, device);
    if (hostApi) return attempt(job, { print, longest: LONGEST_PICTURE });
    // Without a host the choice needs the state: the older Epson module is used if the shop chose
    // it and the device has it. That way sends the picture itself and leaves print unused.
    return (dispatch, getState) => {
      const printImage = oldEpsonPrinter(getState());
      return dispatch(printImage ? attemptOnOldEpson(job, picture, printImage) : attemptOnEpson(job, print));
    };
  },
};

/** Prints a receipt as a picture, on a printer that lacks the letters for it. */
export const printPicture =
  (job: PrintJob): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    // forceHex keeps printRoute from answering 'picture' again, so it names the way to the printer
    // instead.
    const route = printRoute({ device: job.device, params: { forceHex: true } });
    const path = paths[route];
    if (!path) throw new Error(`no pictures by ${route} on this till`);
    const { renderReceiptOnCanvas } = await import('../picture/renderReceipt');
    const logo = getState().config.companyLogo;
    const paper = route === 'builtIn' ? { logo, width: await builtInPaperWidth(), hasBackground: true } : { logo };
    // Rendering ends before the attempt is made, so its time doesn't count towards the attempt's
    // limit.
    const picture = await renderReceiptOnCanvas(job.receipt, paper);
    await dispatch(path(job, picture));
  };
