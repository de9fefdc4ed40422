import { roundQuantity } from '@/core/utils/numbers';
import { isTare } from '@/features/invoice/rules/rowStatus';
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

const isSide = ({ productId }: RowModifier): boolean => !!productId;

/**
 * What makes rows that came from the web ready for the kitchen: all of them are still to be cooked. Somebody may have added a
 * wish by then, which is no side dish.
 */
export const asOrdered = (ordered: readonly InvoiceRow[], rows: readonly InvoiceRow[]): InvoiceRowChange[] =>
  ordered.map((row) => {
    const { invoiceNo, rowId, quantity, hasSides } = row;
    const modifiers = row.modifiers ?? [];
    const change = { invoiceNo, rowId, toLogicPrinter: quantity || 0 };
    const lacksLinks = hasSides && !modifiers.some(isSide);
    return lacksLinks ? { ...change, modifiers: [...linksToSides(row, rows), ...modifiers] } : change;
  });
