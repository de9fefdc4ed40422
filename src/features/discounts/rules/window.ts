import { DISCOUNT_DATE_NULL_VALUE } from '@/core/constants/codes';
import type { WallClock } from '@/core/utils/wallClock';
import { dayOf, minuteOf } from '@/core/utils/wallClock';
import type { Discount, ProductDiscount, ProductDiscounts } from '../types';

const NO_DAY = dayOf(DISCOUNT_DATE_NULL_VALUE);

/** Two texts that bound both the days and the time of day; no bound where a part isn't set. */
export interface DiscountWindow {
  firstDay: number;
  lastDay: number;
  from: number;
  to: number;
}

function readWindow(start: string | null | undefined, end: string | null | undefined): DiscountWindow {
  const day = (text: string | null | undefined) => {
    const found = dayOf(text);
    return found === NO_DAY ? null : found;
  };
  return {
    firstDay: day(start) ?? 0,
    lastDay: day(end) ?? Number.POSITIVE_INFINITY,
    from: minuteOf(start) ?? 0,
    to: minuteOf(end) ?? 0,
  };
}

function isWithinDiscountWindow({ firstDay, lastDay, from, to }: DiscountWindow, time: WallClock): boolean {
  if (time.day < firstDay || time.day > lastDay) return false;
  // Midnight means "not set", at either end.
  if (from && to && from > to) return time.minute >= from || time.minute <= to;
  return (!from || time.minute >= from) && (!to || time.minute <= to);
}

// A relation or a discount is a stored record that never changes, so what was read from it stays right.
const windows = new WeakMap<object, DiscountWindow>();

function windowOf(record: object, start: string | null | undefined, end: string | null | undefined): DiscountWindow {
  let window = windows.get(record);
  if (!window) {
    window = readWindow(start, end);
    windows.set(record, window);
  }
  return window;
}

export const relationKey = (productId: number, discountId: number): string => `${productId}_${discountId}`;

/** What ties a product to a discount; nothing where the discount isn't about it. */
export function findProductRelation(
  discount: Discount,
  productId: number,
  relations: ProductDiscounts,
): ProductDiscount | null {
  const key = relationKey(productId, discount.discountId);
  const relation = Object.hasOwn(relations, key) ? relations[key] : undefined;
  return relation && Object.keys(relation).length > 0 ? relation : null;
}

export const isRelationValid = (relation: ProductDiscount, time: WallClock): boolean =>
  isWithinDiscountWindow(windowOf(relation, relation.relationStart, relation.relationEnd), time);

export const checkDiscountValidityTime = (discount: Discount, time: WallClock): boolean =>
  (discount.validDays?.includes(time.weekday) ?? false) &&
  isWithinDiscountWindow(windowOf(discount, discount.startTime, discount.endTime), time);
