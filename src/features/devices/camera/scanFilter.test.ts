/*
 * Checks the scan filter without a camera: its timing on a fake clock, and the leading zero for
 * UPC-A codes.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { createScanFilter } from './scanFilter';

afterEach(() => vi.useRealTimers());

test('a code that stays in sight is read once, and the next one when the camera has moved on', () => {
  vi.useFakeTimers();
  const accept = createScanFilter();
  // The times are steps, not totals. B is refused at 800 ms, too soon after A, and read at 1100;
  // at 4000 it is 2900 old and refused, at 4200 it is 3100 old and read again.
  const seen: [milliseconds: number, data: string, read: string | null][] = [
    [0, 'A', 'A'],
    [400, 'A', null],
    [400, 'B', null],
    [300, 'B', 'B'],
    [2900, 'B', null],
    [200, 'B', 'B'],
  ];
  for (const [later, data, read] of seen) {
    vi.advanceTimersByTime(later);
    expect(accept({ data, type: 'code_128' }, true)).toBe(read);
  }
});

test('an American barcode gets the zero that the rest of the world gives it', () => {
  const upc = { data: '036000291452', type: 'upc_a' };
  expect([true, false].map((isUpcAsEan) => createScanFilter()(upc, isUpcAsEan))).toEqual([
    '0036000291452',
    '036000291452',
  ]);
});
