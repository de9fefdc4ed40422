/*
 * Checks the rules behind sheets: how snap points become detents, how long content inside a sheet
 * waits for it, how long the next sheet waits for a leaving one, and how presented sheets are
 * counted. Timers are fake, so seconds of waiting are stepped through by hand. `watch` turns a
 * promise into a question that can be asked again and again, before and after the step that should
 * settle it.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { getDetents } from './detents';
import { createParentSheetGate } from './parentSheetGate';
import { getPresentedSheetCount, registerPresentedSheet, subscribeToPresentedSheets } from './presentedSheets';

beforeEach(() => {
  vi.useFakeTimers();
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  // The next `import` in `load` then evaluates its module anew, so a dismissal left pending in one
  // test can't hold up another.
  vi.resetModules();
});

/** Tells later whether the promise has settled by then. */
function watch(promise: Promise<unknown>): () => Promise<boolean> {
  let isSettled = false;
  promise.then(() => {
    isSettled = true;
  });
  return async () => {
    // Moves the clock by nothing but lets waiting promise callbacks run, so a promise that has
    // already resolved sets the flag before it is read.
    await vi.advanceTimersByTimeAsync(0);
    return isSettled;
  };
}

// Spaces are ignored, '120%' is capped at 1, and 'half' and '-3%' are dropped. With no usable
// height the list is empty, unless dynamic sizing is off: then it is the full height, 1.
it.each([
  [{ snapPoints: [' 50 %', '120%', 'half', '-3%'] }, [0.5, 1]],
  [{ snapPoints: ['half'] }, []],
  [{ snapPoints: ['half'], enableDynamicSizing: false }, [1]],
  [{}, []],
])('reads the heights of a sheet from %j', (sizes, detents) => {
  expect(getDetents(sizes)).toEqual(detents);
});

describe('what opens inside a sheet', () => {
  it('waits until the sheet stands, and again after the sheet has gone', async () => {
    const gate = createParentSheetGate();
    const first = watch(gate.whenPresented());
    expect(await first()).toBe(false);
    gate.markPresented();
    expect(await first()).toBe(true);
    expect(await watch(gate.whenPresented())()).toBe(true);
    gate.markDismissed();
    expect(await watch(gate.whenPresented())()).toBe(false);
  });

  it('waits two seconds at most', async () => {
    const child = watch(createParentSheetGate().whenPresented());
    await vi.advanceTimersByTimeAsync(1999);
    expect(await child()).toBe(false);
    await vi.advanceTimersByTimeAsync(1);
    expect(await child()).toBe(true);
  });
});

describe('the next sheet', () => {
  const load = (platform?: string) => {
    // Set before the import, so the module finds the platform even if it reads it while loading.
    vi.stubGlobal('handheldPlatform', platform);
    return import('./sheetDismissals');
  };

  it('waits on iOS until the last one on its way out has gone', async () => {
    const { trackSheetDismissal, whenSheetsSettled } = await load('ios');
    const endFirst = trackSheetDismissal();
    // A dismissal whose promise fails counts as over, so only the first one still holds the next
    // sheet back.
    trackSheetDismissal(Promise.reject(new Error('already gone')));
    const next = watch(whenSheetsSettled());
    expect(await next()).toBe(false);
    endFirst();
    endFirst();
    expect(await next()).toBe(true);
  });

  it('waits a second at most for one that never tells', async () => {
    const { trackSheetDismissal, whenSheetsSettled } = await load('ios');
    trackSheetDismissal(new Promise(() => {}));
    const next = watch(whenSheetsSettled());
    await vi.advanceTimersByTimeAsync(999);
    expect(await next()).toBe(false);
    await vi.advanceTimersByTimeAsync(1);
    expect(await next()).toBe(true);
  });

  it('waits for nothing elsewhere', async () => {
    const { trackSheetDismissal, whenSheetsSettled } = await load();
    trackSheetDismissal();
    expect(await watch(whenSheetsSettled())()).toBe(true);
  });
});

it('counts each sheet once, however often it leaves', () => {
  const counts: number[] = [];
  const stop = subscribeToPresentedSheets(() => counts.push(getPresentedSheetCount()));
  const [first, second] = [registerPresentedSheet(), registerPresentedSheet()];
  first();
  first();
  second();
  stop();
  registerPresentedSheet()();
  // Two arrivals give 1 and 2, the first departure 1, its repeat nothing, the second departure 0.
  // The last sheet comes and goes after `stop`, so it leaves no trace.
  expect(counts).toEqual([1, 2, 1, 0]);
});
