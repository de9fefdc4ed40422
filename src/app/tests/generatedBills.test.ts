import fc from 'fast-check';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { PaymentTypeId } from '@/core/constants/enums';
import type { Store } from '@/core/store/holder';
import { holdStore } from '@/core/store/holder';
import { precisionRound, roundQuantity } from '@/core/utils/numbers';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { deleteInvoiceRow } from '@/features/billing/operations/deleteRows';
import { submitInvoice } from '@/features/billing/operations/submitInvoice';
import { addRow, addRowWithSides } from '@/features/billing/ordering/operations/addRow';
import {
  decreaseInvoiceRowQuantity,
  handleInvoiceRowChange,
  increaseInvoiceRowQuantity,
} from '@/features/billing/ordering/operations/changeRow';
import { splitInvoiceRow } from '@/features/billing/ordering/operations/splitRow';
import { mergeInvoices } from '@/features/billing/regrouping/operations/mergeInvoices';
import { splitInvoiceByRowsV2, updateInvoiceAfterSplit } from '@/features/billing/regrouping/operations/splitInvoice';
import { createCreditInvoice } from '@/features/billing/reversal/operations/creditInvoice';
import { voidInvoice } from '@/features/billing/reversal/operations/voidInvoice';
import type { ChosenModifier } from '@/features/catalog/types';
import { canCloseInvoice, getToPaySum } from '@/features/invoice/rules/payments';
import { getInvoiceClientIds, getSideRows, isMainRow } from '@/features/invoice/rules/rows';
import { getInvoiceSums } from '@/features/invoice/rules/sums';
import { selectInvoice, selectInvoiceRows, selectSumSettings } from '@/features/invoice/selectors';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { printKitchenReceipt } from '@/features/printing/kitchen/kitchenPrinting';
import type { Shop } from '../testing/smallShop';
import { BEER, BURGER, CHARGE, CHEESE, HAM, openShop, toldToKitchen } from '../testing/smallShop';

const RUNS = { seed: Number(process.env.SEED ?? 1), numRuns: Number(process.env.RUNS ?? 60) };

/** What waiters do, one thing after the other; the numbers say to which bill, row and guest. */
const deeds = fc.array(
  fc.record({
    deed: fc.constantFrom(
      'order',
      'order',
      'order',
      'more',
      'less',
      'share',
      'move',
      'remove',
      'split',
      'merge',
      'print',
      'void',
    ),
    bill: fc.nat(99),
    row: fc.nat(99),
    guest: fc.integer({ min: 1, max: 4 }),
    amount: fc.integer({ min: 1, max: 7 }),
  }),
  { minLength: 1, maxLength: 25 },
);
type Deed = (typeof deeds extends fc.Arbitrary<infer D> ? D : never) extends (infer E)[] ? E : never;

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'], now: Date.UTC(2026, 11, 31, 18) });
});

afterEach(() => {
  holdStore(null);
  vi.useRealTimers();
});

const pick = <T>(list: readonly T[], at: number): T => list[at % list.length] as T;

const side = (id: number, modifierId: number, productId: number, quantity: number): ChosenModifier => ({
  id,
  modifierId,
  productId,
  quantity,
  price: 1.25,
});

class Evening {
  readonly shop: Shop = openShop();
  readonly till: Store = this.shop.till;

  get bills(): Invoice[] {
    return [...this.till.getState().invoices.headers.values()].filter(({ canceled }) => !canceled);
  }

  rows = ({ invoiceNo }: Pick<Invoice, 'invoiceNo'>): InvoiceRow[] =>
    selectInvoiceRows(this.till.getState(), invoiceNo);

  /** What was ordered, and what of it the kitchen has heard or still will, by product. */
  totals() {
    const sums: Record<number, [ordered: number, toKitchen: number]> = {};
    const add = (productId: number, quantity: number, toKitchen: number) => {
      const [a, b] = sums[productId] ?? [0, 0];
      sums[productId] = [roundQuantity(a + quantity), roundQuantity(b + toKitchen)];
    };
    for (const row of this.bills.flatMap(this.rows)) add(row.productId, row.quantity, row.toLogicPrinter);
    for (const [productId, quantity] of toldToKitchen(this.till).flat()) add(productId, 0, quantity);
    delete sums[CHARGE];
    return sums;
  }

  async open(): Promise<number> {
    return this.till.dispatch(addInvoice(null, 11));
  }

  private order(invoiceNo: number, { row, guest, amount }: Deed): void {
    const productId = pick([BEER, BURGER, HAM], row);
    const quantity = productId === HAM ? amount / 8 : amount;
    const price = { [BEER]: 5.35, [BURGER]: 12.9, [HAM]: 23.45 }[productId] as number;
    const base = { invoiceNo, productId, clientId: guest, quantity, toLogicPrinter: quantity, priceClass: 1, vat: 24 };
    const order = { ...base, plannedPrice: price, discountPrice: price, rowStatus: 1, vxUserId: 11 };
    if (productId !== BURGER) this.till.dispatch(addRow(order));
    else {
      const selected = { 1: [side(1, 1, CHEESE, 1)], 2: [side(2, 2, BEER, 2), { id: 3, modifierId: 2, quantity: 1 }] };
      this.till.dispatch(addRowWithSides({ productId }, selected, order));
    }
  }

  /** Whether what was ordered must be the same before and after. */
  async do(deed: Deed): Promise<boolean> {
    const { till, bills } = this;
    const header = pick(bills, deed.bill);
    const rows = this.rows(header);
    const row = pick(
      rows.filter((each) => isMainRow(each) && each.productId !== CHARGE),
      deed.row,
    );
    if (deed.deed === 'order') this.order(header.invoiceNo, deed);
    else if (deed.deed === 'merge') {
      await till.dispatch(mergeInvoices([header.invoiceNo, pick(bills, deed.row).invoiceNo], 11));
      return true;
    }
    if (deed.deed === 'void') {
      till.dispatch(voidInvoice(header, 11));
      await this.open();
    }
    if (!row || deed.deed === 'order' || deed.deed === 'void') return false;
    const guests = Array.from({ length: deed.amount }, (_, at) => deed.guest + at);
    if (deed.deed === 'more') till.dispatch(increaseInvoiceRowQuantity(row));
    else if (deed.deed === 'less') till.dispatch(decreaseInvoiceRowQuantity(row));
    else if (deed.deed === 'share') till.dispatch(splitInvoiceRow(row, guests, { vxUserId: 11 }));
    else if (deed.deed === 'move') till.dispatch(handleInvoiceRowChange(row, 'clientId', deed.guest));
    else if (deed.deed === 'remove') await till.dispatch(deleteInvoiceRow(row));
    else if (deed.deed === 'split') await this.split(header, row, deed);
    else if (deed.deed === 'print') till.dispatch(printKitchenReceipt(header.invoiceNo));
    return deed.deed === 'share' || deed.deed === 'move' || deed.deed === 'split' || deed.deed === 'print';
  }

  private async split(header: Invoice, row: InvoiceRow, { guest, amount }: Deed): Promise<void> {
    const rows = this.rows(header);
    const byGuest = amount % 2 === 0;
    const moving = byGuest ? rows.filter(({ clientId }) => clientId === guest) : [row, ...getSideRows(row.rowId, rows)];
    const invoiceNo = await this.open();
    this.till.dispatch(splitInvoiceByRowsV2(header, moving, invoiceNo, byGuest));
    const ids = moving.map(({ rowId }) => rowId);
    this.till.dispatch(updateInvoiceAfterSplit(header, ids, 11));
  }
}

/** Nothing hangs on a row that isn't there, and no dish offers a side dish that it hasn't. */
function expectFamilies(rows: readonly InvoiceRow[]): void {
  const byId = new Map(rows.map((row) => [row.rowId, row]));
  expect(byId.size).toBe(rows.length);
  for (const row of rows) {
    if (row.masterRowId) expect(byId.has(row.masterRowId)).toBe(true);
    for (const { invoiceRowId } of row.modifiers ?? []) {
      if (invoiceRowId) expect(byId.get(invoiceRowId)?.masterRowId).toBe(row.rowId);
    }
  }
}

async function during(list: readonly Deed[], check: (evening: Evening) => Promise<void> | void): Promise<void> {
  const evening = new Evening();
  await evening.open();
  await evening.open();
  for (const deed of list) {
    const before = evening.totals();
    const isSame = await evening.do(deed);
    const totals = evening.totals();
    if (isSame) expect(totals).toEqual(before);
    for (const [ordered, toKitchen] of Object.values(totals)) expect(toKitchen).toBe(ordered);
    for (const bill of evening.bills) expectFamilies(evening.rows(bill));
    await vi.advanceTimersByTimeAsync(100 * deed.amount);
  }
  await check(evening);
}

const charge = (rows: readonly InvoiceRow[]) =>
  rows
    .filter(({ productId }) => productId !== CHARGE && productId !== HAM)
    .reduce((sum, { quantity, discountPrice }) => sum + (quantity * discountPrice * 12.5) / 100, 0);

/** The bill on the screen, its rows, each guest's part and the back office say the same. */
function expectOneSum({ till, office }: Shop, { invoiceNo }: Invoice): void {
  const state = till.getState();
  const rows = selectInvoiceRows(state, invoiceNo);
  const header = selectInvoice(state, invoiceNo) as Invoice;
  const sumsOf = (some: readonly InvoiceRow[]) => getInvoiceSums(some, selectSumSettings(state));
  const { invoiceSum, invSumWithVat } = sumsOf(rows);
  expect(header.invoiceSum).toBe(invoiceSum);
  const parts = getInvoiceClientIds(rows).map((guest) => rows.filter(({ clientId }) => clientId === guest));
  for (const part of parts) {
    const charged = part.filter(({ productId }) => productId === CHARGE).map(({ plannedPrice }) => plannedPrice);
    const due = roundQuantity(charge(part));
    expect(charged).toEqual(due > 0 ? [due] : []);
  }
  expect(
    precisionRound(
      parts.reduce((sum, part) => sum + sumsOf(part).invSumWithVat, 0),
      2,
    ),
  ).toBe(invSumWithVat);
  const stored = office.tables.get('bills', invoiceNo);
  expect(stored?.header.invoiceSum).toBe(invoiceSum);
  expect(sumsOf(stored?.rows as InvoiceRow[]).invoiceSum).toBe(invoiceSum);
  const paymentSum = getToPaySum(header, 0.05);
  expect(canCloseInvoice(header, 0.05, { paymentType: PaymentTypeId.cash, paymentSum })).toBe(true);
}

test('dishes keep their sides and deposits, and no quantity is lost, whatever waiters do with the rows', async () => {
  const property = fc.asyncProperty(deeds, fc.nat(99), (list, chosen) =>
    during(list, async (evening) => {
      const credited = pick(evening.bills, chosen);
      const rows = evening.rows(credited);
      const closed = rows.map((row) => ({ ...row, hasChildren: getSideRows(row.rowId, rows).length > 0 }));
      const choices = rows.filter((_, at) => (chosen + at) % 3 > 0).map(({ rowId, quantity }) => ({ rowId, quantity }));
      const invoiceNo = await evening.till.dispatch(createCreditInvoice(credited, closed, choices));
      const given = evening.rows({ invoiceNo });
      expect(given.map(({ quantity }) => -quantity)).toEqual(choices.map(({ quantity }) => quantity));
      expectFamilies(given);
    }),
  );
  await fc.assert(property, RUNS);
});

test('a bill costs the same wherever one looks, with discounts, local tax, service charge and coins', async () => {
  const property = fc.asyncProperty(deeds, (list) =>
    during(list, async ({ till, shop, bills, rows }) => {
      for (const bill of bills) if (rows(bill).length > 0) till.dispatch(submitInvoice(bill.invoiceNo));
      await shop.send();
      for (const bill of bills) if (rows(bill).length > 0) expectOneSum(shop, bill);
    }),
  );
  await fc.assert(property, RUNS);
});
