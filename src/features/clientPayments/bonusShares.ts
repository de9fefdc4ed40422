import { sortBy } from '@/core/utils/lists';
import { precisionRound } from '@/core/utils/numbers';
import type { RowDiscount } from '@/features/discounts/types';
import type { InvoiceRow } from '@/features/invoice/types';

const DECIMALS = 4;
/** Smaller than any money. */
const LEFT_BY_ROUNDING = 0.001;
const round = (value: number): number => precisionRound(value, DECIMALS);

const priceOf = ({ discountPrice, plannedPrice }: InvoiceRow): number => discountPrice ?? plannedPrice;

/** What was taken off one piece so far; older entries name only the sum of the row. */
const perPiece = ({ discountWinPerUnit, discountWin }: RowDiscount, quantity: number): number =>
  discountWinPerUnit || discountWin / quantity;

const bonusEntry = (discountId: number, bonusPerPiece: number, quantity: number): RowDiscount => ({
  discountId,
  discountWin: round(bonusPerPiece * quantity),
  discountWinPerUnit: round(bonusPerPiece),
  discountCard: '',
  cardType: 0,
});

export type RowPrice = Pick<InvoiceRow, 'rowId' | 'discountPrice' | 'bonusDiscount' | 'discounts'>;

/** What the guest pays for each unit of a row's price, tax included. */
type CostOf = (row: InvoiceRow) => number;

/** A bonus payment lowers the prices of the rows, one after the other, until all of it is spent. */
export function spendBonus(
  rows: readonly InvoiceRow[],
  sum: number,
  discountId: number,
  costOf: CostOf = () => 1,
): RowPrice[] {
  let left = sum;
  return sortBy(rows, 'rowId').flatMap((row) => {
    const { rowId, quantity, discounts = [] } = row;
    const price = priceOf(row);
    if (left <= 0 || price <= 0 || quantity <= 0) return [];
    const cost = costOf(row);
    const total = price * quantity * cost;
    const newPrice = left <= total ? (total - left) / cost / quantity : 0;
    left = newPrice > 0 ? 0 : round(left - total);
    const held = discounts.find((entry) => entry.discountId === discountId);
    const entry = bonusEntry(discountId, (held ? perPiece(held, quantity) : 0) + price - newPrice, quantity);
    return {
      rowId,
      discountPrice: round(newPrice),
      bonusDiscount: discountId,
      discounts: held ? discounts.map((each) => (each === held ? entry : each)) : [...discounts, entry],
    };
  });
}

/** The payment was taken back: the rows get their prices back, the last one first. */
export function returnBonus(rows: readonly InvoiceRow[], sum: number, costOf: CostOf = () => 1): RowPrice[] {
  let left = sum;
  return sortBy(rows, 'rowId')
    .reverse()
    .flatMap((row) => {
      const { rowId, quantity, bonusDiscount, discounts = [], paidWithBonusPoints } = row;
      // What was paid with points stays so, and rows that only collect bonus name its discount without an entry.
      const held = bonusDiscount ? discounts.find((entry) => entry.discountId === bonusDiscount) : undefined;
      if (left <= 0 || !held || paidWithBonusPoints) return [];
      const cost = costOf(row);
      const rest = round(held.discountWin - left / cost);
      const stays = rest > LEFT_BY_ROUNDING ? rest : 0;
      const returned = (held.discountWin - stays) / quantity;
      left = stays > 0 ? 0 : round(left - held.discountWin * cost);
      const others = discounts.filter((each) => each !== held);
      return {
        rowId,
        discountPrice: round(priceOf(row) + returned),
        bonusDiscount: stays > 0 ? bonusDiscount : 0,
        discounts: stays > 0 ? [...others, bonusEntry(bonusDiscount, stays / quantity, quantity)] : others,
      };
    });
}
