// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setHostApi } from '@/core/platform/hostApi';
import type { ThunkAction } from '@/core/store/thunk';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { decrementInvoiceCounter } from '@/features/billing/operations/rollBack';
import { loadInitialCounters } from '@/features/counters/operations/invoiceNumbers';
import { takePaymentId, takeRowIds } from '@/features/counters/operations/rowIds';
import { keepUsedNumbers } from '@/features/counters/operations/usedNumbers';
import { selectInvoice } from '@/features/invoice/selectors';
import type { UsedNumbers } from '../../../desktop/bridge/records';
import type { Shop } from '../testing/smallShop';
import { closeShop, openShop } from '../testing/smallShop';

let shop: Shop;
/** What the host's file says. */
let file: UsedNumbers | null;

const run = <R>(action: ThunkAction<R>): R => shop.till.dispatch(action);
const newBill = () => run(addInvoice(null, 11));

beforeEach(() => {
  file = null;
  const device = {
    readUsedNumbers: async () => file,
    keepUsedNumbers: async (numbers: UsedNumbers) => {
      file = numbers;
    },
  };
  setHostApi({ device } as unknown as Parameters<typeof setHostApi>[0]);
  shop = openShop();
});
afterEach(() => {
  closeShop();
  setHostApi(undefined);
});

test('a till whose storage has taken nothing for a while gives out no number twice', async () => {
  await run(keepUsedNumbers());
  const used = [await newBill(), await newBill(), run(takeRowIds(3)), run(takePaymentId())];
  await vi.waitFor(() => expect(file).toEqual({ invoiceNo: 1_000_003, invoiceRowId: 1_000_003, paymentId: 1_000_001 }));
  // The next start finds what was kept before all that.
  shop = openShop();
  await run(keepUsedNumbers());
  expect([await newBill(), run(takeRowIds()), run(takePaymentId())]).toEqual([1_000_003, 1_000_003, 1_000_001]);
  expect(used).toEqual([1_000_001, 1_000_002, 1_000_000, 1_000_000]);
});

test('the number of a bill that was given up goes to the next one', async () => {
  await run(keepUsedNumbers());
  const invoiceNo = await newBill();
  await run(decrementInvoiceCounter(selectInvoice(shop.till.getState(), invoiceNo)));
  expect(await newBill()).toBe(invoiceNo);
});

test.each<[string, UsedNumbers]>([
  ['another cashpoint', { invoiceNo: 2_000_050, invoiceRowId: 2_000_050, paymentId: 2_000_050 }],
  ['before the ids began anew', { invoiceNo: 1_000_001, invoiceRowId: 1_980_000, paymentId: null }],
])('numbers of %s count for nothing', async (_, kept) => {
  file = kept;
  shop.till.dispatch({ type: 'Counters/SET_ROW_ID_COUNTER', invoiceRowId: 1_000_007 });
  await run(keepUsedNumbers());
  expect([await newBill(), run(takeRowIds())]).toEqual([1_000_001, 1_000_007]);
});

test.each([
  [null, 1_000_001],
  [0, 1_000_001],
  [1_000_000, 1_000_001],
  [1_000_040, 1_000_041],
])('where the back office names %s as the last bill of a cashpoint, the next one is %i', async (last, next) => {
  shop.till.dispatch({ type: 'Counters/GO_ON_AT', numbers: { invoiceNo: null } });
  shop.answerInstead('Cashpoint/Counters', { data: { invoiceNo: last, shiftNo: null } });
  await run(loadInitialCounters());
  expect(await newBill()).toBe(next);
});
