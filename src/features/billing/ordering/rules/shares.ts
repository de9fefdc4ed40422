import { DECIMALS_TO_ROUND } from '@/core/constants/formats';
import { precisionRound, roundQuantity } from '@/core/utils/numbers';
import { getSideRows } from '@/features/invoice/rules/rows';
import type { InvoiceRowChange } from '@/features/invoice/stateTypes';
import type { InvoiceRow } from '@/features/invoice/types';
import { discountsFor } from './rowDiscounts';

/** Never more than there is: the rest goes to somebody. */
const cut = (quantity: number): number => {
  const unit = 10 ** DECIMALS_TO_ROUND;
  return Math.trunc(precisionRound(quantity * unit, 6)) / unit || 0;
};

/** The row stays with its guest, or goes to the first of them; each of the others gets one of its own. */
interface Guests {
  own: number;
  others: readonly number[];
}

export function guestsOf({ clientId }: InvoiceRow, clientIds: readonly number[]): Guests {
  const own = clientIds.includes(clientId) ? clientId : (clientIds[0] ?? clientId);
  return { own, others: clientIds.filter((each) => each !== own) };
}

/** `parts` with what is missing from `total` added for the third of them, else for the last. */
function withRest(total: number, parts: number[]): number[] {
  const at = Math.min(2, parts.length - 1);
  const others = parts.reduce((sum, part, index) => (index === at ? sum : sum + part), 0);
  return parts.with(at, roundQuantity(total - others));
}

/** Shares out what hangs on a row like the row itself. */
function inProportion(total: number, weights: readonly number[]): number[] {
  const sum = weights.reduce((a, b) => a + b, 0);
  return withRest(
    total,
    weights.map((weight) => (sum ? cut((total * weight) / sum) : 0)),
  );
}

/** What each guest gets of a row, and how much of that the kitchen still has to hear. The row's own guest comes first. */
interface Shares {
  quantities: number[];
  toKitchen: number[];
}

/** Nobody's part has more to be made than there is of it: taking it off would take back what was never ordered. */
function pendingOf(pending: number, quantities: readonly number[]): number[] {
  let left = pending;
  return quantities.map((quantity) => {
    const part = Math.min(quantity, left);
    left = roundQuantity(left - part);
    return part;
  });
}

function sharesOf({ quantity, toLogicPrinter }: InvoiceRow, guests: number, { others }: Guests): Shares {
  const share = cut(quantity / guests);
  const quantities = withRest(quantity, [share, ...others.map(() => share)]);
  return { quantities, toKitchen: pendingOf(toLogicPrinter ?? 0, quantities) };
}

const sharesOfDependent = ({ quantity, toLogicPrinter }: InvoiceRow, { quantities, toKitchen }: Shares): Shares => ({
  quantities: inProportion(quantity, quantities),
  toKitchen: inProportion(toLogicPrinter ?? 0, toKitchen.some(Boolean) ? toKitchen : quantities),
});

export interface SharedRow {
  /** What becomes of the row and of what hangs on it. */
  changes: InvoiceRowChange[];
  /** For each of the other guests a copy of all that, still under the old ids. */
  copies: InvoiceRow[][];
}

/** Shares a row among guests, with its side dishes and its deposit. Nothing of it is lost, and nothing ordered twice. */
export function shareRow(row: InvoiceRow, clientIds: readonly number[], rows: readonly InvoiceRow[]): SharedRow {
  const guests = guestsOf(row, clientIds);
  const ofRow = sharesOf(row, clientIds.length, guests);
  const family = [row, ...getSideRows(row.rowId, rows)].map((member) => ({
    member,
    shares: member === row ? ofRow : sharesOfDependent(member, ofRow),
  }));
  const partOf = (at: number, clientId: number) =>
    family.map(({ member, shares }) => {
      const quantity = shares.quantities[at] as number;
      const toLogicPrinter = shares.toKitchen[at] as number;
      return { member, fields: { clientId, quantity, toLogicPrinter, ...discountsFor(member, quantity) } };
    });
  return {
    changes: partOf(0, guests.own).map(({ member: { invoiceNo, rowId }, fields }) => ({ ...fields, invoiceNo, rowId })),
    copies: guests.others.map((clientId, at) =>
      partOf(at + 1, clientId).map(({ member, fields }) => ({ ...member, ...fields })),
    ),
  };
}
