/*
 * Turns the cards of the back office into cards with a validity, those that can be used first.
 * Each card has its dates normalised, is judged against the products, the clock and its limits,
 * and is then sorted; the cards passed in are not changed. The result holds for the moment of the
 * call, since days and times are compared with the current clock.
 */
import dayjs from 'dayjs';
import { testBit } from '@/features/invoice/rules/rowStatus';
import type { DatedServiceCard, LimitGroup, ServiceCard, Validity } from '../types';

const TEXT = 'YYYY-MM-DDTHH:mm:ssZ';

type DayText = string | null | undefined;

/** Texts that aren't dates stay as they are. */
const moved = (text: DayText, move: (day: dayjs.Dayjs) => dayjs.Dayjs): DayText => {
  const day = text ? dayjs(text) : null;
  return day?.isValid() ? move(day).format(TEXT) : text;
};

/**
 * An end of 2026-03-20T00:00 becomes 23:59:59 on 19 March. A second pass would take off one more
 * day, so a card must go through here just once.
 */
const normalised = (card: ServiceCard): ServiceCard => ({
  ...card,
  timeCardStart: moved(card.timeCardStart, (day) => day.startOf('day')),
  timeCardEnd: moved(card.timeCardEnd, (day) => day.subtract(1, 'day').endOf('day')),
});

/** Minutes since midnight. */
export const getMinutes = (time: dayjs.ConfigType): number => dayjs(time).hour() * 60 + dayjs(time).minute();

/** Weekdays run from 1, Monday, to 7. */
const isValidDayBinary = (mask = 0, weekday = dayjs().day() || 7): boolean => testBit(mask, weekday - 1);

/**
 * Both ends count, in whole minutes: until 16:00 still holds at 16:00:59, but not at 16:01.
 */
export function limitGroupValid({ validDay, startTime, endTime }: LimitGroup): boolean {
  if (validDay && !isValidDayBinary(validDay)) return false;
  const now = getMinutes(dayjs());
  const start = startTime ? getMinutes(startTime) : 0;
  const end = endTime ? getMinutes(endTime) : 0;
  // Over midnight.
  if (start && end && start > end) return now <= end || now >= start;
  return (!start || now >= start) && (!end || now <= end);
}

/**
 * Compares whole days, so a card is not over on its last day. A missing date is neither before nor
 * after today.
 */
const isBeforeToday = (day: DayText): boolean => !!day && dayjs(day).isBefore(dayjs(), 'day');
const isAfterToday = (day: DayText): boolean => !!day && dayjs(day).isAfter(dayjs(), 'day');

/** The shop's products say what can be used here. `isAnywhere`: only the card itself counts. */
function getCardValidity(
  { targetProductId, timeCardStart, timeCardEnd, repeats, resourceLimits }: ServiceCard,
  products: object,
  isAnywhere = false,
): Validity {
  // The order decides when several reasons apply: a used-up card that begins next month is
  // `validInPast`, not `validInFuture`.
  if (!isAnywhere && !Object.hasOwn(products, targetProductId)) return 'spNotApplicable';
  if (isBeforeToday(timeCardEnd) || (repeats != null && repeats <= 0)) return 'validInPast';
  // One fitting group is enough, and an empty list limits nothing.
  if (!isAnywhere && resourceLimits?.length && !resourceLimits.some(limitGroupValid)) return 'limitGroupNotValid';
  return isAfterToday(timeCardStart) ? 'validInFuture' : 'validNow';
}

const RANKS: Partial<Record<Validity, number>> = { validNow: 0, validInFuture: 1 };
/**
 * The validities without a rank share 2, so among them the product name decides.
 */
const rankOf = ({ validity }: DatedServiceCard): number => RANKS[validity] ?? 2;

/** Those that can be used come first. */
const extendedServiceCardComparator = (a: DatedServiceCard, b: DatedServiceCard): number =>
  rankOf(a) - rankOf(b) || a.productName.localeCompare(b.productName);

/** Takes cards as the back office keeps them, not those that it gave before. */
export const getServiceCardsWithValidity = (
  cards: readonly ServiceCard[],
  products: object,
  isAnywhere = false,
): DatedServiceCard[] =>
  cards
    .map(normalised)
    .map((card) => ({ ...card, validity: getCardValidity(card, products, isAnywhere) }))
    .sort(extendedServiceCardComparator);
