import { envConfig } from '@/core/constants/environment';
import type { Entries } from '@/core/platform/indexedEntries';
import type { AnyAction } from './actions';
import { store } from './holder';
import type { Middleware } from './middleware';
import type { RootState } from './state';

/** Set for a build that is to say where its time goes. */
export const PERF_INSTRUMENTATION_ENABLED = envConfig.PERF_INSTRUMENTATION === 'true';

const SAMPLES_KEPT = 1000;
const REPORT_EVERY = 10_000;

type Samples = Map<string, number[]>;

const dispatches: Samples = new Map();
const reductions: Samples = new Map();
const writes = new Map<string, { calls: number; bytes: number }>();
const renders = new Map<string, { commits: number; total: number; max: number }>();
let isChanged = false;

function record(samples: Samples, type: string, duration: number): void {
  const taken = samples.get(type) ?? [];
  taken.push(duration);
  if (taken.length > SAMPLES_KEPT) taken.shift();
  samples.set(type, taken);
  isChanged = true;
}

export const perfMiddleware: Middleware = ({ getState, dispatch }) => {
  setInterval(() => isChanged && reportPerf(), REPORT_EVERY);
  Object.assign(globalThis, { __perf: { report: reportPerf, reset: resetPerf, getState, dispatch } });
  return (next) => (action) => {
    if (typeof action === 'function') return next(action);
    const start = performance.now();
    try {
      return next(action);
    } finally {
      record(dispatches, action.type, performance.now() - start);
    }
  };
};

type RootReducer = (state: RootState | undefined, action: AnyAction) => RootState;

export const withPerfReducer =
  (reduce: RootReducer): RootReducer =>
  (state, action) => {
    const start = performance.now();
    const after = reduce(state, action);
    record(reductions, action.type, performance.now() - start);
    return after;
  };

export const withPerfStorage = (entries: Entries): Entries => ({
  ...entries,
  write(changes) {
    for (const [name, text] of changes.put) {
      const { calls, bytes } = writes.get(name) ?? { calls: 0, bytes: 0 };
      writes.set(name, { calls: calls + 1, bytes: bytes + text.length });
      isChanged = true;
    }
    return entries.write(changes);
  },
});

/** One drawing of a measured screen. */
export function recordRender(id: string, _phase: string, duration: number): void {
  const { commits, total, max } = renders.get(id) ?? { commits: 0, total: 0, max: 0 };
  renders.set(id, { commits: commits + 1, total: total + duration, max: Math.max(max, duration) });
  isChanged = true;
}

const sum = (values: readonly number[]): number => values.reduce((total, value) => total + value, 0);

function stats(samples: readonly number[]): string {
  const sorted = [...samples].sort((a, b) => a - b);
  const at = (share: number) => sorted[Math.min(sorted.length - 1, Math.floor(sorted.length * share))] ?? 0;
  const [med, p95, max] = [at(0.5), at(0.95), at(1)].map((value) => value.toFixed(2));
  return `n=${sorted.length} med=${med} p95=${p95} max=${max} total=${sum(sorted).toFixed(1)}ms`;
}

function size(): string {
  try {
    const { invoices, invoiceRows } = store.getState() as unknown as {
      invoices: { headers: ReadonlyMap<number, unknown> };
      invoiceRows: { list: ReadonlyMap<number, unknown[]> };
    };
    const rows = sum([...invoiceRows.list.values()].map((list) => list.length));
    return `invoices=${invoices.headers.size} rows=${rows}`;
  } catch {
    return 'n/a';
  }
}

const say = (text: string): void => console.warn(`[PERF] ${text}`);

function sayTimes(name: string, samples: Samples): void {
  const slowestFirst = [...samples].sort(([, a], [, b]) => sum(b) - sum(a));
  for (const [type, taken] of slowestFirst) say(`${name} ${type} ${stats(taken)}`);
}

function reportPerf(): void {
  isChanged = false;
  say(`---- report (${size()}) ----`);
  sayTimes('reducer', reductions);
  sayTimes('dispatch', dispatches);
  for (const [name, { calls, bytes }] of writes) say(`persist ${name} calls=${calls} bytes=${bytes}`);
  for (const [id, { commits, total, max }] of renders) {
    say(`render ${id} commits=${commits} total=${total.toFixed(1)}ms max=${max.toFixed(1)}ms`);
  }
}

function resetPerf(): void {
  for (const table of [dispatches, reductions, writes, renders]) table.clear();
  isChanged = false;
  say('reset');
}
