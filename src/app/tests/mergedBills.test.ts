import { afterEach, beforeEach, expect, test } from 'vitest';
import type { TillStore } from '@/core/store/createTillStore';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { changeInvoice } from '@/features/billing/operations/changeInvoice';
import { submitInvoice } from '@/features/billing/operations/submitInvoice';
import { addRow } from '@/features/billing/ordering/operations/addRow';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import { mergeSelected } from '@/features/openInvoices/operations/mergeSelected';
import { productNamed } from '../../../backoffice/demo/catalog';
import { orderedRow } from '../testing/orderedRow';
import type { Shop } from '../testing/wholeTills';
import { ADA, allSent, startShop } from '../testing/wholeTills';

const SALAD = productNamed('Green salad').productId;

let shop: Shop;
let till: TillStore;

beforeEach(async () => {
  shop = await startShop();
  till = await shop.workAt(1);
});

afterEach(() => shop.stop());

const setOnline = (online: boolean) => till.dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online } });

async function billWithSalad(): Promise<number> {
  const invoiceNo = await till.dispatch(addInvoice('5', ADA));
  till.dispatch(addRow(orderedRow(invoiceNo, SALAD)));
  till.dispatch(submitInvoice(invoiceNo));
  return invoiceNo;
}

test('the oldest bill was closed on another till in an outage: the waiter goes on with the one that has the rows', async () => {
  const [oldest, second, third] = [await billWithSalad(), await billWithSalad(), await billWithSalad()];
  await allSent(till);
  setOnline(false);
  const terrace = await shop.workAt(2);
  await terrace.dispatch(changeInvoice({ closed: '2026-12-31T20:00:00+02:00' }, oldest));
  terrace.dispatch(submitInvoice(oldest));
  await allSent(terrace);
  till = await shop.workAt(1);
  setOnline(true);
  expect(await till.dispatch(mergeSelected([third, oldest, second]))).toBe(second);
  expect(selectInvoiceRows(till.getState(), second)).toHaveLength(2);
  expect(till.getState().shifts.shifts.map(({ invoices }) => invoices)).toEqual([1, 1]);
  await allSent(till);
  expect([selectInvoice(till.getState(), oldest), selectInvoice(till.getState(), third)]).toEqual([
    undefined,
    undefined,
  ]);
});
