import { sortBy, sortBySelectionOrder } from '@/core/utils/lists';
import { roundQuantity } from '@/core/utils/numbers';
import type { ModifierGroups } from '@/features/catalog/stateTypes';
import type { ChosenModifier, SelectedModifiers } from '@/features/catalog/types';
import { setHasTare, setNoPrint } from '@/features/invoice/rules/rowStatus';
import type { InvoiceRow, RowModifier } from '@/features/invoice/types';
import type { NewRow, NumberedRow, Units } from '../types';

/** A dish as it is ordered: what holds for it and its side dishes, and what only for the dish itself. */
export interface Dish {
  base: NewRow;
  /** Such as its weight, or that it is given back. */
  ownFields?: Partial<InvoiceRow>;
  selected: SelectedModifiers;
}

/** Gives the deposit that goes with a row, if its product has one. */
export type TareOf = (row: NumberedRow, units: Units) => NewRow | null;

/** The chosen items in the order in which their groups are offered. */
function inOrder(selected: SelectedModifiers, groups: ModifierGroups): ChosenModifier[] {
  const offered = Object.keys(selected).flatMap((id) => groups[Number(id)] ?? []);
  return sortBySelectionOrder(sortBy(offered, 'id')).flatMap(({ id }) => selected[id] ?? []);
}

function sideRow(item: ChosenModifier, base: NewRow, perUnit: number, groups: ModifierGroups): NewRow {
  const { price = 0, productId, salePriceGid, vat, mealCourse, modifierId } = item;
  const isHidden = !price && groups[modifierId]?.hideFreeItemsFromReceipt;
  const quantity = roundQuantity(perUnit * (base.quantity ?? 1));
  return {
    ...base,
    productId: productId as number,
    plannedPrice: price,
    discountPrice: price,
    priceClass: salePriceGid ?? base.priceClass,
    vat: vat ?? base.vat ?? 0,
    mealCourse: mealCourse ?? base.mealCourse,
    quantity,
    toLogicPrinter: quantity,
    rowStatus: isHidden ? setNoPrint(base.rowStatus ?? 0) : base.rowStatus,
    voucherNo: '',
    // Nobody wants the salad well done.
    specialWish: null,
    discounts: [],
    modifiers: [],
  };
}

/**
 * What was asked for before the dish was chosen, as for one more of a dish without nuts, holds beside what is chosen now.
 * Only another answer to the same question takes its place.
 */
function wishesFor({ specialWish }: NewRow, items: readonly ChosenModifier[], groups: ModifierGroups): string[] {
  const chosen = items.flatMap(({ noteText }) => noteText || []);
  const answered = items.flatMap(({ modifierId }) => {
    const group = groups[modifierId];
    return group && !group.multiSelect ? group.modifierRows.map(({ noteText }) => noteText) : [];
  });
  return [...(specialWish ?? []).filter((text) => ![...chosen, ...answered].includes(text)), ...chosen];
}

/** The dish, its deposit and its side dishes with theirs. They are numbered from 1 on, to be given their ids together. */
export function buildDishRows(
  { base, ownFields, selected }: Dish,
  groups: ModifierGroups,
  tareOf: TareOf,
): NumberedRow[] {
  const rows: NumberedRow[] = [];
  const put = (row: NewRow, units: Units): NumberedRow => {
    const numbered: NumberedRow = { ...row, rowId: rows.length + 1 };
    const tare = tareOf(numbered, units);
    rows.push(numbered);
    if (!tare) return numbered;
    numbered.rowStatus = setHasTare(numbered.rowStatus ?? 0);
    rows.push({ ...tare, rowId: rows.length + 1 });
    return numbered;
  };
  const main = put({ ...base, ...ownFields }, base);
  const items = inOrder(selected, groups);
  const modifiers = items.map((item): RowModifier => {
    const { id: rowId, modifierId: headerId, productId = null, noteText } = item;
    const quantity = item.quantity ?? base.quantity ?? 1;
    const link = { headerId, rowId, productId, noteText, quantity };
    if (!productId) return { ...link, invoiceRowId: null };
    const side = sideRow(item, base, quantity, groups);
    return { ...link, invoiceRowId: put({ ...side, masterRowId: main.rowId }, side).rowId };
  });
  main.modifiers = modifiers;
  main.hasSides = modifiers.some(({ invoiceRowId }) => invoiceRowId !== null);
  main.specialWish = wishesFor(base, items, groups);
  return rows;
}
