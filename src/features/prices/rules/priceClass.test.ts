/*
 * Checks which price class getValidPriceClass picks for a given moment. Most cases share one table
 * on a fixed Tuesday and vary the held classes, the time and the rest of the question. Class 1 is
 * usually the unrestricted fallback, and class 2 the one whose limits are tested.
 */
import { expect, test } from 'vitest';
import type { PriceClass, PriceClasses, PriceClassValidity } from '@/features/discounts/types';
import { getValidPriceClass } from './priceClass';

/**
 * Monday is 1 and Sunday 7.
 */
const EVERY_DAY = [1, 2, 3, 4, 5, 6, 7];

/**
 * The given validity is spread last, so it can replace the default days, even with null.
 */
const classes = (...valid: [number, Partial<PriceClassValidity>][]): PriceClasses =>
  Object.fromEntries(
    valid.map(([salePriceGid, validity]): [number, PriceClass] => [
      salePriceGid,
      { salePriceGid, prices: {}, validSalePriceGroup: { validDays: EVERY_DAY, ...validity } },
    ]),
  );

// 2026-12-29 is a Tuesday.
const lunch = classes([1, {}], [2, { startTime: '2026-01-01T11:00', endTime: '2026-01-01T14:00' }]);
/**
 * The start lies after the end, so the span wraps around midnight.
 */
const night = classes([1, {}], [2, { startTime: '2026-01-01T22:00', endTime: '2026-01-01T02:00' }]);
/**
 * The start date makes class 2 a restricted one, and those are considered before class 1.
 */
const monday = classes([1, {}], [2, { validDays: [1], startDate: '2026-01-01' }]);
const dayless = classes([1, {}], [2, { validDays: null }]);
/**
 * At 17:00 all three hold and the 16:00 start beats 10:00. At 12:00 only 1 and 3 hold, and having
 * a start time beats having a date.
 */
const two = classes([1, { startTime: 'T10:00' }], [2, { startTime: 'T16:00' }], [3, { startDate: '2026-12-01' }]);

// Each row gives the name, the classes, the time, the extra question fields and the expected
// salePriceGid.
test.each([
  ['the first minute of lunch is outside', lunch, '11:00', {}, 1],
  ['lunch', lunch, '13:59', {}, 2],
  ['the last minute of lunch is outside', lunch, '14:00', {}, 1],
  ['before midnight', night, '23:00', {}, 2],
  ['after midnight', night, '01:00', {}, 2],
  ['not at noon', night, '12:00', {}, 1],
  ['Tuesday at three is Monday night while the day starts at six', monday, '03:00', { dayStart: '06:00' }, 2],
  ['from then on it is Tuesday', monday, '06:01', { dayStart: '06:00' }, 1],
  ['the later start wins', two, '17:00', {}, 2],
  ['a start time wins over a date', two, '12:00', {}, 1],
  ['the standard list holds outside its hours when no other does', lunch, '15:00', { defaultPriceList: 2 }, 2],
  ['a list that came without its days holds on none, and the others go on', dayless, '12:00', {}, 1],
  ['nor does it as the standard list', dayless, '12:00', { defaultPriceList: 2 }, 1],
  ['a class that the waiter asks for', two, '17:00', { wantedGid: 1 }, 1],
  ['unless it does not hold now', two, '12:00', { wantedGid: 2 }, 1],
])('%s', (_, held, time, question, expected) => {
  // A date and time without an offset is read as local time, so the cases don't depend on the
  // machine's time zone.
  const now = new Date(`2026-12-29T${time}`);
  expect(getValidPriceClass(held, { now, ...question })?.salePriceGid).toBe(expected);
});

// Neither asking for the class nor making it the standard helps, so the real clock can be used
// here.
test('a class without validity never holds by itself', () => {
  const held: PriceClasses = { 5: { salePriceGid: 5, prices: {} } };
  expect(getValidPriceClass(held, { now: new Date(), wantedGid: 5, defaultPriceList: 5 })).toBeNull();
});
