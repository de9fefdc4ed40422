import { sortBy } from '@/core/utils/lists';
import type { ServiceCharge } from '@/features/config/types';
import type { Invoice, InvoiceRow, RowModifier } from '../types';
import { hasTare, isDeletedForFiscal, isPrinted, isTare } from './rowStatus';

/** A row of its own, not a side dish or a deposit of another. */
export const isMainRow = ({ masterRowId, rowId }: Pick<InvoiceRow, 'masterRowId' | 'rowId'>): boolean =>
  !masterRowId || masterRowId === rowId;

/**
 * The rows that are shown by themselves. One whose main row was taken off at another till is one of them, or nobody would
 * see what the guest is charged for.
 */
export function withoutDependents(rows: readonly InvoiceRow[]): InvoiceRow[] {
  const ids = new Set(rows.map(({ rowId }) => rowId));
  return rows.filter((row) => isMainRow(row) || !ids.has(row.masterRowId as number));
}

/** By id, what other rows of the bill take back. */
export const takenBackOn = (rows: readonly InvoiceRow[]): ReadonlySet<number | undefined> =>
  new Set(rows.flatMap((row) => (isDeletedForFiscal(row.rowStatus) && row.quantity !== 0 ? row.oldRowId : [])));

/**
 * What is sold on a bill. Where the law lets no row disappear, one that was taken off stays there, with another that takes
 * it back: only together do they come to nothing. That one may be heard of before the mark of the first.
 */
export function withoutTakenOff(rows: readonly InvoiceRow[]): InvoiceRow[] {
  const takenBack = takenBackOn(rows);
  return rows.filter(({ rowId, rowStatus }) => !isDeletedForFiscal(rowStatus) && !takenBack.has(rowId));
}

/** A row is tied to a side dish or to a wish. */
export const isSideDish = ({ productId }: RowModifier): boolean => !!productId;

/** A numbered gift card that pays stands on the bill for the money that it is worth. */
export const isUsedGiftCard = ({ voucherNo, quantity }: Pick<InvoiceRow, 'voucherNo' | 'quantity'>): boolean =>
  !!voucherNo && quantity < 0;

/** Somebody may hold a gift card of this row already, and pay with it. */
export const hasNumberedCard = ({ own }: Pick<Invoice, 'own'>, { rowId }: InvoiceRow): boolean =>
  !!own.numberedCards?.some((key) => key.startsWith(`${rowId}_`));

export const rowTempBillIsPrinted = (row: InvoiceRow): boolean => isPrinted(row.rowStatus);

/** The guest has seen a temporary bill. */
export const tempBillPrinted = (rows: readonly InvoiceRow[] | null | undefined): boolean =>
  !!rows?.some(rowTempBillIsPrinted);

export function findTareRow(
  mainRowId: number | null | undefined,
  rows: readonly InvoiceRow[] | null | undefined,
): InvoiceRow | null {
  if (!mainRowId || !rows?.length) return null;
  return rows.find((row) => row.masterRowId === mainRowId && isTare(row.rowStatus)) ?? null;
}

/** The side dishes and the deposit of a row, each with those that hang on it in turn. */
export function getSideRows(mainRowId: number, rows: readonly InvoiceRow[]): InvoiceRow[] {
  return rows
    .filter((row) => row.masterRowId === mainRowId && row.rowId !== mainRowId && !isDeletedForFiscal(row.rowStatus))
    .flatMap((row) => [row, ...(row.hasSides || hasTare(row.rowStatus) ? getSideRows(row.rowId, rows) : [])]);
}

/** The guests' numbers on the bill. */
export const getInvoiceClientIds = (rows: readonly InvoiceRow[] = []): number[] =>
  [...new Set(rows.map((row) => row.clientId))].filter(Boolean).sort((a, b) => a - b);

/** As the bill shows them: in order of adding, each with its deposit and side dishes behind it, the service charge last. */
export function sortRowsByAddedTimeAndMasterRow(
  rows: readonly InvoiceRow[] = [],
  serviceCharge: ServiceCharge | null = null,
  includeServiceCharge = true,
): InvoiceRow[] {
  const charges: InvoiceRow[] = [];
  const mains: InvoiceRow[] = [];
  const dependents = new Map<number, InvoiceRow[]>();
  const standAlone = new Set(withoutDependents(rows));
  for (const row of rows) {
    if (serviceCharge && row.productId === serviceCharge.productId) charges.push(row);
    else if (standAlone.has(row)) mains.push(row);
    else dependents.set(row.masterRowId as number, [...(dependents.get(row.masterRowId as number) ?? []), row]);
  }
  const withDependents = (row: InvoiceRow): InvoiceRow[] => {
    const own = dependents.get(row.rowId);
    if (!own) return [row];
    dependents.delete(row.rowId);
    const tares = own.filter((each) => isTare(each.rowStatus ?? 0));
    const sides = own.filter((each) => !isTare(each.rowStatus ?? 0));
    return [row, ...tares, ...sortBy(sides, 'addedTime').flatMap(withDependents)];
  };
  const ordered = sortBy(mains, 'addedTime').flatMap(withDependents);
  return serviceCharge?.showAsTax && !includeServiceCharge ? ordered : [...ordered, ...charges];
}
