/*
 * Two tills of one shop change the same bill, and the tests check which discounts, rows and header
 * fields remain once both have sent their changes. Both tests run on one shop started beforehand
 * and add a bill of their own to it. A change is written as a deed, which gets a till and a bill
 * number and yields a thunk; a helper dispatches it, submits the bill and, with a line, waits
 * until nothing is left to send. The first test lets both tills work offline and reconnects them
 * in turn, the second plays a late message from the office to a till that has already overwritten
 * what it tells.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import type { TillStore } from '@/core/store/createTillStore';
import type { ThunkAction } from '@/core/store/thunk';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { changeInvoice } from '@/features/billing/operations/changeInvoice';
import { handleInvoiceChange } from '@/features/billing/operations/hubMessages';
import { loadInvoices } from '@/features/billing/operations/loadInvoices';
import { giveDiscount, giveRowDiscount } from '@/features/billing/operations/manualDiscounts';
import { submitInvoice } from '@/features/billing/operations/submitInvoice';
import { addRow } from '@/features/billing/ordering/operations/addRow';
import type { Discount } from '@/features/discounts/types';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice, InvoiceRow, ServerInvoice } from '@/features/invoice/types';
import { productNamed } from '../../../backoffice/demo/catalog';
import { orderedRow } from '../testing/orderedRow';
import type { Shop } from '../testing/wholeTills';
import { ADA, startShop } from '../testing/wholeTills';

/** By their numbers in the demo. */
const STAFF = 1;
/**
 * The percentage or sum for this discount and the next comes with the deed, whereas the staff
 * price and the free row are given without a value.
 */
const UP_TO_HALF = 2;
const AMOUNT = 3;
const ROW_FREE = 4;

const [BAR, TERRACE] = [1, 2];

/**
 * The shop outlives the single tests, so bills, discounts and the online status of the tills carry
 * over; a test must work on a bill it has added itself.
 */
let shop: Shop;

beforeAll(async () => {
  shop = await startShop();
  // On the terrace the guests pay for being served, too.
  shop.office.tables.remove('configuration', 'POS/servicetaxproductid/2');
});
afterAll(() => shop.stop());

/**
 * The till is passed in so that a deed looks up discounts and rows in that till's own state at the
 * moment it is carried out. The thunk still has to be dispatched on the same till.
 */
type Deed = (till: TillStore, bill: number) => ThunkAction<unknown>;

/**
 * The cast holds as long as the till has loaded its discounts and the id is among them.
 */
const discount = ({ getState }: TillStore, id: number) =>
  getState().discounts.discounts.find(({ discountId }) => discountId === id) as Discount;
const salad = (bill: number) => orderedRow(bill, productNamed('Green salad').productId);

const percentOff =
  (percent: number): Deed =>
  (till, bill) =>
    giveDiscount(bill, discount(till, UP_TO_HALF), percent);
const moneyOff =
  (sum: number): Deed =>
  (till, bill) =>
    giveDiscount(bill, discount(till, AMOUNT), sum);
const staffPrice: Deed = (till, bill) => giveDiscount(bill, discount(till, STAFF));
/**
 * Takes the first row as this till sees it, so the bill needs at least one row there.
 */
const firstFree: Deed = (till, bill) =>
  giveRowDiscount(selectInvoiceRows(till.getState(), bill)[0] as InvoiceRow, discount(till, ROW_FREE));
const oneMore: Deed = (_till, bill) => addRow(salad(bill));

/** Somebody does something to the bill and leaves it; without a line it has to wait. */
async function change(cashpointId: number, bill: number, deed: Deed, online = true): Promise<void> {
  const till = await shop.workAt(cashpointId);
  till.dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online } });
  // With a line the till first fetches what the other one has sent, so the deed builds on the
  // newest bill. Without one it works on what it last loaded, and the two tills drift apart.
  if (online) await till.dispatch(loadInvoices());
  till.dispatch(deed(till, bill));
  till.dispatch(submitInvoice(bill));
  if (online) await allArrived(till);
}

/**
 * Asks again until the outbox is empty and rejects if that takes too long. Offline it would wait
 * in vain, which is why changes made without a line skip it.
 */
const allArrived = ({ getState }: TillStore) => vi.waitFor(() => expect(getState().offline.outbox).toEqual([]));

/** The line is back; gives what the bill costs there in the end. */
async function reconnect(cashpointId: number): Promise<void> {
  const till = await shop.workAt(cashpointId);
  till.dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online: true } });
  await allArrived(till);
}

async function sumAt(cashpointId: number, bill: number): Promise<number | undefined> {
  const till = await shop.workAt(cashpointId);
  await till.dispatch(loadInvoices());
  // The sum is read after the outbox has emptied, so that it isn't taken while this till still has
  // something to send.
  await allArrived(till);
  return selectInvoice(till.getState(), bill)?.invoiceSum;
}

// The bill starts with four salads, 32.00. One more makes 40.00: of two discounts in turn the
// later one counts, so 20 % off gives 32 and 10.00 off gives 30. Half off six salads is 48.00 / 2
// = 24, and with one of five free it is (40.00 - 8.00) / 2 = 16.
test.each<[string, before: Deed, bar: Deed, terrace: Deed, sum: number]>([
  [
    '15 % becomes 10.00 off, and then the staff price comes on top of the 15 %',
    percentOff(15),
    moneyOff(10),
    staffPrice,
    22.4,
  ],
  ['10.00 off, then 20 % off', oneMore, moneyOff(10), percentOff(20), 32],
  ['20 % off, then 10.00 off', oneMore, percentOff(20), moneyOff(10), 30],
  ['half off, and one more salad', oneMore, percentOff(50), oneMore, 24],
  ['half off, and a salad that is free', oneMore, percentOff(50), firstFree, 16],
])(
  'two tills without a line to each other change what salads at 8.00 cost: %s',
  async (_, before, atBar, atTerrace, sum) => {
    const bar = await shop.workAt(BAR);
    const bill = await bar.dispatch(addInvoice('5', ADA));
    for (let count = 1; count <= 4; count += 1) bar.dispatch(addRow(salad(bill)));
    await change(BAR, bill, before);
    // The terrace has to know the bill before the line goes, because its offline change doesn't
    // load anything.
    await (await shop.workAt(TERRACE)).dispatch(loadInvoices());
    await change(BAR, bill, atBar, false);
    await change(TERRACE, bill, atTerrace, false);
    // The bar sends first, so the terrace's change meets a bill at the office that the bar has
    // already changed.
    await reconnect(BAR);
    await reconnect(TERRACE);
    // Both tills are asked, since the same sum on both shows that they ended with one view of the
    // bill.
    expect([await sumAt(BAR, bill), await sumAt(TERRACE, bill)]).toEqual([sum, sum]);
  },
);

test.each<[string, Deed, Partial<Invoice>]>([
  ['a table', (_till, bill) => changeInvoice({ tableId: '9' }, bill), { tableId: '9' }],
  ['the staff price', staffPrice, { manualDiscounts: [STAFF] }],
])('%s given on the terrace holds, though the bar wrote over it before it heard of that', async (_, given, there) => {
  const bar = await shop.workAt(BAR);
  const bill = await bar.dispatch(addInvoice('5', ADA));
  // A function, because the header is read at several moments: after the terrace's change, after
  // the bar's overwriting and at the end.
  const atOffice = () => shop.office.tables.get('bills', bill)?.header;
  await change(BAR, bill, oneMore);
  await change(TERRACE, bill, given);
  const late = atOffice() as ServerInvoice;
  await shop.workAt(BAR);
  // The bar hasn't loaded the bill since the terrace changed it, so what it submits comes from its
  // older view, and the terrace's value is gone from the office for the moment.
  bar.dispatch(changeInvoice({ clientCount: 3 }, bill));
  bar.dispatch(submitInvoice(bill));
  await allArrived(bar);
  expect(atOffice()).not.toMatchObject(there);
  // Only now does the bar hear of the terrace's change, with the header kept from before the
  // overwriting. It has to take over the table or discount, keep its own count of 3 guests and
  // send the two together.
  bar.dispatch(handleInvoiceChange({ action: 'Update', content: late }) as ThunkAction);
  await allArrived(bar);
  expect(atOffice()).toMatchObject({ ...there, clientCount: 3 });
});
