import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { PosAction } from '@/core/constants/posActions';
import type { AnyAction } from '@/core/store/actions';
import type { ThunkAction } from '@/core/store/thunk';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { deleteInvoiceRow } from '@/features/billing/operations/deleteRows';
import { submitInvoiceByIndex } from '@/features/billing/operations/sendInvoice';
import { submitInvoice } from '@/features/billing/operations/submitInvoice';
import { addRow, addRowWithSides } from '@/features/billing/ordering/operations/addRow';
import { activeInvoice } from '@/features/invoice/activeInvoiceStore';
import { getInvoiceSums } from '@/features/invoice/rules/sums';
import { selectInvoice, selectInvoiceRows, selectSumSettings } from '@/features/invoice/selectors';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { printTempBills } from '@/features/invoicePage/tempBills/printTempBills';
import { orderedRow } from '../testing/orderedRow';
import type { Shop } from '../testing/smallShop';
import { BEER, BOTTLE, BURGER, CHEESE, closeShop, HAM, openShop } from '../testing/smallShop';

const ADA = 11;

let shop: Shop;
let bill: number;

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'], now: Date.UTC(2026, 11, 31, 18) });
  shop = openShop();
  // Without a service charge only what is ordered stands on the bill.
  shop.till.dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data: {}, statisticsConfig: [] });
  bill = await run(addInvoice('5', ADA));
});

afterEach(() => {
  closeShop();
  vi.useRealTimers();
});

const run = <R>(action: ThunkAction<R>): R => shop.till.dispatch(action);
const state = () => shop.till.getState();
const header = (invoiceNo = bill) => selectInvoice(state(), invoiceNo) as Invoice;
const rows = (invoiceNo = bill) => selectInvoiceRows(state(), invoiceNo);
const row = (product: number) => rows().find(({ productId }) => productId === product) as InvoiceRow;
const atOffice = () => shop.office.tables.get('bills', bill);
const productsOf = (some: readonly Pick<InvoiceRow, 'productId'>[] = []) => some.map(({ productId }) => productId);
const send = () => run(submitInvoiceByIndex(bill));

const dish = (productId: number, invoiceNo = bill) => orderedRow(invoiceNo, productId);

describe('the discounts of a bill are worked out', () => {
  const isPriced = (invoiceNo: number) => rows(invoiceNo).every(({ discountPrice }) => discountPrice < 8);
  const { advanceTimersByTime: pass } = vi;

  test('half a second after the first of many presses, each bill by itself', async () => {
    const other = await run(addInvoice('6', ADA));
    const timers = vi.getTimerCount();
    for (let press = 0; press < 4; press += 1) {
      run(addRow(dish(HAM)));
      pass(100);
    }
    run(addRow(dish(HAM, other)));
    expect(vi.getTimerCount() - timers).toBe(2);
    pass(99);
    expect([isPriced(bill), isPriced(other)]).toEqual([false, false]);
    pass(1);
    expect([isPriced(bill), isPriced(other)]).toEqual([true, false]);
    expect(activeInvoice().sumCalculationInProgress).toBe(true);
    pass(400);
    expect(isPriced(other)).toBe(true);
    expect(activeInvoice().sumCalculationInProgress).toBe(false);
  });

  test('at once when the bill is sent, and those of the others in their time', async () => {
    const other = await run(addInvoice('6', ADA));
    run(addRow(dish(HAM)));
    run(addRow(dish(HAM, other)));
    run(submitInvoice(bill));
    expect([isPriced(bill), isPriced(other)]).toEqual([true, false]);
    expect(activeInvoice().awaitingDiscounts).toEqual([other]);
    await shop.send();
    expect(atOffice()).toMatchObject({ header: { invoiceSum: header().invoiceSum }, rows: [{ discountPrice: 7.44 }] });
    pass(500);
    expect([isPriced(other), header().own.isEdited]).toEqual([true, false]);
  });

  test('before the guests read it on paper', async () => {
    run(addRow(dish(HAM)));
    await run(printTempBills(bill));
    expect(isPriced(bill)).toBe(true);
  });

  test.each([
    ['stays as it was sent', 'is the same', [], false],
    ['has to go again', 'has changed', [1], true],
  ])(
    'after rows were taken off at the back office, and the bill %s when its price %s',
    async (_, __, gone, isEdited) => {
      run(addRow(dish(HAM)));
      run(addRow(dish(BURGER)));
      run(submitInvoice(bill));
      await send();
      await run(deleteInvoiceRow(row(BURGER)));
      run(submitInvoice(bill));
      await send();
      expect([activeInvoice().awaitingDiscounts, header().own.isEdited]).toEqual([[bill], false]);
      shop.till.dispatch({ type: 'DELETE/Discounts', data: gone });
      pass(500);
      expect(header()).toMatchObject({ own: { isEdited, rowsEdited: isEdited } });
    },
  );

  test.each<[string, number, AnyAction]>([
    ['the waiter logs out', 0, { type: 'LOG_OUT' }],
    ['another till ends the bill', 500, { type: 'Socket/DELETE_INVOICE', payload: { invoiceNo: 1_000_001 } }],
  ])('no more once %s, and the next bill may be paid', (_, wait, end) => {
    run(addRow(dish(HAM)));
    shop.till.dispatch(end);
    pass(wait);
    expect(activeInvoice()).toMatchObject({ sumCalculationInProgress: false, awaitingDiscounts: [] });
  });
});

describe('a row that is taken off', () => {
  /** A burger with cheese, whose deposit is for two bottles, and a beer with its own. */
  function orderAll(): void {
    const cheese = { id: 7, modifierId: 1, productId: CHEESE, quantity: 1, price: 1 };
    run(addRowWithSides({ productId: BURGER }, { 1: [cheese] }, dish(BURGER)));
    run(addRow(dish(BEER)));
    expect(productsOf(rows())).toEqual([BURGER, CHEESE, BOTTLE, BEER, BOTTLE]);
  }

  describe.each([false, true])('sent before: %s', (isSent) => {
    test.each([
      ['dish', BURGER, [BEER, BOTTLE], undefined],
      ['side dish', CHEESE, [BURGER, BEER, BOTTLE], { modifiers: [], hasSides: false }],
      ['drink', BEER, [BURGER, CHEESE, BOTTLE], { modifiers: [{ productId: CHEESE }], hasSides: true }],
      ['deposit', BOTTLE, [BURGER, CHEESE, BEER, BOTTLE], { modifiers: [{ productId: CHEESE }], hasSides: true }],
    ])('a %s takes along what hangs on it, and the sum', async (_, product, left, burger) => {
      orderAll();
      if (isSent) await send();
      await run(deleteInvoiceRow(row(product)));
      expect(productsOf(rows())).toEqual(left);
      expect(header().invoiceSum).toBe(getInvoiceSums(rows(), selectSumSettings(state())).invoiceSum);
      if (burger) expect(row(BURGER)).toMatchObject(burger);
      await send();
      expect(productsOf(atOffice()?.rows)).toEqual(left);
    });
  });

  test.each([true, false])('is off, and in the audit trail once; the kitchen knew it: %s', async (isKnown) => {
    orderAll();
    run(submitInvoice(bill, false, isKnown));
    await send();
    await run(deleteInvoiceRow(row(BURGER)));
    expect(productsOf(rows())).toEqual([BEER, BOTTLE]);
    const deletions = state().logs.list.filter(({ description }) => /^(Row deletion|Deleting)/.test(description ?? ''));
    expect(deletions.map(({ productId }) => productId)).toEqual([BURGER, CHEESE, BOTTLE]);
  });

  test('goes with the reason that the waiter gave', async () => {
    run(addRow(dish(BURGER)));
    await send();
    await run(deleteInvoiceRow({ ...row(BURGER), deleteComment: 'Cold' }));
    const handle = vi.spyOn(shop.office, 'handle');
    await send();
    const bodies = handle.mock.calls.flatMap(([{ url, body }]) => (url === 'Invoices/DeleteInvoiceRow' ? [body] : []));
    expect(bodies).toMatchObject([[{ productId: BURGER, deleteComment: 'Cold' }]]);
  });

  test.each([
    ['already at', true],
    ['just on its way to', false],
  ])('goes once after two presses, also where it was %s the back office', async (_, isSent) => {
    run(addRow(dish(BURGER)));
    run(addRow(dish(HAM)));
    const sending = send();
    if (isSent) await sending;
    const ham = row(HAM);
    await Promise.all([run(deleteInvoiceRow(ham)), run(deleteInvoiceRow(ham))]);
    await sending;
    expect(productsOf(atOffice()?.rows)).toEqual([BURGER, HAM]);
    await send();
    expect(productsOf(atOffice()?.rows)).toEqual([BURGER]);
    expect(state().logs.list.filter(({ actionCode }) => actionCode === PosAction.deletingRow)).toHaveLength(1);
  });
});
