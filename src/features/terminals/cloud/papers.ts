/*
 * Puts papers onto a terminal's printer by sending it print messages through the cloud. Receipts
 * that the terminal gave are reduced to printable lines, the till's own papers are converted from
 * their layout, and both then go through `printLines`. When that rejects, the first path passes
 * the reason on, while the second reports it to the print queue and shows it to the user.
 */
import { messageOf } from '@/core/api/errors';
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import { deviceFacts } from '@/features/devices/facts';
import type { Device } from '@/features/devices/types';
import type { OutputList } from '@/features/printing/layout/tokens';
import type { PrintPath } from '@/features/printing/queue/printQueue';
import { printerKey } from '@/features/printing/queue/printRoute';
import { printComplete, printFailed, printStart } from '@/features/printing/queue/reports';
import { isDone, refusalOf } from '../nexo/answers';
import { errorText } from '../nexo/errors';
import type { ReceiptLine } from '../nexo/receipts';
import {
  convertAdyenReceiptToEscPos,
  convertAdyenReceiptToPrintable,
  convertReceiptForAdyenApi,
} from '../nexo/receipts';
import { buildNexoPrintRequest, getMessageHeader } from '../nexo/requests';
import { printPaperOf } from '../papers';
import { getRequestParamsFromDevice } from './device';
import { askTerminal, relayText } from './proxy';

/** Rejects with the reason, as the user should read it. */
const printLines =
  (device: Device, lines: readonly ReceiptLine[]): ThunkAction<Promise<void>> =>
  async (_dispatch, getState) => {
    const address = getRequestParamsFromDevice(device);
    const header = getMessageHeader(getState(), address.poiid, 'Print');
    // A refusal in the answer and a failed request both leave their text here, so that the check
    // for missing paper at the end covers both.
    let text: string;
    try {
      const answer = await askTerminal(getState(), address, buildNexoPrintRequest(header, lines));
      const response = answer?.SaleToPOIResponse?.PrintResponse?.Response;
      if (isDone(response)) return;
      text = refusalOf(response, 'labels.hardware.adyenError.PrintFailed').message;
    } catch (error) {
      text = relayText(error);
    }
    throw new Error(text.includes('no more paper') ? errorText('PrintFailed') : text);
  };

/** Prints what a terminal gave on that terminal. False when there was nothing on it to print. */
const sendPrintRequest =
  (device: Device, receipt: readonly ReceiptLine[]): ThunkAction<Promise<boolean>> =>
  async (dispatch) => {
    // A receipt may have lines and yet none that can be printed, so this is settled before
    // anything is sent.
    const lines = convertAdyenReceiptToPrintable(receipt);
    if (lines.length === 0) {
      void addPosLog('Unable to print receipt, no printable content');
      return false;
    }
    await dispatch(printLines(device, lines));
    return true;
  };

/** Prints what a terminal gave, where the shop wants it. */
export const printInternalReceipt =
  (receipt: readonly ReceiptLine[] | null, device: Device): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    if (!receipt || receipt.length === 0) return;
    await dispatch(
      printPaperOf({
        // `layout` and `printThere` are handed over as functions, so neither the conversion nor
        // the request starts before one of them is called.
        isOwn: ({ deviceId }) => deviceFacts(deviceId)?.terminal === 'adyen',
        layout: () => convertAdyenReceiptToEscPos(receipt),
        printThere: () => dispatch(sendPrintRequest(device, receipt)),
      }),
    );
  };

/** The till's own papers on a terminal's printer. */
export const printOnCloudTerminal: PrintPath =
  ({ receipt, device }) =>
  async (dispatch) => {
    const key = printerKey(device);
    dispatch(printStart(key, device));
    try {
      // The conversion stands inside the `try` as well, so a receipt that can't be converted is
      // also reported as failed.
      await dispatch(printLines(device, convertReceiptForAdyenApi(receipt as OutputList)));
      dispatch(printComplete(`COMPLETE ${device.ip}`, receipt, device));
    } catch (error) {
      // The error isn't thrown again: the queue learns of it from `printFailed`.
      void addPosErrorLog(`AdyenTerminal::printReceipt ERROR=${messageOf(error)}`);
      // The message is a finished text and not a translation's key.
      showToaster(messageOf(error), { type: 'error', disableTranslate: true });
      dispatch(printFailed(`FAILED ${device.ip}: ${messageOf(error)}`, receipt, device));
    }
  };
