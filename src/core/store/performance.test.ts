import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { memoryEntries } from '@/core/platform/memoryEntries';
import { createStore } from './createStore';
import type { Store } from './holder';
import { holdStore } from './holder';
import { perfMiddleware, recordRender, withPerfReducer, withPerfStorage } from './performance';
import type { RootState } from './state';

let now = 0;
let lines: string[] = [];

beforeEach(() => {
  vi.useFakeTimers();
  vi.spyOn(performance, 'now').mockImplementation(() => now);
  vi.spyOn(console, 'warn').mockImplementation((line) => void lines.push(line));
});
afterEach(() => {
  holdStore(null);
  vi.restoreAllMocks();
  vi.useRealTimers();
});

/** Each action takes as long as it says. */
const reduce = withPerfReducer((state, action) => {
  now += (action as unknown as { takes?: number }).takes ?? 0;
  return (
    state ??
    ({
      invoices: { headers: new Map([[7, {}]]) },
      invoiceRows: { list: new Map([[7, [1, 2]]]) },
    } as unknown as RootState)
  );
});

test('says every ten seconds where the time went, when there is something to say', async () => {
  const till: Store = createStore(reduce, [perfMiddleware]);
  holdStore(till);
  for (const takes of [1, 2, 9]) till.dispatch({ type: 'LOGIN_FAIL', takes } as never);
  till.dispatch({ type: 'LOGIN_REQUEST', takes: 20 } as never);
  await withPerfStorage(memoryEntries(new Map())).write({ put: new Map([['config/config', '[1,2]']]) });
  recordRender('InvoicePage', 'update', 4);
  recordRender('InvoicePage', 'update', 2.25);
  vi.advanceTimersByTime(10_000);
  expect(lines.filter((line) => !line.includes('@@redux'))).toEqual([
    '[PERF] ---- report (invoices=1 rows=2) ----',
    '[PERF] reducer LOGIN_REQUEST n=1 med=20.00 p95=20.00 max=20.00 total=20.0ms',
    '[PERF] reducer LOGIN_FAIL n=3 med=2.00 p95=9.00 max=9.00 total=12.0ms',
    '[PERF] dispatch LOGIN_REQUEST n=1 med=20.00 p95=20.00 max=20.00 total=20.0ms',
    '[PERF] dispatch LOGIN_FAIL n=3 med=2.00 p95=9.00 max=9.00 total=12.0ms',
    '[PERF] persist config/config calls=1 bytes=5',
    '[PERF] render InvoicePage commits=2 total=6.3ms max=4.0ms',
  ]);
  lines = [];
  vi.advanceTimersByTime(60_000);
  expect(lines).toEqual([]);
});
