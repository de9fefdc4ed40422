/*
 * Adds generated products, prices, barcodes and open bills to tables that already hold the demo.
 * The bills draw their rows from the demo's prices and the new ones together, so the products have
 * to be made first. Ids, prices and times are computed from running indexes and `now`, without
 * anything random.
 */
import type { Header, Row } from '../bills';
import type { Tables } from '../tables';
import { barcodeOf } from './catalog';
import { menu } from './menu';

export interface Sizes {
  products?: number;
  barcodes?: number;
  /** Bills of cashpoint 1 that are open, spread over the tables. */
  openBills?: number;
  rowsPerBill?: number;
}

const FIRST_PRODUCT = 100_000;
const FIRST_BARCODE = 1_000_000;
const CASHPOINT = 1;
/**
 * Bills count from 1,000,001, since `addBill` adds 1 to the index; row ids start at 1,000,000
 * itself.
 */
const FIRST_NUMBER = CASHPOINT * 1_000_000;

/** Adds to the demo what a chain with a large assortment has on a full evening. */
export function addLargeData(tables: Tables, sizes: Sizes = {}, now = Date.now()): void {
  const { products = 20_000, barcodes = 50_000, openBills = 1_000, rowsPerBill = 20 } = sizes;
  const menuPrices = tables.get('priceClasses', 1);
  // Checked before the first write, so tables without the demo are left as they were.
  if (!menuPrices || !tables.get('cashpoints', CASHPOINT)) throw new Error('Large data goes on top of the demo');
  // A copy collects the new prices; the stored price class changes only with the put after the
  // loop.
  const prices = { ...menuPrices.prices };
  for (let index = 0; index < products; index += 1) {
    const productId = FIRST_PRODUCT + index;
    const group = menu[index % menu.length];
    // Prices climb by 0.10 from 1.00 to 40.90 and start over after 400 products: index 25 costs
    // 3.50.
    prices[productId] = 1 + (index % 400) / 10;
    tables.put('products', productId, {
      productId,
      productName: `${group?.name} no. ${index + 1}`,
      abbrev: '',
      productGroupId: group?.gid ?? 0,
      productNumber: String(productId),
      isActive: true,
      mainUnit: 'pcs',
      productTypeId: 0,
      vat: group?.vat,
    });
  }
  tables.put('priceClasses', 1, { ...menuPrices, prices });
  for (let index = 0; index < barcodes; index += 1) {
    const uniqueText = barcodeOf(FIRST_BARCODE + index);
    // Goes round the new products: 3000 barcodes on 2000 products give the first 1000 a second
    // one. Math.max keeps the divisor above 0, since a remainder by 0 is NaN.
    const productId = FIRST_PRODUCT + (index % Math.max(products, 1));
    tables.put('barcodes', uniqueText, { uniqueText, productId, quantity: 1 });
  }
  // Object keys are strings, so the ids are turned back into numbers.
  const assortment = Object.entries(prices).map(([productId, price]): [number, number] => [Number(productId), price]);
  for (let index = 0; index < openBills; index += 1) addBill(tables, index, rowsPerBill, assortment, now);
}

function addBill(tables: Tables, index: number, size: number, assortment: [number, number][], now: number): void {
  const invoiceNo = FIRST_NUMBER + index + 1;
  // Each bill is opened one second before the previous one.
  const time = new Date(now - index * 1000).toISOString();
  const rows = Array.from({ length: size }, (_, position): Row => {
    // Runs on across bills: with 20 rows each, the bill at index 2 starts at 40. That keeps row
    // ids unique and lets the next bill go on in the assortment where the last one stopped.
    const number = index * size + position;
    // The fallback covers an empty assortment, where the remainder is NaN and nothing is found.
    const [productId, price] = assortment[number % assortment.length] ?? [0, 0];
    const row = plainRow(invoiceNo, FIRST_NUMBER + number, time);
    return { ...row, productId, plannedPrice: price, discountPrice: price };
  });
  const sum = rows.reduce((total, { discountPrice }) => total + discountPrice, 0);
  // Adding decimal prices leaves floating-point tails, so the sum is rounded to whole cents.
  const header = { ...plainHeader(invoiceNo, time), invoiceSum: Math.round(sum * 100) / 100 };
  // The bills go round ten tables: index 0 and index 10 are both at table 1.
  tables.put('bills', invoiceNo, {
    header: { ...header, tableId: String(1 + (index % 10)) },
    rows,
    salepointId: 1,
    cashpointId: CASHPOINT,
    removedRows: {},
    cancelledPayments: {},
  });
}

/**
 * `addBill` sets the product and both prices over the zeros given here.
 */
const plainRow = (invoiceNo: number, rowId: number, time: string): Row => ({
  rowId,
  invoiceNo,
  productId: 0,
  quantity: 1,
  plannedPrice: 0,
  discountPrice: 0,
  clientId: 1,
  specialWish: null,
  mealCourse: 1,
  vat: 25.5,
  toLogicPrinter: 0,
  rowStatus: 0,
  addedTime: time,
  lastUpdateTime: time,
  discountEnabled: true,
  bonus: 0,
  bonusDiscount: 0,
  voucherNo: '',
  modifiers: [],
  editableDiscountValue: -1,
  vxUserId: 11,
  priceClass: 1,
});

/**
 * An open bill on which nothing is paid: closed is null and there are no payments. `addBill` fills
 * in the sum and the table.
 */
const plainHeader = (invoiceNo: number, time: string): Header => ({
  invoiceNo,
  invoiceSum: 0,
  paid: 0,
  currency: 'EUR',
  tableId: null,
  feature: '',
  opened: time,
  closed: null,
  invoiceDineMode: 0,
  payments: [],
  manualDiscounts: [],
  discount1: 0,
  editableDiscountValue: null,
  sendToEmail: false,
  clientEmail: '',
  clientCardId: null,
  transferClientId: null,
  clientName: '',
  vxUserId: 11,
  creatorId: 11,
  canceled: false,
  clientCount: 2,
  shift: 0,
  posShift: 0,
  referenceNo: '',
  lastUpdateTime: time,
  isShared: null,
  customInfo1: '',
  customInfo2: '',
  statistics: {},
  invoiceMode: 0,
});
