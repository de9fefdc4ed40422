/*
 * Checks what `refusalOf` says about the bill itself, whatever is to be sold. Each case lays a few
 * fields over a fresh invoice and compares the resulting message key, or null where the bill takes
 * products.
 */
import { expect, test } from 'vitest';
import type { RootState } from '@/core/store/state';
import { initialInvoice } from '@/features/invoice/rules/initialRecords';
import { newInvoiceMarks } from '@/features/invoice/rules/marks';
import type { Invoice } from '@/features/invoice/types';
import { refusalOf } from './refusals';

const state = { config: { defaultCurrency: { rounding: 0.01 } } } as unknown as RootState;

test.each<[string, Partial<Invoice>, string | null]>([
  ['takes products while it is open', {}, null],
  [
    'takes none that nobody could pay any more',
    { own: { ...newInvoiceMarks(), isOverThere: true } },
    'labels.invoice.invoiceClosedFromAnotherPOS',
  ],
  [
    'takes none while its guest pays in an app',
    { invoiceLockMode: 1, invoiceSum: 5 },
    'labels.invoice.invoiceLockPaymentInProgress',
  ],
])('a bill %s', (_, fields, refusal) => {
  const invoice = { ...initialInvoice(), ...fields } as Invoice;
  // Without a product, `refusalOf` returns right after the lock check, so the product rules need
  // no state here.
  const sale = { invoice, product: undefined, quantity: 1, preset: {}, forcedSalePriceGid: null };
  expect(refusalOf(state, sale)).toBe(refusal);
});
