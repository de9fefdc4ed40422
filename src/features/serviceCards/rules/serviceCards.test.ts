/*
 * Pins the clock to one Wednesday and checks what follows from it: the validity of a card, the
 * daily time windows and the dates for a new sale. Cards go through `getServiceCardsWithValidity`
 * before they reach the sale rules, because those count on an end that was already moved to the
 * last day.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { LimitGroup, ServiceCard } from '../types';
import { daysLater, getFirstAvailableStartDate, serviceCardSaleDateValid } from './salePeriod';
import { getServiceCardsWithValidity, limitGroupValid } from './validity';

const SAUNA = 5;
const MONTH = { productId: 1, days: 30 };

const card = (fields: Partial<ServiceCard> = {}): ServiceCard => ({
  cardId: 1,
  productId: MONTH.productId,
  productName: 'Month',
  targetProductId: SAUNA,
  ...fields,
});
const day = (text: string) => new Date(`${text}T00:00:00`);
/**
 * Skips the checks for products and limits, so the empty product list doesn't matter and the dates
 * alone decide.
 */
const held = (fields: Partial<ServiceCard>) => getServiceCardsWithValidity([card(fields)], {}, true);

/** A Wednesday. */
const now = (time: string) => vi.setSystemTime(new Date(`2026-03-11T${time}`));

// Every test starts at noon again, whatever time the one before it had set.
beforeEach(() => {
  vi.useFakeTimers();
  now('12:00');
});
afterEach(() => void vi.useRealTimers());

// The mask 96 is 32 + 64, bits 5 and 6: Saturday and Sunday, so a Wednesday fails. In the last row
// the second group still lets the card through at 12:00, as the end minute counts.
test.each<[what: string, fields: Partial<ServiceCard>, validity: string]>([
  ['ends tomorrow, so today is its last day', { timeCardEnd: '2026-03-12T00:00:00' }, 'validNow'],
  ['ended yesterday', { timeCardEnd: '2026-03-11T00:00:00' }, 'validInPast'],
  ['used up before it began', { repeats: 0, timeCardStart: '2026-04-01T00:00:00' }, 'validInPast'],
  ['without an end and as often as one likes', { repeats: null }, 'validNow'],
  ['for something that is not sold here, and over', { targetProductId: 9, repeats: 0 }, 'spNotApplicable'],
  ['begins tomorrow', { timeCardStart: '2026-03-12T00:00:00' }, 'validInFuture'],
  ['for weekends', { resourceLimits: [{ validDay: 96 }] }, 'limitGroupNotValid'],
  [
    'for weekends or mornings until noon',
    { resourceLimits: [{ validDay: 96 }, { endTime: '2000-01-01T12:00' }] },
    'validNow',
  ],
])('a service card that is %s', (_, fields, validity) => {
  expect(getServiceCardsWithValidity([card(fields)], { [SAUNA]: {} })[0]?.validity).toBe(validity);
});

const window = (start: string, end: string): LimitGroup => ({
  startTime: `2000-01-01T${start}`,
  endTime: `2000-01-01T${end}`,
});

// From 22:00 to 06:00 is 1320 to 360 minutes: 05:00 is 300 and fits, 12:00 is 720 and lies between
// the two. An end at 00:00 gives 0, which sets no limit.
test.each([
  ['23:30', window('22:00', '06:00'), true],
  ['05:00', window('22:00', '06:00'), true],
  ['12:00', window('22:00', '06:00'), false],
  ['16:00', window('08:00', '16:00'), true],
  ['16:01', window('08:00', '16:00'), false],
  ['23:59', window('08:00', '00:00'), true],
])('at %s within %o: %s', (time, group, isValid) => {
  now(time);
  expect(limitGroupValid(group)).toBe(isValid);
});

test('a new card begins when the last one of its kind has ended, and never overlaps it', () => {
  const cards = held({ timeCardStart: '2026-03-01T00:00:00', timeCardEnd: '2026-03-20T00:00:00' });
  const start = getFirstAvailableStartDate(MONTH, cards);
  expect(start).toEqual(day('2026-03-20'));
  const sale = (from: Date) =>
    serviceCardSaleDateValid(MONTH, cards, { start: from, end: daysLater(from, MONTH.days) });
  // The card's last day is 19 March, so a start on the 20th is free and one on the 19th collides.
  // Thirty days from 15 January end on 14 February, before the card begins.
  expect([sale(day('2026-03-20')), sale(day('2026-03-19')), sale(day('2026-01-15'))]).toEqual([true, false, true]);
  expect(getFirstAvailableStartDate(MONTH, [])).toEqual(day('2026-03-11'));
  // A held card without an end counts as ending today, so the next one is proposed for tomorrow;
  // yet it blocks no sale for today.
  expect(getFirstAvailableStartDate(MONTH, held({}))).toEqual(day('2026-03-12'));
  expect(serviceCardSaleDateValid(MONTH, held({}), { start: day('2026-03-11'), end: day('2026-04-10') })).toBe(true);
});

test('thirty days stay thirty days when the clocks change', () => {
  expect(daysLater(day('2026-03-11'), 30)).toEqual(day('2026-04-10'));
});
