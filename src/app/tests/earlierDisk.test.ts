import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { StoredEntry } from '@/core/platform/indexedEntries';
import { memoryEntries } from '@/core/platform/memoryEntries';
import type { KeptState } from '@/core/store/entries';
import { stateEntries } from '@/core/store/entries';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import type { Bill } from '../../../backoffice/bills';
import { keptSlices } from '../persistence';
import { makeStore } from '../store';
import earlier from '../testing/earlierDisk.json';
import { BURGER, closeShop, HAM, openShop } from '../testing/smallShop';

/** A table that was changed after it was sent, a take-away paid in an outage, and a bill on its way as the power went. */
const [CHANGED, PAID, ON_ITS_WAY] = [1_000_001, 1_000_002, 1_000_003] as const;
const disk = Object.entries(earlier.disk).map(([name, content]): StoredEntry => [name, JSON.stringify(content)]);

beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: Date.UTC(2026, 11, 31, 19) }));
afterEach(() => {
  closeShop();
  vi.useRealTimers();
});

test('what an earlier version left unsent reaches the back office', async () => {
  const till = makeStore({
    entries: memoryEntries(new Map(disk)),
    afterPaint: (write) => void setImmediate(write),
    log: () => {},
    report: () => {},
  });
  await till.restore();
  expect(till.getState().invoices.headers.size).toBe(3);
  const shop = openShop(till);
  const { tables } = shop.office;
  for (const bill of earlier.office) tables.put('bills', bill.header.invoiceNo, bill as unknown as Bill);
  await shop.send();
  const stored = [CHANGED, PAID, ON_ITS_WAY].map((invoiceNo) => {
    const { header, rows = [] } = tables.get('bills', invoiceNo) ?? {};
    return [header?.clientName, header?.paid, !!header?.closed, rows.map((row) => [row.productId, row.quantity])];
  });
  expect(stored).toEqual([
    [
      'Ann',
      0,
      false,
      [
        [BURGER, 3],
        [HAM, 1],
      ],
    ],
    ['', 8, true, [[BURGER, 1]]],
    ['', 0, false, [[HAM, 1]]],
  ]);
  expect(selectInvoiceRows(till.getState(), CHANGED).some(({ own }) => own.isEdited)).toBe(false);
});

test('a till that is put back to the earlier version finds all that it knows', () => {
  const kept = stateEntries(keptSlices);
  const { state, unfit } = kept.join(disk);
  const written = Object.fromEntries(
    [...kept.changes({} as KeptState, state).put].map(([name, text]) => [name, JSON.parse(text)]),
  );
  expect(unfit).toEqual([]);
  expect(written).toMatchObject(earlier.disk);
});
