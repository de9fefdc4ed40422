import { actionTime } from '@/core/utils/timeStamps';
import type { OutputList } from './layout/tokens';
import type { LastReceipt, PrintParams, PrintTarget } from './types';

/** Sends a paper on its way; the print queue brings it to the printer. */
export const addToPrinterQueue = (receipt: Readonly<OutputList>, device: PrintTarget, params: PrintParams = {}) =>
  ({ type: 'Printing/ADD_TO_PRINTER_QUEUE', receipt, device, params, time: actionTime() }) as const;

export const saveReceiptToHistory = (receipt: LastReceipt) =>
  ({ type: 'Receipt/SAVE_RECEIPT_TO_HISTORY', receipt }) as const;
