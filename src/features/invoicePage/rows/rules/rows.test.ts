import { expect, test } from 'vitest';
import * as status from '@/features/invoice/rules/rowStatus';
import type { InvoiceRow } from '@/features/invoice/types';
import type { UserRights } from '@/features/users/types';
import type { RowSurroundings } from '../rowSurroundings';
import { withAllKitchens } from '../rowSurroundings';
import type { RowRules } from './invoiceRowRights';
import { invoiceRowRights } from './invoiceRowRights';
import type { ListEntry } from './rowEntries';
import { getRowsWithHeaders, isGuestHeader } from './rowEntries';
import { isOrdered, rowPermissions } from './rowPermissions';

const row = (fields: Partial<InvoiceRow> = {}) =>
  ({ clientId: 1, quantity: 1, rowStatus: 0, plannedPrice: 2, discountPrice: 2, ...fields }) as InvoiceRow;

const idsOf = (entry: ListEntry): unknown =>
  isGuestHeader(entry)
    ? `${entry.clientId}: ${entry.sum}`
    : [entry.row.rowId, ...entry.subRows.map((sub) => (sub.subRows.length ? idsOf(sub) : sub.row.rowId))];

test('side dishes and deposits stand under what they came with, and count for its guest', () => {
  const rows = [
    row({ rowId: 1, clientId: 2, hasSides: true }),
    row({ rowId: 2, clientId: 2, masterRowId: 1, rowStatus: status.setHasTare(0) }),
    row({ rowId: 3, clientId: 2, masterRowId: 2, rowStatus: status.setTare(0) }),
    row({ rowId: 4, clientId: 2, masterRowId: 1 }),
    row({ rowId: 5, quantity: 3 }),
    row({ rowId: 6, clientId: 2 }),
  ];
  const entries = getRowsWithHeaders(rows, { byGuest: true, decimals: 2, currentGuest: 4 });
  expect(entries.map(idsOf)).toEqual(['1: 6.00', [5], '2: 10.00', [1, [2, 3], 4], [6], '4: 0.00']);
  expect(getRowsWithHeaders(rows, { byGuest: false, decimals: 2 }).map(idsOf)).toEqual([[1, [2, 3], 4], [5], [6]]);
});

const rules: RowRules = { mayChangeSplits: false, serviceTaxProductId: undefined };
const ALL = { DeleteAllRows: true, ChangeAllRows: true };
const ONLY_LAST = { DeleteOnlyLastRow: true, DecreaseQuantityOnlyOnLastRow: true };

test.each<[string, Partial<InvoiceRow>, UserRights, change: boolean]>([
  ['by somebody who may change all', {}, ALL, true],
  ['by somebody who may change only the last one', {}, ONLY_LAST, false],
  ['the last one, by the same', { rowStatus: status.setLastRow(0) }, ONLY_LAST, true],
  ['that the guest saw on a bill', { rowStatus: status.setPrinted(0) }, ALL, false],
  ['the same, by a manager', { rowStatus: status.setPrinted(0) }, { ...ALL, BillEditingAfterTempBill: true }, true],
  ['that the kitchen has', { toLogicPrinter: 0 }, ALL, false],
  ['the same, by a manager', { toLogicPrinter: 0 }, { ...ALL, 130: true }, true],
  ['that is paid', { rowStatus: status.setPaid(0) }, { ...ALL, 130: true, BillEditingAfterTempBill: true }, false],
])('deleting a row, or taking one away: %s', (_, fields, rights, change) => {
  const changed = row({ toLogicPrinter: 1, ...fields });
  expect(invoiceRowRights.canDeleteRow(changed, rights, rules, true)).toBe(change);
  expect(invoiceRowRights.canDecreaseQuantity(changed, rights, rules, true)).toBe(change);
});

test('what another cashpoint ordered from its own kitchen is taken back by a manager, once the row is looked at by itself', () => {
  const printer = { kitchenPrinterId: 7, fromCashPointId: 2 };
  const shop = {
    products: { 1: { productGroupId: 3 } },
    productPrinters: [{ productGroupId: 3, kitchenPrinterId: 7 }],
    kitchenPrinters: [printer],
    ownKitchenPrinters: [],
    modules: [],
    rights: ALL,
  } as unknown as RowSurroundings;
  const ordered = row({ productId: 1, toLogicPrinter: 0 });
  expect(rowPermissions(ordered, shop, false)).toMatchObject({ canDecrease: true, canDelete: true });
  expect(rowPermissions(ordered, withAllKitchens(shop), false)).toMatchObject({ canDecrease: false, canDelete: false });
});

test('a service charge is never marked as ordered, though what is in its group is', () => {
  const shop = {
    products: { 1: { productGroupId: 3 }, 2: { productGroupId: 3 } },
    productPrinters: [{ productGroupId: 3, kitchenPrinterId: 7 }],
    kitchenPrinters: [{ kitchenPrinterId: 7 }],
    serviceChargeProductId: 2,
  } as unknown as RowSurroundings;
  const isMarked = (productId: number) => isOrdered(row({ productId, toLogicPrinter: 0 }), shop);
  expect([isMarked(1), isMarked(2)]).toEqual([true, false]);
});
