/*
 * Tries the display's rules on small lists of orders and rows: merging, counting, sorting,
 * sections and news from outside. The helpers fill in what a case doesn't care about, so each test
 * names just the fields that decide its result. Unless told otherwise, everything is unseen, on
 * bill 70 and sent by the same waiter.
 */
import { expect, test } from 'vitest';
import type { KdsOrder, KdsOrderRow, KdsView } from '../types';
import { getUserBasedOrdersRequiringAttention } from './attention';
import { mergeKdsRows, socketRowUpdate } from './changedRows';
import { getExtendedOrderRows } from './extendedRows';
import { groupKDSOrderRows } from './mergedRows';
import type { InvoiceSection, MealCourseSection, TableSection } from './sections';
import { getSections } from './sections';
import { ORDER_VIEW_STATUS } from './states';

const { UNSEEN, SEEN, SEEN_AND_REMOVED } = ORDER_VIEW_STATUS;
/**
 * A word that is no time, such as `later`, gives a text that `Date.parse` can't read; the sorting
 * test needs one.
 */
const at = (time: string) => `2026-12-31T${time}:00+02:00`;

const order = (orderId: number, time: string, fields: Partial<KdsOrder> = {}): KdsOrder => ({
  orderId,
  invoice: 70,
  vxUserName: 'Ann\tLee',
  addedTime: at(time),
  ...fields,
});

/**
 * `invRowId` comes from both ids, 12 for row 1.2 and 21 for row 2.1, so rows merge only where a
 * test gives them the same one.
 */
const row = (orderId: number, rowId: number, time: string, fields: Partial<KdsOrderRow> = {}): KdsOrderRow => ({
  orderId,
  rowId,
  invRowId: orderId * 10 + rowId,
  invoice: 70,
  productName: 'Soup',
  quantity: 1,
  statusId: 1,
  viewStatus: UNSEEN,
  addedTime: at(time),
  ...fields,
});

const names = (rows: readonly KdsOrderRow[]) => rows.map(({ orderId, rowId }) => `${orderId}.${rowId}`);

test('what the kitchen is to make of a row is one line, with its latest word', () => {
  const same = { invRowId: 5 };
  const rows = [
    row(1, 1, '18:00', { ...same, quantity: 2 }),
    row(1, 2, '18:00', { invRowId: 0 }),
    row(2, 1, '18:10', { ...same, quantity: -1, statusId: 7 }),
    row(3, 1, '18:10', { ...same, quantity: 0.3, statusId: 8 }),
    row(3, 2, '18:10', { invRowId: null }),
  ];
  // Three rows share bill 70 and `invRowId` 5: 2 - 1 + 0.3 makes 1.3. Orders 2 and 3 came at the
  // same time, and the first of them in the list stays the latest, hence status 7. Rows with 0 or
  // null as `invRowId` are left single.
  expect(groupKDSOrderRows(rows)).toMatchObject([
    { orderId: 2, statusId: 7, quantity: 1.3 },
    { orderId: 1, rowId: 2 },
    { orderId: 3, rowId: 2 },
  ]);
});

const ann = { firstName: 'Ann', lastName: 'Lee' };

// In the last case both rows merge into the one of 18:05, which is removed. Were the view applied
// before merging, the older row would be left over and count as 1.
test.each<[string, KdsOrderRow[], KdsView, number]>([
  ['all that is new', [row(1, 1, '18:00'), row(2, 1, '18:00')], { showAll: true, currentUser: ann }, 2],
  ['only their own', [row(1, 1, '18:00'), row(2, 1, '18:00')], { showAll: false, currentUser: ann }, 1],
  ['all while nobody has come', [row(1, 1, '18:00'), row(2, 1, '18:00')], { showAll: false }, 2],
  [
    'nothing of a row whose latest word is dealt with',
    [row(1, 1, '18:00', { invRowId: 5 }), row(3, 1, '18:05', { invRowId: 5, viewStatus: SEEN_AND_REMOVED })],
    { showAll: false, currentUser: ann },
    0,
  ],
])('the waiter is told of %s', (_what, rows, view, count) => {
  const orders = [order(1, '18:00'), order(2, '18:00', { invoice: 71, vxUserName: 'Bo\tLee' }), order(3, '18:05')];
  expect(getUserBasedOrdersRequiringAttention(orders, rows, view)).toBe(count);
});

test('rows come by their last change, and new ones by their coming', () => {
  const rows = [
    row(1, 1, '09:00', { statusChanged: at('10:00') }),
    row(1, 2, '10:20'),
    row(1, 3, '09:00', { statusChanged: at('10:30') }),
    row(1, 4, '10:10'),
    row(1, 5, '09:00', { statusChanged: at('10:40') }),
    row(1, 6, 'later'),
  ];
  // Rows 1.2 and 1.4 have no change yet and go by 10:20 and 10:10, between the others' changes.
  // The unreadable time comes last.
  const sorted = getExtendedOrderRows([order(1, '09:00')], rows, { showAll: true, sortByUpdateTime: true });
  expect(names(sorted)).toEqual(['1.5', '1.3', '1.2', '1.4', '1.1', '1.6']);
});

test('a bill is headed by its latest order, and says all its numbers', () => {
  const orders = [
    order(1, '18:00', { tableNr: 3, queueNumber: '12' }),
    order(2, '18:10', { tableNr: 4, queueNumber: '14', feature: 'no nuts' }),
    order(3, '18:20', { tableNr: 5 }),
    order(4, '18:15', { invoice: 71, vxUserName: 'Bo\tLee' }),
    order(5, '18:30', { invoice: null }),
  ];
  const rows = [
    row(2, 1, '18:10'),
    row(1, 1, '18:00'),
    row(1, 2, '18:00', { viewStatus: SEEN }),
    row(4, 1, '18:15'),
    row(5, 1, '18:30'),
    row(9, 1, '18:30'),
  ];
  // Order 5 has no bill and makes section 0, first with 18:30. Bill 70 follows with 18:20, from
  // order 3 that has no row, then bill 71 with 18:15. Row 9.1 has no order and is left out.
  const sections = getSections(orders, rows, { showAll: true }, 'invoiceNo') as InvoiceSection[];
  expect(sections.map(({ invoiceNo, data }) => [invoiceNo, names(data)])).toEqual([
    [0, ['5.1']],
    [70, ['2.1', '1.1', '1.2']],
    [71, ['4.1']],
  ]);
  // The head is order 3 alone: table 5, and no feature, although order 2 has one. The numbers come
  // from the rows in their given order, and 12 is said once for two rows.
  expect(sections[1]).toMatchObject({ table: 5, feature: '', latestAdded: at('18:20'), orderNumbers: '#14, #12' });
  const own = getSections(
    orders,
    rows,
    { showAll: false, currentUser: { firstName: 'Bo', lastName: 'Lee' } },
    'invoiceNo',
  );
  expect(own).toMatchObject([{ invoiceNo: 71 }]);
});

test('tables and courses come in the order in which people count, what has none last', () => {
  const tables = [10, 2, 'Bar', null];
  // Each order gets a bill of its own; on a shared one all rows would take the table of the same
  // order.
  const orders = tables.map((tableNr, index) => order(index + 1, '18:00', { invoice: index + 1, tableNr }));
  const rows = [2, 1, undefined, 10].map((mealCourse, index) => row(index + 1, 1, '18:00', { mealCourse }));
  const sections = (groupBy: string) => getSections(orders, rows, { showAll: true }, groupBy);
  expect((sections('tableId') as TableSection[]).map(({ table }) => table)).toEqual(['2', '10', 'Bar', 'withoutTable']);
  expect((sections('mealCourse') as MealCourseSection[]).map(({ mealCourse }) => mealCourse)).toEqual([
    '1',
    '2',
    '10',
    'noCourse',
  ]);
  expect(sections('none')).toEqual([]);
});

test('news of a row keeps its bill, whether it comes whole or in part', () => {
  const held = [row(1, 1, '18:00'), row(1, 2, '18:00')];
  const { invoice, ...whole } = row(1, 2, '18:00', { statusId: 5, productName: 'Stew' });
  // Without a name and quantity this is no whole row; it counts only because row 1.1 is held to
  // lay it over.
  const part = { orderId: 1, rowId: 1, viewStatus: SEEN } as KdsOrderRow;
  expect(mergeKdsRows(held, [whole, row(2, 1, '18:01')])).toMatchObject([
    held[0],
    { invoice, statusId: 5, productName: 'Stew' },
    { orderId: 2 },
  ]);
  expect(socketRowUpdate(held, [part, row(2, 1, '18:01')])).toEqual([
    { ...held[0], viewStatus: SEEN },
    held[1],
    row(2, 1, '18:01'),
  ]);
});
