/*
 * Checks how a card's loyalty discounts are ordered, moved, offered and added, with both tests
 * drawing on one small catalogue. The first test passes the sorted list on to the move, because an
 * index counts places in the shown order.
 */
import { expect, test } from 'vitest';
import type { Discount } from '@/features/discounts/types';
import { movedDiscount, offeredDiscounts, shownDiscounts, withDiscount } from './loyaltyDiscounts';

const manual = { discountType: 5, wholeInvoice: true, discountValue: 90 };
/**
 * For a card that holds id 1, this leaves only id 4 to offer: id 2 has a kind whose amount is
 * typed at use, and id 3 is not for a whole invoice.
 */
const catalogue = [
  { ...manual, discountId: 1, discountName: 'Regulars', discountKind: 1 },
  { ...manual, discountId: 2, discountName: 'Typed', discountKind: 7 },
  { ...manual, discountId: 3, discountName: 'For a row', discountKind: 1, wholeInvoice: false },
  { ...manual, discountId: 4, discountName: 'Birthday', discountKind: 1, isBirthdayDiscount: true },
] as Discount[];

const ids = (entries: readonly { discountId: number }[]) => entries.map(({ discountId }) => discountId);

test('discounts hold in the order of their places, and one can be moved', () => {
  const entries = [
    { discountId: 30, priority: 2 },
    { discountId: 40 },
    { discountId: 10, priority: 1 },
    { discountId: 20, priority: 1 },
  ];
  const shown = shownDiscounts(entries, catalogue, []);
  // Ids 10 and 20 tie on priority 1, so the higher id comes first; 40 has no priority and sorts
  // last.
  expect(ids(shown)).toEqual([20, 10, 30, 40]);
  const moved = movedDiscount(shown, 2, -1);
  expect(moved.map(({ discountId, priority }) => [discountId, priority])).toEqual([
    [20, 1],
    [30, 2],
    [10, 3],
    [40, 4],
  ]);
});

test('a card is offered what it lacks and nobody has to type', () => {
  expect(ids(offeredDiscounts([{ discountId: 1 }], catalogue))).toEqual([4]);
  const card = { clientCardId: 7, clientLoyaltyDiscounts: null };
  expect(withDiscount(card, catalogue[3] as Discount)).toEqual([
    { clientCardId: 7, discountId: 4, discountUseType: 1, isBirthdayDiscount: true, priority: 1 },
  ]);
});
