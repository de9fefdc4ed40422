/*
 * Checks which bills listedInvoices shows to whom and in what order, and then how groupInvoices
 * divides them. The first two tests share the list called bills, where owner, creator and sharing
 * differ; the last uses places, where table and dine mode do.
 */
import { expect, test } from 'vitest';
import type { Invoice } from '@/features/invoice/types';
import type { ListPreferences } from '../types';
import { groupInvoices } from './grouping';
import type { Viewer } from './listing';
import { listedInvoices } from './listing';

const ADA = 1;
const BRUNO = 2;

const preferences: ListPreferences = {
  invoicesSortDirection: 'desc',
  withoutTablePosition: 'first',
  showInvoicesStatistics: false,
  showVxUsersInvoicesFilter: 0,
};

/**
 * Unless a test says otherwise, a bill is owned and begun by Ada, not shared, and opened at the
 * same moment as the others.
 */
const bill = (invoiceNo: number, fields: Partial<Invoice>): Invoice =>
  ({ invoiceNo, vxUserId: ADA, creatorId: ADA, isShared: null, opened: '12:00', ...fields }) as Invoice;

/**
 * Bills 3 and 4 are both Bruno's and shared, but 3 was begun by Ada. Bill 2 has no tie to her at
 * all.
 */
const bills = [
  bill(1, {}),
  bill(2, { vxUserId: BRUNO, creatorId: BRUNO }),
  bill(3, { vxUserId: BRUNO, isShared: BRUNO }),
  bill(4, { vxUserId: BRUNO, creatorId: BRUNO, isShared: BRUNO }),
];

// Ada sees 3 without further rights because she began it, and 4 only with seesShared. Filter 1
// goes by the owner, so it drops 3 although she is its creator; filter 2 keeps just the bills
// owned by others.
test.each<[who: string, viewer: Partial<Viewer>, filter: 0 | 1 | 2, seen: number[]]>([
  ['a waiter', {}, 0, [1, 3]],
  ['a waiter who may pick up shared bills', { seesShared: true }, 0, [1, 3, 4]],
  ['a waiter who wants only their own', { seesShared: true }, 1, [1]],
  ['a waiter who wants only those of others', { seesShared: true }, 2, [3, 4]],
  ['a manager, whatever the filter', { isManager: true }, 1, [1, 2, 3, 4]],
])('%s', (_who, viewer, showVxUsersInvoicesFilter, seen) => {
  const user = { vxUserId: ADA, isManager: false, seesShared: false, ...viewer };
  const listed = listedInvoices(bills, user, { ...preferences, showVxUsersInvoicesFilter });
  expect(listed.map(({ invoiceNo }) => invoiceNo)).toEqual(seen);
});

test('the newest stand first, those of one moment by their number either way', () => {
  const late = [...bills, bill(5, { opened: '13:00' })];
  const order = (invoicesSortDirection: 'asc' | 'desc') =>
    listedInvoices(
      late,
      { vxUserId: ADA, isManager: true, seesShared: true },
      { ...preferences, invoicesSortDirection },
    );
  // Turning the direction round moves only bill 5, which was opened later. Bills 1 to 4 share one
  // time and stay in ascending order, so reversing the sorted list would not pass.
  expect(order('desc').map(({ invoiceNo }) => invoiceNo)).toEqual([5, 1, 2, 3, 4]);
  expect(order('asc').map(({ invoiceNo }) => invoiceNo)).toEqual([1, 2, 3, 4, 5]);
});

/**
 * Null and an empty table id both mean no table, so bills 3 and 6 land in one section. Only bill 6
 * has a dine mode that counts as takeaway.
 */
const places = [
  bill(1, { tableId: '10', invoiceDineMode: 0 }),
  bill(2, { tableId: 'B', invoiceDineMode: 3 }),
  bill(3, { tableId: null, invoiceDineMode: 0 }),
  bill(4, { tableId: '2', invoiceDineMode: 0 }),
  bill(5, { tableId: '10', invoiceDineMode: 0 }),
  bill(6, { tableId: '', invoiceDineMode: 1 }),
];

// In the expected lists a string is the heading of a table and the numbers after it are its bills,
// in the order they came in. Table '2' stands before '10', which plain text order would turn
// round. Bill 6 leaves the section without a table only when hasTakeAway is set, and without
// tables there are no headings.
test.each([
  ['by table', { isByTable: true }, ['', 3, 6, '2', 4, '10', 1, 5, 'B', 2], []],
  [
    'without a table at the end',
    { isByTable: true, withoutTablePosition: 'last' },
    ['2', 4, '10', 1, 5, 'B', 2, '', 3, 6],
    [],
  ],
  ['takeaway apart', { isByTable: true, hasTakeAway: true }, ['', 3, '2', 4, '10', 1, 5, 'B', 2], [6]],
  ['without tables', { hasTakeAway: true }, [1, 2, 3, 4, 5], [6]],
] as const)('bills stand %s', (_how, rules, dineIn, takeAway) => {
  const usual = { isByTable: false, hasTakeAway: false, withoutTablePosition: 'first' } as const;
  expect(groupInvoices(places, { ...usual, ...rules })).toEqual({ dineIn, takeAway });
});
