import { keptSlices } from '@/app/persistence';
import { makeStore } from '@/app/store';
import { afterPaint } from '@/core/platform/afterPaint';
import { indexedEntries } from '@/core/platform/indexedEntries';
import { stateEntries } from '@/core/store/entries';
import { holdStore } from '@/core/store/holder';
import { addRow } from '@/features/billing/ordering/operations/addRow';
import { median } from './median';
import type { ShopSize } from './shop';
import { FIRST_BILL, rowOf, shopOf } from './shop';

/** In milliseconds. */
export interface PageFigures {
  restore: number;
  edit: number;
  addRow: number;
  blocked: number;
  stored: number;
}

const PRESSES = 300;

/** Comes as soon as what runs now, with all that follows from it at once, lets the page go on. */
const pageIsFree = (): Promise<number> =>
  new Promise((resolve) => {
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = () => resolve(performance.now());
    port2.postMessage(null);
  });

/** What a till costs whose disk holds such a shop. */
async function measure(size: ShopSize): Promise<PageFigures> {
  const entries = indexedEntries('persistStore');
  await entries.write({ ...stateEntries(keptSlices).changes({}, shopOf(size)), replaceAll: true });

  const blocked: number[] = [];
  let writeStart = 0;
  const till = makeStore({
    log: () => {},
    afterPaint: (run) =>
      afterPaint(() => {
        writeStart = performance.now();
        const start = writeStart;
        void pageIsFree().then((end) => blocked.push(end - start));
        run();
      }),
  });
  holdStore(till);
  const start = performance.now();
  await till.restore();
  const restore = performance.now() - start;
  await till.saved();
  blocked.length = 0;

  const stored: number[] = [];
  /** The median of as many presses, each on another bill and each kept before the next. */
  const press = async (actionFor: (invoiceNo: number, count: number) => object): Promise<number> => {
    const times: number[] = [];
    for (let count = 0; count < PRESSES; count += 1) {
      const action = actionFor(FIRST_BILL + ((count * 7) % size.bills), count);
      const before = performance.now();
      till.dispatch(action as never);
      times.push(performance.now() - before);
      await till.saved();
      stored.push(performance.now() - writeStart);
    }
    return median(times);
  };
  const editBill = () =>
    press((invoiceNo, count) => ({ type: 'Invoice/EDIT_LOCAL', invoiceNo, obj: { clientName: `Guest ${count}` } }));
  const addRows = () => press((invoiceNo, count) => addRow({ ...rowOf(invoiceNo, count), rowId: undefined }));
  // A till runs all day; what the first presses after a start cost is another matter.
  await editBill();
  await addRows();
  const edit = await editBill();
  const adding = await addRows();
  till.stop();
  holdStore(null);
  return { restore, edit, addRow: adding, blocked: median(blocked), stored: median(stored) };
}

Object.assign(globalThis, { measure });
