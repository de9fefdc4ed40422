import dayjs from 'dayjs';
import { communicate } from '@/core/api/communicate';
import { wasRefused } from '@/core/api/errors';
import { sendWrite } from '@/core/api/fetchData';
import type { HubListener } from '@/core/hub/types';
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import { backgroundExecution } from '@/core/platform/backgroundExecution';
import { perStore } from '@/core/store/holder';
import { saved } from '@/core/store/persistence';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
import type { TimerId } from '@/core/utils/clock';
import { sortBy } from '@/core/utils/lists';
import { withTimeLimit } from '@/core/utils/timeLimit';
import { selectCashpointId } from '@/features/cashpoint/selectors';
import { selectDevices } from '@/features/devices/selectors';
import { translate } from '@/translations/translate';
import { addToPrinterQueue } from '../actions';
import { getNumberOfKitchenReceiptsToPrint } from '../kitchen/printOrder';
import { printerName } from '../rules/deviceTexts';
import type { PrintParams } from '../types';
import type { RemoteReceipt } from './papers';
import { isTakenOver, modelFor, paperFor, printerFor, traceOf } from './papers';

const told = perStore(() => new Set<number>());

/** Nobody else would know: the till that sent it has done its part. */
const tellUnprintable =
  ({ id, printer }: RemoteReceipt): ThunkAction =>
  (_, getState) => {
    if (told().has(id)) return;
    told().add(id);
    const state = getState();
    const model = modelFor(state, printer) ?? 0;
    const device = selectDevices(state).find(({ deviceId }) => deviceId === model) ?? { deviceId: model };
    const i18nOptions = { printer: printerName(device) };
    void addPosErrorLog(`Receipt ${id} from other cashpoint can't be printed on printer ${printer}`);
    showToaster('labels.receipts.otherPosNotPrinted', { type: 'error', duration: 0, i18nOptions });
  };

function paramsOf({ id, added, copies }: RemoteReceipt, order: PrintParams): PrintParams {
  const { ofBill: invoiceNo } = order;
  if (invoiceNo !== undefined) {
    return { ...order, name: translate('labels.receipts.orderOf', { invoiceNo }), fromOtherPos: true };
  }
  const name = translate('labels.receipts.ofOtherPos', { time: added ? dayjs(added).format('HH:mm') : '' }).trim();
  // An order is never thrown away. One without a bill counts as one by itself.
  return copies === 0 ? { name, ofBill: -id } : { name };
}

/** Puts a paper into the line of its printer; false when this till can't print it. */
const takeOver =
  (paper: RemoteReceipt): ThunkAction<boolean> =>
  (dispatch, getState) => {
    const state = getState();
    const device = printerFor(state, paper);
    const printable = device && paperFor(state, device, paper);
    if (!printable) {
      dispatch(tellUnprintable(paper));
      return false;
    }
    const { receipt, order } = printable;
    const copies = paper.copies === 0 ? getNumberOfKitchenReceiptsToPrint(state) : 1;
    for (let copy = 0; copy < copies; copy += 1) dispatch(addToPrinterQueue(receipt, device, paramsOf(paper, order)));
    dispatch({ type: 'Printing/TAKE_OVER', paper: traceOf(paper) });
    return true;
  };

const forget = (id: number): void =>
  void sendWrite('delete', `Receipts/${id}`).catch((error) =>
    addPosLog(`Error deleting receipt ${id} from to kitchen queue: ${(error as Error).message}`),
  );

/** Prints what other tills have sent, each paper once, however often it comes. */
const handleRemoteReceiptsPrint =
  (papers: readonly RemoteReceipt[]): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    const isHere = (paper: RemoteReceipt): boolean =>
      isTakenOver(getState().printers.takenOver, traceOf(paper)) || dispatch(takeOver(paper));
    const here = papers.filter(isHere);
    if (here.length === 0) return;
    // Until then a till that dies would leave it in neither place.
    await saved();
    for (const { id } of here) forget(id);
  };

const TRY_AGAIN_AFTER = 3000;
/** It has said no, and hardly changes its mind. */
const TRY_AGAIN_AFTER_REFUSAL = 60_000;

const retry = perStore((): { timer: TimerId | null } => ({ timer: null }));

/** Nobody announces a paper a second time. Without a connection the reload that follows the next one brings all. */
const loadAgain =
  (after: number): ThunkAction =>
  (dispatch, getState) => {
    const { clock } = backgroundExecution();
    const waiting = retry();
    clock.clearTimeout(waiting.timer);
    waiting.timer = clock.setTimeout(() => {
      if (getState().offline.online) void dispatch(loadReceiptsToPrint());
      else dispatch({ type: 'Printing/AWAIT_PAPERS', until: 0 });
    }, after);
  };

/** Cooks wait for it. */
const LONGEST_ANSWER = 10_000;
const LONGEST_WAIT = 30_000;

/** What cancels an order of another till waits for it, but not for ever. */
export const awaitPapers = (): ThunkAction => (dispatch) =>
  void dispatch({ type: 'Printing/AWAIT_PAPERS', until: Date.now() + LONGEST_WAIT });

/** All that waits for this till's printers, in the order in which it was sent. */
export const loadReceiptsToPrint = (): ThunkAction<Promise<void>> => async (dispatch, getState) => {
  if (getState().printers.papersAwaitedUntil === 0) dispatch(awaitPapers());
  try {
    const answer = await withTimeLimit(LONGEST_ANSWER, (signal) =>
      communicate<RemoteReceipt[] | null>({ url: 'Receipts', options: { signal } }),
    );
    const printed = dispatch(handleRemoteReceiptsPrint(sortBy(answer.data.data ?? [], 'id')));
    dispatch({ type: 'Printing/AWAIT_PAPERS', until: 0 });
    // With a broken disk they stay at the back office.
    await printed.catch((reason) => addPosErrorLog(`Receipts to print were not stored: ${reason}`));
  } catch (error) {
    void addPosLog(`Error loading receipts to print: ${(error as Error).message}`);
    dispatch(loadAgain(wasRefused(error) ? TRY_AGAIN_AFTER_REFUSAL : TRY_AGAIN_AFTER));
  }
};

interface Announcement {
  toKitchenId: number;
  cashpointId: number;
}

/**
 * Another till has sent a paper. All that wait are fetched: the message about an order may come behind that of its
 * cancellation, and the dish would be cooked.
 */
export const handleReceiptChange: HubListener['handle'] = ({ action, content }) => {
  if (action?.toLowerCase() !== 'insert') {
    void addPosLog(`Received unknown receipt socket message: ${action}`);
    return null;
  }
  const { toKitchenId, cashpointId } = (content || {}) as Partial<Announcement>;
  if (!toKitchenId || !cashpointId) return null;
  return (dispatch, getState) =>
    cashpointId === selectCashpointId(getState()) ? dispatch(loadReceiptsToPrint()) : undefined;
};
