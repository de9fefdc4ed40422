import dayjs from 'dayjs';
import { fetchData, sendWrite } from '@/core/api/fetchData';
import type { HubListener } from '@/core/hub/types';
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import { perStore } from '@/core/store/holder';
import { saved } from '@/core/store/persistence';
import type { ThunkAction } from '@/core/store/thunk';
import { showToaster } from '@/core/toaster/toaster';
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

function paramsOf({ id, added, copies }: RemoteReceipt): PrintParams {
  const name = translate('labels.receipts.ofOtherPos', { time: added ? dayjs(added).format('HH:mm') : '' }).trim();
  // An order is never thrown away. Its bill isn't known here, so each counts as one by itself.
  return copies === 0 ? { name, ofBill: -id } : { name };
}

/** Puts a paper into the line of its printer; false when this till can't print it. */
const takeOver =
  (paper: RemoteReceipt): ThunkAction<boolean> =>
  (dispatch, getState) => {
    const state = getState();
    const device = printerFor(state, paper);
    const receipt = device && paperFor(state, device, paper);
    if (!receipt) {
      dispatch(tellUnprintable(paper));
      return false;
    }
    const copies = paper.copies === 0 ? getNumberOfKitchenReceiptsToPrint(state) : 1;
    for (let copy = 0; copy < copies; copy += 1) dispatch(addToPrinterQueue(receipt, device, paramsOf(paper)));
    dispatch({ type: 'Printing/TAKE_OVER', paper: traceOf(paper) });
    return true;
  };

const forget = (id: number): void =>
  void sendWrite('delete', `Receipts/${id}`).catch((error) =>
    addPosLog(`Error deleting receipt ${id} from to kitchen queue: ${(error as Error).message}`),
  );

/** Prints what other tills have sent, each paper once, however often it comes. */
export const handleRemoteReceiptsPrint =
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

const load =
  (url: string): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    try {
      const answer = await fetchData<RemoteReceipt | RemoteReceipt[] | null>(url);
      const papers = [answer ?? []].flat();
      await dispatch(handleRemoteReceiptsPrint(papers));
    } catch (error) {
      void addPosLog(`Error loading receipts to print: ${(error as Error).message}`);
    }
  };

/** All that waits for this till's printers. */
export const loadReceiptsToPrint = (): ThunkAction<Promise<void>> => load('Receipts');

export const loadReceiptToPrintByReceiptId =
  (id: number, destinationPos: number | undefined): ThunkAction<Promise<void>> =>
  async (dispatch, getState) => {
    if (destinationPos && destinationPos === selectCashpointId(getState())) await dispatch(load(`Receipts/${id}`));
  };

interface Announcement {
  toKitchenId: number;
  cashpointId: number;
}

/** Another till has sent a paper; to whom stands in the message. */
export const handleReceiptChange: HubListener['handle'] = ({ action, content }) => {
  if (action?.toLowerCase() !== 'insert') {
    void addPosLog(`Received unknown receipt socket message: ${action}`);
    return null;
  }
  const { toKitchenId, cashpointId } = (content || {}) as Partial<Announcement>;
  return toKitchenId ? loadReceiptToPrintByReceiptId(toKitchenId, cashpointId) : null;
};
