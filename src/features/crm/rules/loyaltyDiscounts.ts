import { DiscountKind, DiscountType, DiscountUseType } from '@/core/constants/enums';
import type { ClientCard, ClientLoyaltyDiscount, DefaultDiscount } from '@/features/clients/types';
import type { Discount } from '@/features/discounts/types';

type Entry = ClientLoyaltyDiscount;
type Entries = readonly Entry[];

const place = ({ priority }: Entry): number => priority ?? Number.POSITIVE_INFINITY;

const inOrder = (a: Entry, b: Entry): number =>
  place(a) === place(b) ? b.discountId - a.discountId : place(a) - place(b);

/** A card's discounts in the order in which they hold, with what the catalogue or the usual discounts say of them now. */
export function shownDiscounts(
  entries: Entries | null | undefined,
  catalogue: readonly Discount[],
  usual: readonly DefaultDiscount[],
): Entry[] {
  return (entries ?? []).toSorted(inOrder).map((entry) => {
    const isSame = ({ discountId }: { discountId: number }) => discountId === entry.discountId;
    const known = catalogue.find(isSame) ?? usual.find(isSame);
    if (!known) return entry;
    const { discountUseType = DiscountUseType.DISCOUNT, isBirthdayDiscount = false } = known;
    return { ...entry, discountUseType, isBirthdayDiscount };
  });
}

const TYPED_KINDS: readonly number[] = [DiscountKind.PERCENT_UP_TO, DiscountKind.AMOUNT_UP_TO];

/** What a card can still get: nobody is there to type how much when it is used. */
export const offeredDiscounts = (entries: Entries | null | undefined, catalogue: readonly Discount[]): Discount[] =>
  catalogue.filter(
    ({ discountId, discountType, discountKind, wholeInvoice }) =>
      discountType === DiscountType.MANUAL &&
      !TYPED_KINDS.includes(discountKind) &&
      !!wholeInvoice &&
      !entries?.some((entry) => entry.discountId === discountId),
  );

export const withDiscount = (
  { clientCardId, clientLoyaltyDiscounts }: Pick<ClientCard, 'clientCardId' | 'clientLoyaltyDiscounts'>,
  { discountId, discountUseType = DiscountUseType.DISCOUNT, isBirthdayDiscount = false }: Discount,
): Entry[] => {
  const held = clientLoyaltyDiscounts ?? [];
  // Counts those before it, so it shares the last one's place until somebody moves it.
  const priority = Math.max(1, held.length);
  return [...held, { clientCardId, discountId, discountUseType, isBirthdayDiscount, priority }];
};

/** One place up (-1) or down (1); from then on the places are counted anew. */
export function movedDiscount(shown: Entries, index: number, by: -1 | 1): Entry[] {
  const moved = [...shown];
  const [entry] = moved.splice(index, 1);
  if (entry) moved.splice(index + by, 0, entry);
  return moved.map((each, at) => ({ ...each, priority: at + 1 }));
}
