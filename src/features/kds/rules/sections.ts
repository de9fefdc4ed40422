/*
 * Builds the sections of the display from orders and rows, by bill, table or meal course. Bills
 * are put together here from all their orders; tables and courses share one path that takes rows
 * already extended, filtered and sorted. The bills come newest first, the other two by their
 * names. Nothing is kept between calls.
 */
import { groupBy } from '@/core/utils/lists';
import { increasingSortComparator } from '@/core/utils/numbers';
import type { KdsOrder, KdsOrderRow, KdsView } from '../types';
import type { ExtendedRow } from './extendedRows';
import { getExtendedOrderRows, isShown, ordersById, sortRows, wantedName } from './extendedRows';
import { isNewer, newestFirst } from './order';
import { GroupBy } from './states';

type Orders = readonly KdsOrder[];
type Rows = readonly KdsOrderRow[];

/** What the kitchen has of one bill, headed by its latest order. */
export interface InvoiceSection {
  data: KdsOrderRow[];
  invoiceNo: number;
  table: string | number;
  clientName: string;
  vxUserName: string;
  feature: string;
  latestAdded: string;
  latestUpdated: string | null;
  /** "#12, #14" */
  orderNumbers: string;
}

export interface TableSection {
  data: ExtendedRow[];
  table: string;
}

export interface MealCourseSection {
  data: ExtendedRow[];
  mealCourse: string;
}

export type KdsSection = InvoiceSection | TableSection | MealCourseSection;

interface OrderedRow {
  row: KdsOrderRow;
  order: KdsOrder;
}

const invoiceOf = ({ invoice }: KdsOrder): number => invoice ?? 0;

/** `orders` are all of the bill, also those without a row on the display. */
function invoiceSection(invoiceNo: number, ordered: readonly OrderedRow[], orders: Orders): InvoiceSection {
  // `reduce` without a start value throws on an empty list, so the first row's order stands in
  // front. It also wins when another order has the same time.
  const head = [...ordered.slice(0, 1).map(({ order }) => order), ...orders].reduce((latest, order) =>
    isNewer(order.addedTime, latest.addedTime) ? order : latest,
  );
  const numbers = new Set(ordered.flatMap(({ order }) => order.queueNumber || []));
  const changes = ordered.flatMap(({ row }) => row.statusChanged || []);
  return {
    data: ordered.map(({ row }) => ({ ...row, invoice: invoiceNo })),
    invoiceNo,
    table: head.tableNr ?? '',
    clientName: head.clientName ?? '',
    vxUserName: head.vxUserName ?? '',
    feature: head.feature ?? '',
    latestAdded: head.addedTime,
    latestUpdated: newestFirst(changes, (time) => time)[0] ?? null,
    orderNumbers: [...numbers].map((number) => `#${number}`).join(', '),
  };
}

function groupOrdersToInvoiceSections(orders: Orders, rows: Rows, view: KdsView): InvoiceSection[] {
  const byId = ordersById(orders);
  // A row whose order isn't held is dropped here, while `getExtendedOrderRows` may keep it with an
  // empty table and client.
  const shown = rows.flatMap((row) => {
    const order = byId.get(row.orderId);
    return order && isShown(row, view) ? [{ row, order }] : [];
  });
  const ordersOf = groupBy(orders, invoiceOf);
  const name = wantedName(view);
  // The waiter is known only once a section has its head, so the filter comes after: a bill
  // belongs as a whole to the waiter of its latest order. Sorting by number first decides between
  // bills of the same time, as `newestFirst` leaves those in place.
  const sections = [...groupBy(shown, ({ order }) => invoiceOf(order))]
    .toSorted(([a], [b]) => increasingSortComparator(a, b))
    .map(([invoiceNo, ordered]) => invoiceSection(invoiceNo, ordered, ordersOf.get(invoiceNo) ?? []))
    .filter(({ vxUserName }) => name === null || vxUserName === name)
    .map((section) => ({ ...section, data: sortRows(section.data, view) }));
  // A bill without any change goes by its coming: one that came at 10:20 stands below one changed
  // at 10:30.
  return newestFirst(sections, ({ latestAdded, latestUpdated }) =>
    view.sortByUpdateTime ? (latestUpdated ?? latestAdded) : latestAdded,
  );
}

const inNaturalOrder = new Intl.Collator('en', { numeric: true });

/**
 * Rows are extended before they are grouped, because the table is that of the bill's latest order
 * and not of the row's own.
 */
const extendedByKey = (
  orders: Orders,
  rows: Rows,
  view: KdsView,
  keyOf: (row: ExtendedRow) => string,
): [string, ExtendedRow[]][] =>
  [...groupBy(getExtendedOrderRows(orders, rows, view), keyOf)].toSorted(([a], [b]) => inNaturalOrder.compare(a, b));

const groupOrdersToTableSections = (orders: Orders, rows: Rows, view: KdsView): TableSection[] =>
  extendedByKey(orders, rows, view, ({ tableNr }) => String(tableNr || 'withoutTable')).map(([table, data]) => ({
    data,
    table,
  }));

/**
 * Only a missing course becomes `noCourse`; 0 stays a course, whereas for tables 0 and an empty
 * text both count as none.
 */
const groupOrdersToMealCourseSections = (orders: Orders, rows: Rows, view: KdsView): MealCourseSection[] =>
  extendedByKey(orders, rows, view, (row) => String(row.mealCourse ?? 'noCourse')).map(([mealCourse, data]) => ({
    data,
    mealCourse,
  }));

/** What the display shows, grouped as its settings say; nothing where it shows single rows. */
export function getSections(orders: Orders, rows: Rows, view: KdsView, groupBy: string): KdsSection[] {
  if (groupBy === GroupBy.InvoiceNo) return groupOrdersToInvoiceSections(orders, rows, view);
  if (groupBy === GroupBy.TableId) return groupOrdersToTableSections(orders, rows, view);
  return groupBy === GroupBy.MealCourse ? groupOrdersToMealCourseSections(orders, rows, view) : [];
}
