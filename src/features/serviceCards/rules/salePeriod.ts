import dayjs from 'dayjs';
import type { DatedServiceCard, Period } from '../types';

/** A service card that is sold by the day; 0 or missing: it isn't. */
interface CardProduct {
  productId: number;
  days?: number | null;
}

const getNotExpiredServiceCardsOfSameType = (
  cards: readonly DatedServiceCard[],
  productId: number,
): DatedServiceCard[] => cards.filter((card) => card.validity !== 'validInPast' && card.productId === productId);

/** A new card begins when the client's last one of its kind has ended; null when it has no days. */
export function getFirstAvailableStartDate(
  { productId, days }: CardProduct,
  cards: readonly DatedServiceCard[],
): Date | null {
  if (!days) return null;
  const held = getNotExpiredServiceCardsOfSameType(cards, productId);
  if (held.length === 0) return dayjs().startOf('day').toDate();
  const ends = held.map(({ timeCardEnd }) => dayjs(timeCardEnd ?? Number.NaN)).filter((end) => end.isValid());
  const latest = ends.reduce((a, b) => (b.isAfter(a) ? b : a), ends[0] ?? dayjs());
  return latest.add(1, 'day').startOf('day').toDate();
}

/** The first begins on the last day of the second, or before. A period that ends where the next one begins overlaps it. */
const periodsOverlap = (first: Period, second: Period): boolean =>
  !dayjs(first.start).isAfter(second.end, 'day') && !dayjs(first.end).isBefore(second.start);

const ALWAYS: Period = { start: new Date(0), end: new Date('9999-12-31') };

/** Nobody pays twice for the same days. A card without dates blocks none. */
export function serviceCardSaleDateValid(
  { productId, days }: CardProduct,
  cards: readonly DatedServiceCard[],
  period: Period,
): boolean {
  if (!days) return true;
  return getNotExpiredServiceCardsOfSameType(cards, productId).every(({ timeCardStart, timeCardEnd }) => {
    if (!timeCardStart && !timeCardEnd) return true;
    const start = timeCardStart ? new Date(timeCardStart) : ALWAYS.start;
    return !periodsOverlap(period, { start, end: timeCardEnd ? new Date(timeCardEnd) : ALWAYS.end });
  });
}

/** Calendar days: the clocks may change in between. */
export const daysLater = (day: Date, days: number): Date => dayjs(day).startOf('day').add(days, 'day').toDate();
