import type { RowPricing } from '@/features/discounts/types';
import type { UserRights } from '@/features/users/types';
import type { InvoiceRow } from '../types';
import { isAlike } from './keptAs';
import { isPrinted } from './rowStatus';
import { touchedRow } from './touched';

const NO_RIGHTS: UserRights = {};
const NO_DISCOUNTS: never[] = [];

const priced = (
  row: InvoiceRow,
  { discounts, rowDiscountPrice }: Pick<RowPricing, 'discounts' | 'rowDiscountPrice'>,
): InvoiceRow =>
  rowDiscountPrice === row.discountPrice && isAlike(discounts, row.discounts ?? NO_DISCOUNTS)
    ? row
    : touchedRow(row, { discounts, discountPrice: rowDiscountPrice });

/** Puts what the engine found onto the rows; the same list comes back when no price changes. */
export function applyDiscounts(
  rows: InvoiceRow[],
  results: readonly RowPricing[],
  userRights: UserRights = NO_RIGHTS,
): InvoiceRow[] {
  const byRow = new Map(results.map((result) => [result.rowId, result]));
  const after = rows.map((row) => {
    const isFixed = row.discountEnabled === false || (isPrinted(row.rowStatus) && !userRights.DiscountsAfterTempBill);
    if (isFixed) return row;
    const result = byRow.get(row.rowId);
    if (result) return priced(row, result);
    return row.discounts?.length ? priced(row, { discounts: [], rowDiscountPrice: row.plannedPrice }) : row;
  });
  return after.every((row, at) => row === rows[at]) ? rows : after;
}
