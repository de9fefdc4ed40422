import { dequal } from 'dequal/lite';
import { ROW_ID_SIZE } from '@/core/constants/ids';
import { addPosErrorLog } from '@/core/log/appLogger';
import { afterPaint } from '@/core/platform/afterPaint';
import { hostApi } from '@/core/platform/hostApi';
import { store } from '@/core/store/holder';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { PromiseTimeout } from '@/core/utils/promiseTimeout';
import type { HostApi } from '../../../../desktop/bridge/hostApi';
import type { UsedNumbers } from '../../../../desktop/bridge/records';
import { selectNumberBlock } from '../selectors';

const NAMES = ['invoiceNo', 'invoiceRowId', 'paymentId'] as const;
const HOST_TIME_LIMIT = 2000;

/** All three kinds come in blocks of this size. Ids of rows and payments go round in theirs. */
const BLOCK = ROW_ID_SIZE;
const blockOf = (number: number): number => Math.floor(number / BLOCK);

const isAhead = (kept: number, counter: number): boolean =>
  blockOf(kept) === blockOf(counter) && kept !== counter && (kept - counter + BLOCK) % BLOCK < BLOCK / 2;

/** Counters that begin anew, such as after a start, behind what this device had given out by then. */
function forgotten(state: RootState, before: UsedNumbers, kept: UsedNumbers): Partial<UsedNumbers> {
  const numbers: Partial<UsedNumbers> = {};
  for (const name of NAMES) {
    const [counter, last] = [state.counters[name], kept[name]];
    if (last === null || before[name] !== null) continue;
    const isBehind = counter === null ? blockOf(last) === selectNumberBlock(state) : isAhead(last, counter);
    if (isBehind) numbers[name] = last;
  }
  return numbers;
}

const none: UsedNumbers = { invoiceNo: null, invoiceRowId: null, paymentId: null };

const laidOver = (kept: UsedNumbers, { invoiceNo, invoiceRowId, paymentId }: UsedNumbers): UsedNumbers => ({
  invoiceNo: invoiceNo ?? kept.invoiceNo,
  invoiceRowId: invoiceRowId ?? kept.invoiceRowId,
  paymentId: paymentId ?? kept.paymentId,
});

/** One write at a time, and always of the latest. */
function createKeeper(device: HostApi['device']): (numbers: UsedNumbers) => void {
  let wanted = none;
  let isWriting = false;
  const write = async (): Promise<void> => {
    for (let written = none; written !== wanted; ) {
      written = wanted;
      await device.keepUsedNumbers(written).catch((error) => addPosErrorLog(`Used numbers are not kept: ${error}`));
    }
    isWriting = false;
  };
  return (numbers) => {
    wanted = numbers;
    if (!isWriting) afterPaint(() => void write());
    isWriting = true;
  };
}

/**
 * Keeps the numbers of bills, rows and payments in a file of the host's as well. The till's own storage may take nothing
 * for a while: after the next start it would give the same numbers to other sales.
 */
export const keepUsedNumbers = (): ThunkAction<Promise<void>> => async (dispatch, getState) => {
  if (!hostApi) return;
  const keep = createKeeper(hostApi.device);
  const reading = new PromiseTimeout(hostApi.device.readUsedNumbers(), HOST_TIME_LIMIT).promise;
  let kept = (await reading.catch((error) => void addPosErrorLog(`No used numbers from the host: ${error}`))) ?? none;
  let seen = none;
  const follow = (): void => {
    const state = getState();
    const before = seen;
    if (state.counters === before) return;
    seen = state.counters;
    const numbers = forgotten(state, before, kept);
    if (Object.keys(numbers).length > 0) dispatch({ type: 'Counters/GO_ON_AT', numbers });
    else if (!dequal(kept, laidOver(kept, seen))) {
      kept = laidOver(kept, seen);
      keep(kept);
    }
  };
  store.subscribe(follow);
  follow();
};
