import { expect, test } from 'vitest';
import { buildShiftSearchQuery, getDefaultShiftHistoryFilters, withPeriod } from './shiftHistory';

const week = getDefaultShiftHistoryFilters('2026-03-10T23:30:00');

test('a search begins with the last week, and either end moves the other along', () => {
  expect([week.periodStart, week.periodEnd]).toEqual(['2026-03-03', '2026-03-10']);
  expect(withPeriod(week, 'periodStart', '2026-03-12')).toMatchObject({
    periodStart: '2026-03-12',
    periodEnd: '2026-03-12',
  });
  expect(withPeriod(week, 'periodEnd', '2026-03-01')).toMatchObject({
    periodStart: '2026-03-01',
    periodEnd: '2026-03-01',
  });
});

test.each([
  ['0', null, true, { shiftType: 'All' }],
  ['12', 7, true, { shiftNo: 12, userId: 7, shiftType: 'All' }],
  ['', 7, false, { userId: 3, shiftType: 'All' }],
])('shift %j of user %j, all users seen: %s', (shiftNo, userId, canSeeAllUsers, asked) => {
  const { periodStart, periodEnd } = week;
  const scope = { canSeeAllUsers, currentUserId: 3 };
  expect(buildShiftSearchQuery({ ...week, shiftNo, userId }, scope)).toEqual({ periodStart, periodEnd, ...asked });
});
