import { expect, test } from 'vitest';
import { boundOf, periodOf } from './period';

test.each([
  ['2026-03-31T12:00:00', '2026-02-01T00:00:00.000', '2026-02-28T23:59:59.999'],
  ['2024-03-31T12:00:00', '2024-02-01T00:00:00.000', '2024-02-29T23:59:59.999'],
  ['2026-01-01T00:00:00', '2025-12-01T00:00:00.000', '2025-12-31T23:59:59.999'],
])('the month before %s is whole', (now, start, end) => {
  const { startDate, endDate } = periodOf('previousMonth', new Date(now));
  expect([startDate.slice(0, 23), endDate.slice(0, 23)]).toEqual([start, end]);
});

test('a day that is picked at noon is whole', () => {
  const bounds = (['startDate', 'endDate'] as const).map((bound) => boundOf(bound, '2026-02-10T12:30:00'));
  expect(bounds.map((time) => time.slice(0, 23))).toEqual(['2026-02-10T00:00:00.000', '2026-02-10T23:59:59.999']);
});
