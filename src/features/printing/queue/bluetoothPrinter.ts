import { bleManager } from '@/core/platform/bluetooth';
import { platformName } from '@/core/platform/platform';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { sleep } from '@/core/utils/time';
import { isBluetoothPermissionsAllowed, isFineLocationAllowed } from '@/features/devices/operations/deviceAccess';
import type { BluetoothPrinterInfo } from '@/features/devices/rules/deviceInfo';
import { bluetoothPrinterOf } from '@/features/devices/rules/deviceInfo';
import type { PlainTranslationKey } from '@/translations/key';
import type { ReceiptPicture } from '../picture/renderReceipt';
import type { PrintJob } from '../types';
import { attempt, refuse } from './attempt';
import {
  attemptOnEpson,
  LONGEST_ON_EPSON,
  sendImageToEscPosBtPrinter,
  sendReceiptToEscPosBtPrinter,
} from './epsonPrinter';
import { receiptBytes } from './receiptBytes';

type Paper = { bytes: Uint8Array } | { picture: ReceiptPicture };

async function need(isAllowed: () => Promise<boolean>, refusal: PlainTranslationKey): Promise<void> {
  if (await isAllowed()) return;
  showToaster(refusal, { type: 'error' });
  throw new Error('The user does not allow it');
}

/** Some systems find a device again only while they search for it. */
async function connect(address: string): Promise<void> {
  const bluetooth = bleManager();
  try {
    await bluetooth.connect(address);
  } catch (error) {
    if (platformName === 'ios') {
      await bluetooth.scan([], 4, false);
      await sleep(4000);
    }
    throw error;
  }
}

/** A printer of any make, which takes bytes on one of its channels. */
async function sendByChannel(bytes: Uint8Array, address: string, printer: BluetoothPrinterInfo): Promise<void> {
  await need(isFineLocationAllowed, 'labels.hardware.fineLocationPermissionsDisabled');
  const bluetooth = bleManager();
  const channel = [address, printer.serviceUUID, printer.characteristicUUID] as const;
  await connect(address);
  try {
    const { characteristics } = await bluetooth.retrieveServices(address);
    if (!characteristics) throw new Error('There is no Bluetooth on this device');
    await bluetooth.startNotification(...channel);
    await bluetooth.writeWithoutResponse(...channel, [...bytes]);
    await bluetooth.stopNotification(...channel);
  } finally {
    await bluetooth.disconnect(address).catch((error) => console.warn('Bluetooth printer:', error));
  }
}

const sendToEpson = (paper: Paper, address: string): Promise<void> =>
  'bytes' in paper
    ? sendReceiptToEscPosBtPrinter(paper.bytes, address)
    : sendImageToEscPosBtPrinter(paper.picture, address);

export const attemptOnBluetooth =
  (job: PrintJob, paper: Paper): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    const { ip: address } = job.device;
    const printer = bluetoothPrinterOf(job.device);
    if (!address) return dispatch(refuse(job, 'labels.hardware.btPrinterNotConfigured', 'missing address'));
    const isUsable = printer.isEpson || (printer.characteristicUUID && 'bytes' in paper);
    if (!isUsable) return dispatch(refuse(job, 'labels.hardware.unknownBTPrinterManufacturer', 'unknown printer'));
    const print = async (): Promise<void> => {
      await need(isBluetoothPermissionsAllowed, 'labels.hardware.bluetoothPermissionsDisabled');
      if (printer.isEpson) await sendToEpson(paper, address);
      else if ('bytes' in paper) await sendByChannel(paper.bytes, address, printer);
    };
    await dispatch(printer.isEpson ? attemptOnEpson(job, print) : attempt(job, { print, longest: LONGEST_ON_EPSON }));
  };

/** Prints on a printer that a handheld reaches without any network. */
export const printToBluetoothPrinter =
  (job: PrintJob): ThunkAction<Promise<void>> =>
  (dispatch, getState) =>
    dispatch(attemptOnBluetooth(job, { bytes: receiptBytes(getState(), job) }));
