/*
 * Checks what a partner's guest gets when their code is scanned at the till, and that a refused
 * code leaves the prices as they were. One shop and one till serve all the tests, while each test
 * gets a fresh bill with a single salad at 40. A test scans, runs the discounts that are waiting,
 * and then reads the sum from the till's state.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import type { TillStore } from '@/core/store/createTillStore';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { runWaitingDiscounts } from '@/features/billing/operations/discountRuns';
import { giveDiscount } from '@/features/billing/operations/manualDiscounts';
import { addRow } from '@/features/billing/ordering/operations/addRow';
import { loadForusCRMStatus } from '@/features/crm/partnerApp/checkIns';
import { handleForusClientScanned } from '@/features/crm/partnerApp/handleForusClientScanned';
import { partnerPercentage } from '@/features/crm/partnerApp/partnerDiscount';
import type { Discount } from '@/features/discounts/types';
import { selectInvoice } from '@/features/invoice/selectors';
import { productNamed } from '../../../backoffice/demo/catalog';
import { orderedRow } from '../testing/orderedRow';
import type { Shop } from '../testing/wholeTills';
import { ADA, startShop } from '../testing/wholeTills';

let shop: Shop;
let till: TillStore;
let bill: number;

const scan = (code: string) => till.dispatch(handleForusClientScanned(code, { invoiceNo: bill }));
const header = () => selectInvoice(till.getState(), bill);
/**
 * Discounts wait until they are run, so the sum is read only after that; otherwise it could still
 * be the one from before the scan.
 */
const sum = () => {
  till.dispatch(runWaitingDiscounts(bill));
  return header()?.invoiceSum;
};
const discount = (id: number) =>
  till.getState().discounts.discounts.find(({ discountId }) => discountId === id) as Discount;

beforeAll(async () => {
  shop = await startShop();
  till = await shop.workAt(1);
});
afterAll(() => shop.stop());
beforeEach(async () => {
  bill = await till.dispatch(addInvoice(null, ADA));
  const { productId } = productNamed('Green salad');
  till.dispatch(addRow(orderedRow(bill, productId, { plannedPrice: 40, discountPrice: 40 })));
});

// The shop's value is a cap that can be written either way: 90 and 10 both allow 10 %, so 15
// becomes 10 while 5 stays 5. With 0 or 100 there is no cap and 15 stays 15.
test.each([
  [15, 90, 10],
  [5, 90, 5],
  [15, 10, 10],
  [15, 0, 15],
  [15, 100, 15],
])('a partner who gives %s %% where the shop has set %s takes off %s %%', (wanted, discountValue, taken) => {
  expect(partnerPercentage(wanted, { discountValue })).toBe(taken);
});

test('a partner’s guest gets their percentage in place of what was typed', async () => {
  till.dispatch(giveDiscount(bill, discount(3), 5));
  expect(sum()).toBe(35);
  // Ten percent of 40 leaves 36. Were the typed 5 still taken off as well, the sum would be lower
  // than 35.
  expect(await scan('HARBOUR-1401')).toBe(true);
  expect(sum()).toBe(36);
  expect(await scan('HARBOUR-2202')).toBe(true);
  expect(sum()).toBe(38);
  expect(header()).toMatchObject({ externalCrmId: 'HARBOUR-2202', manualDiscounts: [10] });
});

test('a code that gives nothing, or is refused, leaves the prices alone', async () => {
  expect(await scan('HARBOUR-0903')).toBe(false);
  expect(await scan('nobody')).toBe(false);
  await expect(scan('HARBOUR-USED')).rejects.toThrow('was used before');
  till.dispatch({ type: 'Invoice/EDIT_LOCAL', invoiceNo: bill, obj: { invoiceLockMode: 1 } });
  await expect(scan('HARBOUR-1401')).rejects.toThrow();
  expect(sum()).toBe(40);
  const offer = discount(10);
  // Without a valid day the offer cannot be used, so a good code gives nothing. The till is
  // shared, which is why the offer is put back at the end.
  till.dispatch({ type: 'Discounts/GET_SUCCESS', data: [{ ...offer, validDays: [] }] });
  till.dispatch({ type: 'Invoice/EDIT_LOCAL', invoiceNo: bill, obj: { invoiceLockMode: 0 } });
  expect(await scan('HARBOUR-1401')).toBe(false);
  expect(header()?.manualDiscounts).toEqual([]);
  till.dispatch({ type: 'Discounts/GET_SUCCESS', data: [offer] });
});

test('a partner who fails keeps no data from the till, nor what it knew of them', async () => {
  expect(till.getState().clientCards.isForusCRMEnabled).toBe(true);
  shop.office.disturbances.add('GET Forus/Status', { kind: 'refuse', status: 502 }, 1);
  await till.dispatch(loadForusCRMStatus());
  expect(till.getState().clientCards.isForusCRMEnabled).toBe(true);
});
