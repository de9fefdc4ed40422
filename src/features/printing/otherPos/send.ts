import { DevicePort } from '@/core/constants/enums';
import type { QueuedAction } from '@/core/outbox/types';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { actionTime } from '@/core/utils/timeStamps';
import { applyCodePage } from '../escpos/applyCodePage';
import { printerKey } from '../queue/printRoute';
import { giveUp } from '../queue/reports';
import { isPrinterGiven } from '../rules/printerChoice';
import { takesLists } from '../rules/widths';
import type { PrintJob, PrintTarget } from '../types';
import { markOrder } from './orderMark';

export const PRINT_TO_OTHER_POS = 'PRINT_TO_OTHER_POS';

interface Destination {
  destinationPos: number;
  /** By the number that tills call each other's printers by. */
  printer: number;
  /** 0: as many as that till prints for its own kitchen. */
  copies?: number;
  codePage?: string;
  /** The receipt as a picture, for a till that takes nothing else. */
  picture?: readonly number[];
}

let lastTime = 0;

/** No two papers have the same: by it the other till knows one that it gets twice. */
function timeOfItsOwn(): string {
  lastTime = Math.max(Date.now(), lastTime + 1);
  return actionTime(lastTime);
}

/** Hands a paper of the print queue to the outbox, which brings it to the back office. */
export const printToOtherPOS =
  ({ receipt, device, params }: PrintJob, destination: Destination): ThunkAction =>
  (dispatch, getState) => {
    const { destinationPos, printer, copies = 0, codePage, picture } = destination;
    const isList = takesLists(getState(), destinationPos);
    const body = {
      destinationPos,
      added: timeOfItsOwn(),
      printer,
      copies,
      isImage: !!picture,
      receipt: isList ? [] : (picture ?? [...applyCodePage(receipt, { codePage })]),
      rawReceipt: isList ? markOrder(receipt, params) : [],
    };
    const effect = { method: 'POST', url: 'Receipts/PrinterReceipt', body };
    dispatch({ type: PRINT_TO_OTHER_POS, receipt, device, meta: { offline: { effect } } });
  };

type Sent = QueuedAction & Partial<Pick<PrintJob, 'receipt' | 'device'>>;

/** The paper that an entry of the outbox carries, if it carries one. */
export function paperOf(entry: QueuedAction | undefined): Pick<PrintJob, 'receipt' | 'device'> | null {
  if (entry?.type !== PRINT_TO_OTHER_POS) return null;
  const { receipt, device } = entry as Sent;
  return receipt && device ? { receipt, device } : null;
}

/** The back office doesn't have the last paper for that printer yet: the next one waits, so that they keep their order. */
export const isOnItsWay = ({ offline }: RootState, device: PrintTarget): boolean =>
  offline.outbox.some((entry) => {
    const paper = paperOf(entry);
    return paper && printerKey(paper.device) === printerKey(device);
  });

/** Prints on a printer that hangs on another till. The paper stays in line until the back office has it. */
export const printAtOtherPos =
  (job: PrintJob): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const { receipt, device } = job;
    const { destinationCashpoint: destinationPos, destinationPrinter, deviceId, isKitchenReceipt, codePage } = device;
    const printer = isKitchenReceipt ? deviceId : destinationPrinter;
    if (!destinationPos || !isPrinterGiven(printer)) {
      return dispatch(giveUp(job, `Unable to send receipt to POS ${destinationPos}: its printer is missing`));
    }
    const destination = { destinationPos, printer: Number(printer), copies: isKitchenReceipt ? 0 : 1, codePage };
    if (device.port !== DevicePort.DRV || takesLists(getState(), destinationPos)) {
      return dispatch(printToOtherPOS(job, destination));
    }
    const { renderReceiptOnCanvas } = await import('../picture/renderReceipt');
    const { data } = await renderReceiptOnCanvas(receipt, { logo: getState().config.companyLogo });
    const picture = Array.from(data, (digit) => digit.charCodeAt(0));
    dispatch(printToOtherPOS(job, { ...destination, picture }));
  };
