import { PERSIST_BLACKLIST } from '@/core/constants/codes';
import type { QueuedAction } from '@/core/outbox/types';
import type { Fields, KeptSlice, KeptSlices } from '@/core/store/entries';
import { listInBlocks, mapByNumber, oneByOne, queueByNumber, recordInBlocks } from '@/core/store/parts';
import type { RootState, SliceName } from '@/core/store/state';
import { unsentAgain } from '@/features/invoice/rules/stored';
import { headForDisk, headFromDisk, rowForDisk, rowFromDisk } from '@/features/invoice/rules/wire';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { afterRestart } from '@/features/payment/rules/atRest';
import { FIRST_SCREEN } from './tillDisk';

const changeEach = <V>(bills: unknown, change: (value: V) => V): ReadonlyMap<number, V> =>
  new Map([...((bills ?? []) as ReadonlyMap<number, V>)].map(([invoiceNo, value]) => [invoiceNo, change(value)]));

function restoreInvoices({ headers, list, ...stored }: Fields): Fields {
  const kept = headers ?? ((list ?? []) as object[]).map(headFromDisk).map((bill) => [bill.invoiceNo, bill]);
  return { ...stored, headers: changeEach<Invoice>(kept, unsentAgain) };
}

/** The same list when nothing was under way, or each start would write all bills again. */
const restoreList = (rows: InvoiceRow[]): InvoiceRow[] =>
  rows.some(({ own }) => own.fetching) ? rows.map(unsentAgain) : rows;

const rowsByBill = mapByNumber(
  (rows: InvoiceRow[]) => rows.map(rowForDisk),
  (kept) => (kept as object[]).map(rowFromDisk),
);

const restoreRows = (stored: Fields): Fields => ({ ...stored, list: changeEach(stored.list, restoreList) });

type Kept = { readonly [S in SliceName]?: KeptSlice<keyof RootState[S] & string> };

/**
 * How the slices are kept on the disk. A field that grows long, or whose records change one by one, has parts: a change
 * then writes the parts that it touches, not the whole. A slice names what a restart ends, such as a load under way;
 * all else is kept.
 */
const slices: Kept = {
  offline: {
    only: ['outbox', 'lastTransaction'],
    parts: { outbox: queueByNumber((entry: QueuedAction) => entry.meta.transaction) },
  },
  invoices: {
    ends: ['fetching', 'errors'],
    parts: { headers: mapByNumber(headForDisk, (kept) => headFromDisk(kept as object)) },
    restore: restoreInvoices,
  },
  invoiceRows: { ends: ['asked', 'errors'], parts: { list: rowsByBill }, restore: restoreRows },
  products: {
    ends: ['fetching', 'errors', 'quantityLimitsLoading'],
    parts: { products: recordInBlocks, productAttributes: recordInBlocks, productModifierRelations: recordInBlocks },
  },
  barcodes: { parts: { list: oneByOne } },
  discounts: { parts: { productDiscounts: recordInBlocks, salePriceGroupsWithPrices: oneByOne } },
  /** Nothing is being printed when the till starts, but something was. */
  printers: {
    only: ['jobs', 'takenOver', 'busyPrinters'],
    restore: ({ busyPrinters, ...stored }) => ({ ...stored, interrupted: Object.keys(busyPrinters ?? {}) }),
  },
  tables: { parts: { tableMedia: oneByOne } },
  shifts: { parts: { shiftsToSend: listInBlocks } },
  logs: { parts: { list: listInBlocks, deviceLogs: listInBlocks } },
  payment: { restore: afterRestart },
  posPause: { only: ['statuses', 'self', 'lastFetchedAt'] },
  cashpoint: { ends: ['deviceActivationFetching', 'deviceActivationError'] },
  kds: { ends: ['loadingData'], parts: { kdsOrders: listInBlocks, kdsOrderRows: listInBlocks } },
  mealCourses: { ends: ['fetching', 'errors'] },
  user: { ends: ['usersFetching', 'groupsFetching', 'usersErrors', 'groupsErrors'] },
  webOrders: { ends: ['loadingData'] },
  writeOff: { only: ['draft'] },
};

export const keptSlices: KeptSlices = {
  never: PERSIST_BLACKLIST,
  first: FIRST_SCREEN,
  slices: slices as KeptSlices['slices'],
};
