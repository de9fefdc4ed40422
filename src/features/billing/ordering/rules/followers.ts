import { roundQuantity } from '@/core/utils/numbers';
import type { Products } from '@/features/catalog/stateTypes';
import { hasTare } from '@/features/invoice/rules/rowStatus';
import { findTareRow, getSideRows } from '@/features/invoice/rules/rows';
import type { InvoiceRowChange } from '@/features/invoice/stateTypes';
import type { InvoiceRow } from '@/features/invoice/types';

/** A row's new quantity, and by how much the kitchen's part of it changes. */
interface Step {
  quantity: number;
  toKitchen: number;
}

const stepOf = ({ quantity, toKitchen }: Step, perUnit: number): Step => ({
  quantity: roundQuantity(quantity * perUnit),
  toKitchen: toKitchen * perUnit,
});

/** A side dish that was ordered later keeps what the kitchen hasn't heard of it. */
const changeOf = (
  { invoiceNo, rowId, toLogicPrinter }: InvoiceRow,
  { quantity, toKitchen }: Step,
): InvoiceRowChange => ({
  invoiceNo,
  rowId,
  quantity,
  toLogicPrinter: roundQuantity((toLogicPrinter ?? 0) + toKitchen),
});

/** The deposit and the side dishes of a row whose quantity changes. */
export function followQuantity(
  row: InvoiceRow,
  step: Step,
  rows: readonly InvoiceRow[],
  products: Products,
): InvoiceRowChange[] {
  const product = products[row.productId];
  const tare = hasTare(row.rowStatus) && product?.productTareId ? findTareRow(row.rowId, rows) : null;
  const ofTare = tare ? [changeOf(tare, stepOf(step, product?.productTareQty || 1))] : [];
  const ofSides = (row.hasSides ? (row.modifiers ?? []) : []).flatMap(({ invoiceRowId, quantity }) => {
    const side = invoiceRowId ? rows.find(({ rowId }) => rowId === invoiceRowId) : undefined;
    if (!side) return [];
    const ofSide = stepOf(step, quantity ?? 1);
    return [changeOf(side, ofSide), ...followQuantity(side, ofSide, rows, products)];
  });
  return [...ofTare, ...ofSides];
}

/** All that hangs on a row goes to the same guest, and comes with the same course. */
export function followPlace(
  row: InvoiceRow,
  place: Partial<Pick<InvoiceRow, 'clientId' | 'mealCourse'>>,
  rows: readonly InvoiceRow[],
): InvoiceRowChange[] {
  if (!row.hasSides && !hasTare(row.rowStatus)) return [];
  return getSideRows(row.rowId, rows).map(({ invoiceNo, rowId }) => ({ invoiceNo, rowId, ...place }));
}
