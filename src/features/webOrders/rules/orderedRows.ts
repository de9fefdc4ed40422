import { roundQuantity } from '@/core/utils/numbers';
import { isDeletedForFiscal, isTare, setSentToBack } from '@/features/invoice/rules/rowStatus';
import { isSideDish } from '@/features/invoice/rules/rows';
import type { InvoiceRowChange } from '@/features/invoice/stateTypes';
import type { InvoiceRow, RowModifier } from '@/features/invoice/types';

/** The web shop sends side dishes as rows only. They belong to none of our groups, so the link names none. */
const linksToSides = (master: InvoiceRow, rows: readonly InvoiceRow[]): RowModifier[] =>
  rows
    .filter((row) => row.masterRowId === master.rowId && row.rowId !== master.rowId && !isTare(row.rowStatus))
    .map(({ productId, rowId: invoiceRowId, quantity }) => {
      const perUnit = roundQuantity(quantity / (master.quantity || 1));
      return { rowId: -1, productId, noteText: '', invoiceRowId, quantity: perUnit } as RowModifier;
    });

/**
 * What makes rows that came from the web ready for the kitchen: all of them are still to be cooked. Somebody may have added a
 * wish by then, which is no side dish. Once they go there, not every waiter may take them off, as if one had sent them.
 */
export const asOrdered = (
  ordered: readonly InvoiceRow[],
  rows: readonly InvoiceRow[],
  printToKitchen: boolean,
): InvoiceRowChange[] =>
  ordered.map((row) => {
    const { invoiceNo, rowId, toLogicPrinter, hasSides } = row;
    const modifiers = row.modifiers ?? [];
    const rowStatus = printToKitchen ? setSentToBack(row.rowStatus) : row.rowStatus;
    const change = { invoiceNo, rowId, toLogicPrinter, rowStatus };
    const lacksLinks = hasSides && !modifiers.some(isSideDish);
    return lacksLinks ? { ...change, modifiers: [...linksToSides(row, rows), ...modifiers] } : change;
  });

/** It names no waiter, nor the row of another bill that it comes from. */
export const isOfGuest = ({ vxUserId, oldRowId }: InvoiceRow): boolean => !vxUserId && !oldRowId;

/**
 * Whether a row of an order's bill came with the order. Whoever shares it out puts their name on the parts, which keep its
 * time. Where nothing is a guest's nobody can tell, and it is all cooked.
 */
export function isOrdered({ productId, addedTime, oldRowId }: InvoiceRow, rows: readonly InvoiceRow[]): boolean {
  const ofGuest = rows.filter(isOfGuest);
  const isPart = (row: InvoiceRow) => row.productId === productId && row.addedTime === addedTime;
  return ofGuest.length === 0 || (!oldRowId && ofGuest.some(isPart));
}

/**
 * By row, what the kitchen hears with an order, beside what staff have put on its bill by then. They may have had that cooked
 * before the till knew of the order.
 */
export const orderedNow = (rows: readonly InvoiceRow[]): Record<number, number> =>
  Object.fromEntries(
    rows.map((row) => [row.rowId, isOrdered(row, rows) ? roundQuantity(row.quantity - (row.toLogicPrinter || 0)) : 0]),
  );

/** Those rows of an order's bill as they are now, with all that the kitchen hasn't heard of them. */
export const untold = (
  rows: readonly InvoiceRow[],
  ordered: Readonly<Record<number, number>> = orderedNow(rows),
): InvoiceRow[] =>
  rows.flatMap((row) => {
    const quantity = ordered[row.rowId];
    if (quantity === undefined || isDeletedForFiscal(row.rowStatus)) return [];
    return { ...row, toLogicPrinter: roundQuantity(quantity + (row.toLogicPrinter || 0)) };
  });

/** All rows of an order's bill as they go to another one: the kitchen hears of them there, at once. */
export function asMoved(rows: readonly InvoiceRow[], ordered: Readonly<Record<number, number>>): InvoiceRow[] {
  const waiting = new Map(
    untold(rows, ordered).map((row) => [row.rowId, { ...row, rowStatus: setSentToBack(row.rowStatus) }]),
  );
  return rows.map((row) => waiting.get(row.rowId) ?? row);
}
