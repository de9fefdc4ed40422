import { roundQuantity } from '@/core/utils/numbers';
import type { InvoiceRow } from '@/features/invoice/types';

type Counted = Pick<InvoiceRow, 'quantity' | 'toLogicPrinter'>;

/** What the kitchen hasn't heard of once the row has that quantity; below 0 the next ticket takes something back. */
export const getToLogicPrinterForQuantity = ({ quantity, toLogicPrinter }: Counted, newQuantity: number): number =>
  roundQuantity(newQuantity - quantity + (toLogicPrinter ?? 0));

/** Of what was sold the guest can give back no more, and no less than nothing. */
export function withinReturn(
  { originalDocRowId, minQuantity }: Pick<InvoiceRow, 'originalDocRowId' | 'minQuantity'>,
  quantity: number,
): number {
  if (!originalDocRowId) return quantity;
  return Math.min(0, Math.max(quantity, minQuantity ?? Number.NEGATIVE_INFINITY));
}

export interface QuantityRules {
  canIncrease: boolean;
  canDecrease: boolean;
  productHasKitchenPrinter: boolean;
  askKitchenRowDeleteReason: boolean;
  areDiscountsValidForIncrease(): boolean;
}

export type QuantityOutcome =
  | { type: 'none' | 'notAllowed' }
  /** What is added costs what holds now: it gets a row of its own. */
  | { type: 'addRow'; quantity: number }
  | { type: 'askDeleteReason'; quantity: number }
  | { type: 'update'; quantity: number; toLogicPrinter: number };

/** What comes of a quantity that was typed or weighed for a row. */
export function resolveRowQuantityChange(row: InvoiceRow, wanted: number, rules: QuantityRules): QuantityOutcome {
  const quantity = roundQuantity(wanted);
  const isIncrease = quantity > row.quantity;
  if (quantity === row.quantity) return { type: 'none' };
  const isAllowed = isIncrease ? rules.canIncrease : rules.canDecrease;
  if (!isAllowed || withinReturn(row, quantity) !== quantity) return { type: 'notAllowed' };
  if (isIncrease && !rules.areDiscountsValidForIncrease()) {
    return { type: 'addRow', quantity: roundQuantity(quantity - row.quantity) };
  }
  const isAtKitchen = rules.productHasKitchenPrinter && (row.toLogicPrinter ?? 0) < row.quantity;
  if (!isIncrease && isAtKitchen && rules.askKitchenRowDeleteReason) return { type: 'askDeleteReason', quantity };
  return { type: 'update', quantity, toLogicPrinter: getToLogicPrinterForQuantity(row, quantity) };
}
