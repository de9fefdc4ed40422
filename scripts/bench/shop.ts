/*
 * Builds the kept state of a till with a user, open bills and a product list from two counts
 * alone; nothing here depends on chance or the clock. `shopOf` puts the parts together: heads and
 * rows pass through `headFromDisk` and `rowFromDisk` on their way in, and both are keyed by the
 * same run of bill numbers. Row ids run on from bill to bill, 1 to 20 on the first and 21 to 40 on
 * the second.
 */
import type { KeptState } from '@/core/store/entries';
import { headFromDisk, rowFromDisk } from '@/features/invoice/rules/wire';

/** A shop that has been busy: open bills of twenty rows each, and products to sell. */
export interface ShopSize {
  bills: number;
  products: number;
}

/**
 * Also the value of the `invoiceRowId` counter, which lies above the row ids in use: 1,000 bills
 * take them up to 20,000.
 */
export const FIRST_BILL = 5_000_000;
const ROWS = 20;
const TIME = '2025-06-06T20:15:00.000+03:00';

const byNumber = <T>(count: number, first: number, make: (number: number) => T): Record<number, T> =>
  Object.fromEntries(Array.from({ length: count }, (_, at) => [first + at, make(first + at)]));

/**
 * Bills are kept in a `Map`, unlike the products, which `byNumber` puts into a plain object.
 */
const billsOf = <T>(count: number, make: (invoiceNo: number) => T): ReadonlyMap<number, T> =>
  new Map(Array.from({ length: count }, (_, at) => [FIRST_BILL + at, make(FIRST_BILL + at)]));

/**
 * The sum fits the rows: 20 of them at 4.32 make 86.4. A change to `ROWS` or to the price in
 * `rowOf` has to be carried over here. Tables repeat after 40 bills.
 */
const billOf = (invoiceNo: number) => ({
  invoiceNo,
  invoiceSum: 86.4,
  paid: 0,
  currency: 'EUR',
  tableId: String(invoiceNo % 40),
  opened: TIME,
  closed: null,
  currentlyOpenedInPos: '',
  payments: [],
  manualDiscounts: [],
  clientName: '',
  vxUserId: 12,
  creatorId: 12,
  clientCount: 2,
  shift: 4000,
  posShift: 3999,
  lastUpdateTime: TIME,
  statistics: {},
  fetching: false,
  isEdited: false,
  synced: true,
  sent: TIME,
});

export const rowOf = (invoiceNo: number, rowId: number) => ({
  rowId,
  invoiceNo,
  productId: rowId % 500,
  quantity: 1,
  plannedPrice: 4.32,
  discountPrice: 4.32,
  clientId: 1,
  specialWish: ['without onions'],
  mealCourse: 1,
  vat: 22,
  toLogicPrinter: 0,
  rowStatus: 3,
  addedTime: TIME,
  lastUpdateTime: TIME,
  discountEnabled: true,
  voucherNo: '',
  modifiers: [],
  editableDiscountValue: -1,
  vxUserId: 12,
  priceClass: 1,
  isEdited: false,
  fetching: false,
  synced: true,
});

/**
 * The product number is text, 10,000 above the id: product 7 has `10007`.
 */
const productOf = (productId: number) => ({
  productId,
  productName: `Product ${productId}`,
  productOriginalName: `Product number ${productId} in full`,
  productGroupId: productId % 60,
  productNumber: String(10_000 + productId),
  isActive: true,
  mainUnit: 'pc',
  productTypeId: 0,
  vat: 22,
});

const FAR_AWAY = 4_000_000_000;

/** A till at which somebody can log in. */
const atWork: KeptState = {
  auth: { user: { cashpointId: 1, refresh: { exp: FAR_AWAY } }, waiterHistory: [] },
  cashpoint: { assigned: { cashpointId: 1 } },
  dataSync: { dataLoaded: true, maxRowVer: 1 },
  user: {
    users: Array.from({ length: 20 }, (_, at) => ({ vxUserId: at + 1, firstName: `Waiter ${at + 1}`, userGid: 1 })),
    groups: [{ userGroupId: 1, posRights: { Login: true } }],
  },
};

/** As the till's store holds it. */
export const shopOf = ({ bills, products }: ShopSize): KeptState => ({
  ...atWork,
  counters: { invoiceRowId: FIRST_BILL },
  invoices: { headers: billsOf(bills, (invoiceNo) => headFromDisk(billOf(invoiceNo))) },
  invoiceRows: {
    list: billsOf(bills, (invoiceNo) =>
      Array.from({ length: ROWS }, (_, at) => rowFromDisk(rowOf(invoiceNo, (invoiceNo - FIRST_BILL) * ROWS + at + 1))),
    ),
  },
  products: {
    products: byNumber(products, 1, productOf),
    productIdsInOrder: Array.from({ length: products }, (_, at) => at + 1),
  },
});
