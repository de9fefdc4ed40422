/*
 * Plays the guests who order on the web and the platforms that deliver. openWebShop switches on
 * the modules and settings, and letGuestsOrder starts timers that keep calling orderOnTheWeb and
 * sendCouriers. An order is stored twice over, as a bill with rows and as a web order that refers
 * to it by number, and then announced to the tills of its salepoint. The timers share nothing but
 * the tables: the delivery status there decides whether a new order comes and whether a courier is
 * sent.
 */
import { ModuleId } from '@/core/constants/moduleIds';
import { initialInvoice, initialRow } from '@/features/invoice/rules/initialRecords';
import type { InvoiceRow } from '@/features/invoice/types';
import type { BackOffice } from '../backOffice';
import type { Bill } from '../bills';
import { billWithRows } from '../bills';
import { cashpointsOf } from '../cashpoints';
import { entryKey, POS } from '../routes/configuration';
import { orderWithSummary } from '../routes/webOrders';
import { productNamed } from './catalog';

const [BOLT, WOLT] = [3, 5];
const [TAKE_AWAY, DELIVERY] = [1, 2];
/**
 * The payment type for what the guest paid while ordering.
 */
const PAID_IN_WEB = 12;
/**
 * A deliveryStatus. New orders start at 0, and couriers are sent only to those that have reached
 * this one.
 */
const IN_PREPARATION = 1;
/** Bills of web orders have numbers of no cashpoint. */
const FIRST_BILL = 500;
const MINUTE = 60_000;

/**
 * The dish and each topping are looked up in the catalog by name, and each becomes a row of its
 * own on the bill.
 */
interface Dish {
  name: string;
  toppings?: readonly string[];
  wish?: string;
}

/**
 * Apart from dishes and isPaid, the fields go into the stored order as they are.
 */
interface Wish {
  clientName: string;
  deliveryPlatform: number;
  deliveryType: number;
  dishes: readonly Dish[];
  isPaid: boolean;
}

/**
 * The orders take turns by number: 1 % 2 is 1, so the very first is Oskar's, the second Maija's,
 * and so on. Between them they cover both cases, paid and unpaid, delivery and take away. Only
 * Maija's ever gets a courier.
 */
const wishes: readonly Wish[] = [
  {
    clientName: 'Maija',
    deliveryPlatform: WOLT as number,
    deliveryType: DELIVERY as number,
    dishes: [{ name: 'Grilled sirloin 200 g' }, { name: 'Green salad' }],
    isPaid: true,
  },
  {
    clientName: 'Oskar',
    deliveryPlatform: BOLT as number,
    deliveryType: TAKE_AWAY as number,
    dishes: [{ name: 'Cheeseburger', toppings: ['Bacon'], wish: 'No onions' }],
    isPaid: false,
  },
];

const CHANNELS = ['Talabat', 'Deliveroo'].map((aggregator) => ({ aggregator, online: true }));

/** The shop takes orders from the web, from its tables, and from platforms with couriers. */
export function openWebShop({ tables }: Pick<BackOffice, 'tables'>): void {
  // All that is stored here has a fixed key, so opening the shop again writes the same records
  // instead of adding more.
  for (const moduleId of [ModuleId.webSale, ModuleId.onlineMenus]) {
    tables.put('modules', moduleId, { moduleId, active: true });
  }
  const channels = 'UrbanPiper/StoreStatuses';
  tables.put('fixedAnswers', channels, { path: channels, data: CHANNELS });
  const path = 'Config/Integrations';
  const data = [BOLT, WOLT].map((deliveryPlatform) => ({ deliveryPlatform, active: true }));
  tables.put('fixedAnswers', path, { path, data });
  for (const integrator of [1, 2]) tables.put('integratorStatuses', integrator, { integrator, active: true });
  const sound = { section: POS, keyword: 'webOrderNotificationSound', booleanValue: true };
  tables.put('configuration', entryKey(sound), sound);
}

/** A guest orders at the first sale point, and all its tills hear of it. */
export function orderOnTheWeb({ tables, tell }: Pick<BackOffice, 'tables' | 'tell'>, now = Date.now()): void {
  // One past the highest number so far; the 0 makes the first order number 1 when there are none.
  const orderId = Math.max(0, ...tables.all('webOrders').map((order) => order.orderId)) + 1;
  const { dishes, isPaid, ...guest } = wishes[orderId % wishes.length] as Wish;
  const invoiceNo = FIRST_BILL + orderId;
  const added = new Date(now).toISOString();
  const rows: InvoiceRow[] = [];
  // Adds a row to the bill and gives its id, which toppings need to point to their dish. The
  // fields passed in come last and win over the defaults.
  const put = (name: string, fields: Partial<InvoiceRow>): number => {
    // The length is read before the row is added, so order 1, with bill 501, has rows 50100, 50101
    // and so on. This leaves room for 100 rows; more would run into the numbers of the next bill.
    const rowId = invoiceNo * 100 + rows.length;
    const { productId, vat, price = 0 } = productNamed(name);
    const ordered = { quantity: 1, vat: vat ?? 0, plannedPrice: price, discountPrice: price, addedTime: added };
    rows.push({ ...initialRow(), invoiceNo, rowId, productId, ...ordered, ...fields });
    return rowId;
  };
  for (const { name, toppings = [], wish } of dishes) {
    // The dish has to come before its toppings, as they carry its row id. For Oskar the
    // cheeseburger is row 50100 with hasSides set, and the bacon is 50101 with 50100 as its
    // masterRowId.
    const masterRowId = put(name, { hasSides: toppings.length > 0, specialWish: wish ? [wish] : null });
    for (const topping of toppings) put(topping, { masterRowId });
  }
  // Prices are added up without quantities, which holds only as long as each row has a quantity of
  // 1, as put gives it.
  const invoiceSum = rows.reduce((sum, { plannedPrice }) => sum + plannedPrice, 0);
  const payment = { rowId: 1, invoiceNo, paymentType: PAID_IN_WEB, paymentSum: invoiceSum, fromWeb: true };
  // An unpaid bill keeps the payments and the paid sum that initialInvoice gave it; a paid one is
  // covered in full by a single payment.
  const header = {
    ...initialInvoice(),
    invoiceNo,
    invoiceSum,
    opened: added,
    lastUpdateTime: added,
    invoiceDineMode: guest.deliveryType,
    ...(isPaid ? { payments: [payment], paid: invoiceSum } : {}),
  };
  const bill = { header, rows, salepointId: 1, cashpointId: 0, removedRows: {}, cancelledPayments: {} };
  tables.put('bills', invoiceNo, bill as unknown as Bill);
  const deliveryTime = new Date(now + 25 * MINUTE).toISOString();
  // Carries only the number of the bill, so the bill is stored first. Status 0 marks it as new,
  // which is what letGuestsOrder counts.
  const order = { orderId, invoice: invoiceNo, deliveryStatus: 0, salepointId: 1, added, deliveryTime, ...guest };
  tables.put('webOrders', orderId, order);
  // The rows travel with the message only; the stored order stays without them.
  const invoiceWithRows = billWithRows(tables, bill as unknown as Bill);
  tell({ event: 'SharedOrder', action: 'Insert', content: { ...order, invoiceWithRows } }, cashpointsOf(tables, 1));
}

/** A platform finds somebody for each order that the kitchen has in hand, and its tills hear of it. */
function sendCouriers({ tables, tell }: Pick<BackOffice, 'tables' | 'tell'>, now = Date.now()): void {
  const courier = {
    courierName: 'Kim',
    courierPhone: '010 555 0177',
    estimatedArrival: new Date(now + 15 * MINUTE).toISOString(),
  };
  for (const order of tables.all('webOrders')) {
    // The check for a courier makes sure that an order gets one only once, however often the timer
    // comes round.
    if (order.deliveryStatus !== IN_PREPARATION || order.deliveryType !== DELIVERY || order.courier) continue;
    // What put returns goes straight into the message, so the tills hear of the order with its
    // courier.
    const content = orderWithSummary(tables, tables.put('webOrders', order.orderId, { ...order, courier }));
    tell({ event: 'SharedOrder', action: 'Update', content }, cashpointsOf(tables, order.salepointId));
  }
}

/** Guests who order now and then, as long as the demo runs. */
export function letGuestsOrder(office: Pick<BackOffice, 'tables' | 'tell'>, every = 4 * MINUTE): void {
  // Used for the first order as well as for the timer, so the limit holds for both: with three
  // orders still at status 0, none is added until one of them moves on.
  const order = () => {
    // Nobody at the counter: the orders would only pile up.
    if (office.tables.all('webOrders').filter(({ deliveryStatus }) => deliveryStatus === 0).length < 3) {
      orderOnTheWeb(office);
    }
  };
  // The timer fires only after its first interval, so one order is placed right away.
  order();
  setInterval(order, every).unref();
  // Looks twice a minute, so a delivery gets its courier at most about half a minute after the
  // kitchen has taken it on. Like the timer above it is unref'd, so neither keeps the process
  // running by itself.
  setInterval(() => sendCouriers(office), MINUTE / 2).unref();
}
