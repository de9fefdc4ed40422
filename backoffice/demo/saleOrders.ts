/*
 * Puts a few advance orders into the demo's back office, with dates counted back from the present
 * so that they look recent at each start. The orders are written down briefly, as names and
 * quantities; rowOf fills in the rest from the catalog, and takeOrdersInAdvance numbers and stores
 * them. It first looks at the orders already there and adds none while a recent one is still open.
 */
import { ModuleId } from '@/core/constants/moduleIds';
import type { SaleOrderRow } from '@/features/saleOrders/types';
import type { BackOffice } from '../backOffice';
import { entryKey } from '../routes/configuration';
import type { SaleOrder } from '../routes/saleOrders';
import { PREPAYMENT_PRODUCT, productNamed } from './catalog';

const DAY = 24 * 60 * 60_000;

/**
 * goods and daysAgo are only directions for building the order and aren't stored. All other fields
 * are, and they take the place of the defaults.
 */
interface Order extends Partial<SaleOrder> {
  clientName: string;
  /** Quantity and product, and what the piece costs where that was agreed on. */
  goods: readonly (readonly [quantity: number, name: string, agreed?: number])[];
  /** Before today. */
  daysAgo: number;
}

/**
 * The soup has an agreed price, so its row comes to 12 times 11.5, which is 138; the bread beside
 * it goes at the catalog's price.
 */
const orders: readonly Order[] = [
  {
    clientName: 'Heron Rowing Club',
    goods: [
      [12, 'Creamy salmon soup', 11.5],
      [12, 'Sourdough and brown butter'],
    ],
    information: 'Summer party on the terrace, 18:00. Two guests eat no fish.',
    paidSum: 100,
    daysAgo: 3,
  },
  {
    clientName: 'Aino Virtanen',
    docName: 'SO-1042',
    goods: [
      [2, 'Grilled sirloin 200 g'],
      [2, 'Green salad'],
    ],
    daysAgo: 1,
  },
  {
    clientName: 'Lighthouse School',
    goods: [[30, 'Oysters, half a dozen']],
    information: 'Order by phone',
    hasProhibitedProducts: true,
    daysAgo: 0,
  },
];

/**
 * An agreed price replaces only salePrice and the sum, while plannedPrice keeps the catalog's, so
 * the difference stays visible. An agreed price of 0 counts as agreed. Row ids start at 1 in each
 * order and are unique only within it.
 */
function rowOf([quantity, name, agreed]: Order['goods'][number], index: number): SaleOrderRow {
  const { productId, productName, mainUnit, vat, price = 0 } = productNamed(name);
  const salePrice = agreed ?? price;
  const prices = { salePriceGID: 1, plannedPrice: price, salePrice, sum: quantity * salePrice };
  return { rowId: index + 1, productId, productName, quantity, mainUnit, vat: vat ?? 0, ...prices, discountId: null };
}

/** What the office has taken orders for in the last days. Where all of them are bills already, there are new ones. */
export function takeOrdersInAdvance({ tables }: Pick<BackOffice, 'tables'>, now = Date.now()): void {
  // The module and its prepayment product are set before the check below, so they are in place
  // even when no order is added.
  const moduleId = ModuleId.saleOrdersAndPrePayments;
  tables.put('modules', moduleId, { moduleId, active: true });
  const entry = { section: 'VX4000&&Order', keyword: 'prePayProduct', intValue: PREPAYMENT_PRODUCT };
  tables.put('configuration', entryKey(entry), entry);
  const known = tables.all('saleOrders');
  // Open orders hold back new ones only while they are less than three days old. The rowing club's
  // is dated three days back and so never does; the school's, dated today, does so the longest.
  const isWaiting = known.some((each) => !each.acceptanceDate && now - Date.parse(each.orderDate ?? '') < 3 * DAY);
  if (isWaiting) return;
  // With no orders yet the first numbers are 101, 102 and 103; otherwise they go on from the
  // highest in use.
  const first = Math.max(100, ...known.map(({ orderId }) => orderId)) + 1;
  for (const [index, { goods, daysAgo, ...order }] of orders.entries()) {
    const rows = goods.map(rowOf);
    const [orderDate, today] = [now - daysAgo * DAY, now].map((time) => new Date(time).toISOString());
    tables.put('saleOrders', first + index, {
      orderId: first + index,
      salepointId: 1,
      orderDate,
      dueDate: today,
      deliveryDate: today,
      clientId: null,
      userName: 'Ida Salo',
      totalSum: rows.reduce((sum, row) => sum + row.sum, 0),
      acceptanceDate: null,
      relatedInvoice: null,
      rows,
      ...order,
    });
  }
}
