import { expect, test } from 'vitest';
import { periodOf } from './period';

test.each([
  ['2026-03-31T12:00:00', '2026-02-01T00:00:00.000', '2026-02-28T23:59:59.999'],
  ['2024-03-31T12:00:00', '2024-02-01T00:00:00.000', '2024-02-29T23:59:59.999'],
  ['2026-01-01T00:00:00', '2025-12-01T00:00:00.000', '2025-12-31T23:59:59.999'],
])('the month before %s is whole', (now, start, end) => {
  const { startDate, endDate } = periodOf('previousMonth', new Date(now));
  expect([startDate.slice(0, 23), endDate.slice(0, 23)]).toEqual([start, end]);
});
