import type { WallClock } from '@/core/utils/wallClock';
import { dayOf, minuteOf, wallClock } from '@/core/utils/wallClock';
import type { PriceClass, PriceClasses, PriceClassValidity } from '@/features/discounts/types';

type ValidClass = PriceClass & { validSalePriceGroup: PriceClassValidity };

/**
 * The moment as the shop's business day sees it: with a day that starts at 06:00, Tuesday 03:00 is still Monday night.
 * Without a day start the calendar decides.
 */
export function getNowTimes(dayStart: string | null | undefined, now: Date): WallClock {
  const start = minuteOf(dayStart);
  const time = wallClock(now);
  if (start === null || time.minute > start) return time;
  const yesterday = new Date(now);
  yesterday.setDate(now.getDate() - 1);
  return { ...wallClock(yesterday), minute: time.minute };
}

/** The first and the last minute themselves are outside, and midnight at either end means "not set". */
function isTimeInside(from: number | null, to: number | null, minute: number): boolean {
  if (from === to) return true;
  if (from && to) return from < to ? from < minute && minute < to : minute > from || minute < to;
  return (!!from && from < minute) || (!!to && to > minute);
}

export function priceClassValid(priceClass: PriceClass | null | undefined, now: WallClock): priceClass is ValidClass {
  const validity = priceClass?.validSalePriceGroup;
  if (!validity?.validDays?.includes(now.weekday)) return false;
  if (now.day < (dayOf(validity.startDate) ?? 0)) return false;
  if (now.day > (dayOf(validity.endDate) ?? Number.POSITIVE_INFINITY)) return false;
  return isTimeInside(minuteOf(validity.startTime), minuteOf(validity.endTime), now.minute);
}

const isRestricted = ({ startTime, endTime, startDate, endDate }: PriceClassValidity): boolean =>
  !!(startTime || endTime || startDate || endDate);

/** A start time wins over none, and the later start over the earlier; then the class made later. */
function isPreferred(next: ValidClass, kept: ValidClass): boolean {
  const [a, b] = [next.validSalePriceGroup, kept.validSalePriceGroup];
  const rank = (validity: PriceClassValidity) => minuteOf(validity.startTime) ?? -1;
  if (rank(a) !== rank(b)) return rank(a) > rank(b);
  const [nextDate, keptDate] = [dayOf(a.startDate), dayOf(b.startDate)];
  if (rank(a) === -1 && nextDate && keptDate && nextDate !== keptDate) return nextDate > keptDate;
  return next.salePriceGid > kept.salePriceGid;
}

const preferred = (classes: ValidClass[]): ValidClass | null =>
  classes.reduce<ValidClass | null>((kept, next) => (!kept || isPreferred(next, kept) ? next : kept), null);

export interface PriceClassQuestion {
  now: Date;
  dayStart?: string | null;
  /** The shop's standard price list; 0 or missing: none. */
  defaultPriceList?: number | null;
  /** The class that the waiter, the client or the dine mode asks for. */
  wantedGid?: number | null;
}

/** The price class that holds at this moment. */
export function getValidPriceClass(
  classes: PriceClasses,
  { now, dayStart, defaultPriceList, wantedGid }: PriceClassQuestion,
): PriceClass | null {
  const time = getNowTimes(dayStart, now);
  const wanted = wantedGid ? classes[wantedGid] : null;
  if (priceClassValid(wanted, time)) return wanted;
  const valid = Object.values(classes)
    .filter((candidate): candidate is ValidClass => priceClassValid(candidate, time))
    .sort((a, b) => a.salePriceGid - b.salePriceGid);
  const restricted = preferred(valid.filter((candidate) => isRestricted(candidate.validSalePriceGroup)));
  if (restricted) return restricted;
  const standard = defaultPriceList ? classes[defaultPriceList] : null;
  if (standard?.validSalePriceGroup?.validDays?.includes(time.weekday)) return standard;
  return preferred(valid.filter((candidate) => !isRestricted(candidate.validSalePriceGroup)));
}
