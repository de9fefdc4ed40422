import { DevicePort } from '@/core/constants/enums';
import type { QueuedAction } from '@/core/outbox/types';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { actionTime } from '@/core/utils/timeStamps';
import { applyCodePage } from '../escpos/applyCodePage';
import type { OutputList } from '../layout/tokens';
import { printerKey } from '../queue/printRoute';
import { giveUp, printFailed } from '../queue/reports';
import { takesLists } from '../rules/widths';
import type { PrintJob, PrintTarget } from '../types';

export const PRINT_TO_OTHER_POS = 'PRINT_TO_OTHER_POS';

interface PaperForOtherPos {
  destinationPos: number;
  /** By the number that tills call each other's printers by. */
  printer: number;
  receipt: Readonly<OutputList> | readonly number[];
  /** 0: as many as that till prints for its own kitchen. */
  copies?: number;
  isImage?: boolean;
  codePage?: string;
  /** The receipt is bytes by now. */
  isCodePageConverted?: boolean;
}

let lastTime = 0;

/** No two papers have the same: by it the other till knows one that it gets twice. */
function timeOfItsOwn(): string {
  lastTime = Math.max(Date.now(), lastTime + 1);
  return actionTime(lastTime);
}

/** Hands a paper to the outbox, which brings it to the back office; `job` is the one in the print queue. */
export const printToOtherPOS =
  (paper: PaperForOtherPos, { receipt, device }: Pick<PrintJob, 'receipt' | 'device'>): ThunkAction =>
  (dispatch, getState) => {
    const { destinationPos, printer, copies = 0, isImage = false, codePage = '', isCodePageConverted = false } = paper;
    const isList = takesLists(getState(), destinationPos);
    const bytes = () =>
      isCodePageConverted ? paper.receipt : [...applyCodePage(paper.receipt as Readonly<OutputList>, { codePage })];
    const body = {
      destinationPos,
      added: timeOfItsOwn(),
      printer,
      copies,
      isImage,
      receipt: isList ? [] : bytes(),
      rawReceipt: isList ? paper.receipt : [],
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

const isGiven = (value: number | string | null | undefined): value is number | string =>
  value !== null && value !== undefined && value !== '';

/** Prints on a printer that hangs on another till. The paper stays in line until the back office has it. */
export const printAtOtherPos =
  (job: PrintJob): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const { receipt, device } = job;
    const { destinationCashpoint: destinationPos, destinationPrinter, deviceId, isKitchenReceipt, codePage } = device;
    const printer = isKitchenReceipt ? deviceId : destinationPrinter;
    if (!destinationPos || !isGiven(printer)) {
      return dispatch(giveUp(job, `Unable to send receipt to POS ${destinationPos}: its printer is missing`));
    }
    const paper = { destinationPos, printer: Number(printer), copies: isKitchenReceipt ? 0 : 1, codePage };
    if (device.port !== DevicePort.DRV || takesLists(getState(), destinationPos)) {
      return dispatch(printToOtherPOS({ ...paper, receipt }, job));
    }
    try {
      const { renderReceiptOnCanvas } = await import('../picture/renderReceipt');
      const { data } = await renderReceiptOnCanvas(receipt, { logo: getState().config.companyLogo });
      const bytes = Array.from(data, (digit) => digit.charCodeAt(0));
      dispatch(printToOtherPOS({ ...paper, receipt: bytes, isImage: true, isCodePageConverted: true }, job));
    } catch (error) {
      dispatch(printFailed(`ERROR: ${printerKey(device)} ${(error as Error).message}`, receipt, device));
    }
  };
