import { sortBy, sortBySelectionOrder } from '@/core/utils/lists';
import { TYPED_NOTE } from '@/features/catalog/rules/modifierItems';
import type { ModifierGroup, SelectedModifiers } from '@/features/catalog/types';
import { isSideDish } from '@/features/invoice/rules/rows';
import type { InvoiceRow, RowModifier } from '@/features/invoice/types';

/** The group under which a wish is typed for any product. */
export const OWN_WISH = -1;

export interface Wish extends RowModifier {
  noteText: string;
}

type Wishing = Pick<InvoiceRow, 'modifiers' | 'specialWish'>;

const wish = (headerId: number, rowId: number, noteText: string): Wish => ({
  headerId,
  rowId,
  noteText,
  productId: null,
  invoiceRowId: null,
  quantity: null,
});

/**
 * What the guest wants of a row. Orders from the web have only the texts, by which the kitchen goes: these count as typed.
 */
export function wishesOf({ modifiers, specialWish }: Wishing): Wish[] {
  const linked = (modifiers ?? []).filter((link): link is Wish => !isSideDish(link) && !!link.noteText?.trim());
  const left = linked.map(({ noteText }) => noteText);
  const texts = (specialWish ?? []).filter((text) => {
    const at = left.indexOf(text);
    if (at >= 0) left.splice(at, 1);
    return at < 0 && !!text?.trim();
  });
  return [...linked, ...texts.map((text) => wish(OWN_WISH, TYPED_NOTE, text))];
}

/** The fields of a row with these wishes; its side dishes stay. */
export const withWishes = ({ modifiers }: Wishing, wishes: readonly Wish[]): Wishing => ({
  modifiers: [...(modifiers ?? []).filter(isSideDish), ...wishes],
  specialWish: wishes.map(({ noteText }) => noteText),
});

/** One field takes all that was typed, and what is no longer offered. */
const SEPARATOR = ', ';

export const wishText = (wishes: readonly Wish[]): string => wishes.map(({ noteText }) => noteText).join(SEPARATOR);

/** The wishes as the groups can show them: nothing is lost when the choice is confirmed. */
export function asOffered(wishes: readonly Wish[], groups: readonly ModifierGroup[]): Wish[] {
  const isOffered = ({ headerId, rowId }: Wish) =>
    headerId !== OWN_WISH && !!groups.find(({ id }) => id === headerId)?.data?.some(({ id }) => id === rowId);
  const others = wishes.filter((each) => !isOffered(each));
  const typed = others.length > 0 ? [wish(OWN_WISH, TYPED_NOTE, wishText(others))] : [];
  return [...typed, ...wishes.filter(isOffered)];
}

/** What was chosen, in the order in which it was offered. */
export const chosenWishes = (groups: readonly ModifierGroup[], selected: SelectedModifiers): Wish[] =>
  sortBySelectionOrder(sortBy(groups, 'id')).flatMap(({ id: headerId }) =>
    (selected[headerId] ?? []).flatMap(({ id, noteText }) => {
      const text = noteText?.trim();
      return text ? wish(headerId, id, text) : [];
    }),
  );
