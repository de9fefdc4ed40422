import 'fake-indexeddb/auto';
import fc from 'fast-check';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Entries, EntryChanges } from '@/core/platform/indexedEntries';
import { indexedEntries } from '@/core/platform/indexedEntries';
import type { Disk } from '@/core/platform/memoryEntries';
import { memoryEntries } from '@/core/platform/memoryEntries';
import { systemClock } from '@/core/utils/clock';
import type { KeptSlices, KeptState } from './entries';
import { stateEntries } from './entries';
import { listInBlocks, oneByOne, queueByNumber, recordInBlocks } from './parts';
import { createPersistence } from './persistence';
import type { RootState } from './state';

interface TestState {
  invoices: { headers: Record<number, { sum: number }>; fetching: boolean };
  products: { products: Record<string, { price: number }>; order: number[] };
  logs: { logs: string[] };
  offline: { outbox: { number: number; body: string }[]; busy: boolean };
  toaster: { toasts: string[] };
}

const kept: KeptSlices = {
  never: ['toaster'],
  slices: {
    invoices: { ends: ['fetching'], parts: { headers: oneByOne } },
    products: { parts: { products: recordInBlocks } },
    logs: { parts: { logs: listInBlocks } },
    offline: { only: ['outbox'], parts: { outbox: queueByNumber((entry: { number: number }) => entry.number) } },
  },
};

const empty: TestState = {
  invoices: { headers: {}, fetching: false },
  products: { products: {}, order: [] },
  logs: { logs: [] },
  offline: { outbox: [], busy: false },
  toaster: { toasts: [] },
};

/** Stored fields go over the first ones, as in the store. */
function laidOver(stored: Partial<Record<string, object>>): TestState {
  const slices = Object.entries(empty).map(([name, fields]) => [name, { ...fields, ...stored[name] }]);
  return Object.fromEntries(slices);
}

/** A store of its own kind: a state that is put in place of the other. */
function start(entries: Entries) {
  let state = empty;
  const lines: string[] = [];
  const troubles: unknown[] = [];
  const persistence = createPersistence({
    entries,
    kept,
    clock: systemClock,
    afterPaint: (run) => void setImmediate(run),
    getState: () => state as unknown as RootState,
    log: (text) => void lines.push(text),
    tellTrouble: (trouble) => void troubles.push(trouble),
    untilDrawn: async () => {},
  });
  const change = (fields: Partial<TestState>): void => {
    state = { ...state, ...fields };
    persistence.changed();
  };
  const takeBack = (stored: object): void => {
    const slices = Object.entries(stored).map(([name, fields]) => [
      name,
      { ...state[name as keyof TestState], ...fields },
    ]);
    change(Object.fromEntries(slices));
  };
  const restored = persistence.restore(takeBack, takeBack);
  return { ...persistence, change, restored, lines, troubles, getState: () => state };
}

const soon = (): Promise<void> => new Promise((resolve) => setImmediate(resolve));

const bill = (sum: number) => ({ sum });

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
});
afterEach(() => {
  vi.useRealTimers();
});

test('a restart finds what was there, but nothing that was under way or passing', async () => {
  const till = start(indexedEntries('restart'));
  await till.restored;
  till.change({ invoices: { headers: { 7: bill(1), 8: bill(2) }, fetching: true }, toaster: { toasts: ['Saved'] } });
  till.change({ offline: { outbox: [{ number: 3, body: 'sale' }], busy: true } });
  await till.saved();
  till.change({ invoices: { headers: { 8: bill(2.5) }, fetching: true } });
  await till.saved();

  const again = start(indexedEntries('restart'));
  await again.restored;
  expect(again.getState()).toEqual({
    ...empty,
    invoices: { headers: { 8: bill(2.5) }, fetching: false },
    offline: { outbox: [{ number: 3, body: 'sale' }], busy: false },
  });
});

test('a change to one bill of a thousand writes that bill alone', async () => {
  const writes: EntryChanges[] = [];
  const disk = memoryEntries(new Map());
  const till = start({ ...disk, write: (changes) => disk.write(changes).then(() => void writes.push(changes)) });
  await till.restored;
  const headers = Object.fromEntries(Array.from({ length: 1000 }, (_, at) => [5_000_000 + at, bill(at)]));
  till.change({ invoices: { headers, fetching: false } });
  await till.saved();
  writes.length = 0;
  till.change({ invoices: { headers: { ...headers, 5000500: bill(1) }, fetching: false } });
  await till.saved();
  expect(writes.map(({ put, remove }) => ({ put: [...put.keys()], remove }))).toEqual([
    { put: ['invoices/headers/5000500'], remove: [] },
  ]);
});

test.each([
  ['before it reaches the disk', 4, undefined],
  ['after it reached the disk', 6, [{ number: 1, body: 'sale' }]],
])('killed in mid-write, %s, all of a change is there or nothing', async (_, killedAfter, outbox) => {
  const disk: Disk = new Map();
  const entries = memoryEntries(disk, systemClock, 10);
  const till = start(entries);
  await till.restored;
  await vi.advanceTimersByTimeAsync(10);
  await soon();
  till.change({ invoices: { headers: { 7: bill(1) }, fetching: false } });
  till.change({ offline: { outbox: [{ number: 1, body: 'sale' }], busy: false } });
  const told = vi.fn();
  void till.saved().then(told);
  await soon();
  await vi.advanceTimersByTimeAsync(killedAfter);
  entries.cut();
  till.stop();
  await vi.advanceTimersByTimeAsync(100);
  expect(told).not.toHaveBeenCalled();

  const again = start(memoryEntries(disk));
  await again.restored;
  const { invoices, offline } = again.getState();
  expect([invoices.headers[7], offline.outbox]).toEqual(outbox ? [bill(1), outbox] : [undefined, []]);
});

test('a disk that cannot be read yet is read again, and never written over', async () => {
  const disk: Disk = new Map([['invoices/headers/7', '{"sum":1}']]);
  const entries = memoryEntries(disk);
  let isReadable = false;
  const readAll: Entries['readAll'] = (take) =>
    isReadable ? entries.readAll(take) : Promise.reject(new Error('locked'));
  const till = start({ ...entries, readAll });
  till.change({ invoices: { headers: {}, fetching: false } });
  await vi.advanceTimersByTimeAsync(60_000);
  await soon();
  expect([...disk]).toEqual([['invoices/headers/7', '{"sum":1}']]);
  expect(new Set(till.troubles)).toEqual(new Set(['reading']));
  isReadable = true;
  await vi.advanceTimersByTimeAsync(2000);
  await till.restored;
  expect(till.getState().invoices.headers).toEqual({ 7: bill(1) });
});

test('a full disk is said to whoever waits for it, and holds everything once it has room', async () => {
  const disk: Disk = new Map();
  const entries = memoryEntries(disk);
  let isFull = false;
  const till = start({
    ...entries,
    write: (changes) => (isFull ? Promise.reject(new Error('full')) : entries.write(changes)),
  });
  await till.restored;
  till.change({ invoices: { headers: { 7: bill(1), 8: bill(2) }, fetching: false } });
  await till.saved();
  isFull = true;
  till.change({ invoices: { headers: { 8: bill(3) }, fetching: false } });
  await expect(till.saved()).rejects.toThrow('full');
  await expect(till.saved()).rejects.toThrow('full');
  expect(till.troubles).toEqual(['writing']);
  isFull = false;
  await vi.advanceTimersByTimeAsync(10_000);
  await till.saved();
  expect(till.troubles).toEqual(['writing', null]);
  const again = start(memoryEntries(disk));
  await again.restored;
  expect(again.getState().invoices.headers).toEqual({ 8: bill(3) });
});

test('one entry that cannot be read costs that entry only', async () => {
  const disk: Disk = new Map([
    ['invoices/headers/7', '{"sum":1}'],
    ['invoices/headers/8', '{"su'],
  ]);
  const till = start(memoryEntries(disk));
  await till.restored;
  await till.saved();
  expect(till.getState().invoices.headers).toEqual({ 7: bill(1) });
  expect(till.lines).toEqual([expect.stringContaining('invoices/headers/8')]);
  expect(disk.has('invoices/headers/8')).toBe(false);
});

const key = fc.oneof(fc.integer({ min: 1, max: 2000 }).map(String), fc.constantFrom('__proto__', 'constructor', 'a/b'));
const record = fc.dictionary(key, fc.record({ price: fc.integer() }), { maxKeys: 40, noNullPrototype: true });
const states = fc.record({
  invoices: fc.record({ headers: record, fetching: fc.boolean() }),
  products: fc.record({ products: record, order: fc.array(fc.integer()) }),
  logs: fc.record({ logs: fc.array(fc.string(), { maxLength: 1200, size: 'max' }) }),
  offline: fc.record({
    outbox: fc.uniqueArray(fc.record({ number: fc.integer({ min: 1, max: 30 }), body: fc.string() }), {
      selector: ({ number }) => number,
    }),
  }),
});

test('whatever the state goes through, the disk follows', () => {
  const cut = stateEntries(kept);
  fc.assert(
    fc.property(fc.array(states, { minLength: 1, maxLength: 5 }), (sequence) => {
      const disk: Disk = new Map();
      let before: KeptState = {};
      for (const after of sequence) {
        const { put, remove = [] } = cut.changes(before, after);
        for (const name of remove) disk.delete(name);
        for (const [name, text] of put) disk.set(name, text);
        before = after;
        const { state, unfit } = cut.join([...disk].sort());
        expect(unfit).toEqual([]);
        expect(laidOver(state)).toEqual(laidOver({ ...after, invoices: { headers: after.invoices.headers } }));
      }
    }),
    { numRuns: 60 },
  );
});
