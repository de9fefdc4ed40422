import { expect, test } from 'vitest';
import type { Invoice, InvoicePayment, InvoiceRow } from '../types';
import { canCloseInvoice, getCashPaymentSum, getInvoicePaidAmount, getToPaySum } from './payments';
import type { SumSettings } from './sums';
import { getInvoiceSums, getRowSums } from './sums';

const row = (fields: Partial<InvoiceRow>) =>
  ({ productId: 1, quantity: 1, plannedPrice: 10, discountPrice: 10, vat: 20, ...fields }) as InvoiceRow;
const settings = (fields: Partial<SumSettings> = {}): SumSettings => ({
  precision: 2,
  serviceCharge: null,
  localTax: null,
  ...fields,
});
const payment = (paymentType: number, paymentSum: number, tip = false) =>
  ({ paymentType, paymentSum, paymentTypeDto: { paying: true, tip } }) as InvoicePayment;

test('a row adds up from its prices as they are shown', () => {
  expect(getRowSums(row({ quantity: 3, plannedPrice: 1.235, discountPrice: 1.235 })).finalSum).toBe(3.71);
  expect(getRowSums(row({ quantity: 2, discountPrice: 8.5 }))).toMatchObject({
    plannedSum: 20,
    discountAmount: 3,
    finalSum: 17,
    discountPrice: 8.5,
  });
});

test('local tax is taken on the prices without VAT, not on the service charge', () => {
  const serviceCharge = { productId: 9, tax: 10, showAsTax: false };
  const rows = [row({}), row({ productId: 9, plannedPrice: 1, discountPrice: 1 })];
  const sums = getInvoiceSums(rows, settings({ localTax: 5, serviceCharge }));
  expect(sums).toMatchObject({ invSumWithVat: 11, localTax: 0.42, invoiceSum: 11.42 });
});

test('a closed bill stays at what the guest paid, with its local tax counted once', () => {
  const closed = { closed: '2026-01-01', invoiceSum: 10.42, roundedSum: 10.4 };
  expect(getInvoiceSums([row({})], settings({ localTax: 5 }), closed)).toMatchObject({
    invSumWithVat: 10,
    invoiceSum: 10.4,
    invoiceRounding: -0.02,
  });
  expect(getInvoiceSums([row({})], settings(), { ...closed, invoiceSum: 10.02, roundedSum: 10 })).toMatchObject({
    invoiceSum: 10,
    invoiceRounding: -0.02,
  });
});

test.each([
  [12.37, 0.05, 12.35],
  [12.38, 0.05, 12.4],
  [0.02, 0.05, 0.02],
  [-0.001, 0.05, 0],
  [12.37, 0, 12.37],
])('%s in coins of %s is %s', (amount, step, expected) => {
  expect(getCashPaymentSum(amount, step)).toBe(expected);
});

test('tips and bonus points pay nothing of the bill', () => {
  expect(getInvoicePaidAmount([payment(1, 5), payment(10, 2), payment(3, 1), payment(101, 4, true)])).toBe(5);
});

const bill = (invoiceSum: number, ...payments: InvoicePayment[]) => ({ invoiceSum, payments }) as Invoice;

test.each([
  ['cash rounded up', bill(12.38), payment(1, 12.4), true],
  ['cash rounded down', bill(12.37), payment(1, 12.35), true],
  ['a card pays to the cent', bill(12.38), payment(2, 12.37), false],
  ['the last of two payments', bill(30, payment(2, 20)), payment(1, 10), true],
  ['a tip alone', bill(10), payment(101, 10, true), false],
  ['a refund in part', bill(-30), payment(2, -20), false],
  ['the rest of it', bill(-30, payment(2, -20)), payment(1, -10), true],
  ['nothing refunded yet', bill(-10), null, false],
])('settled? %s', (_, invoice, added, settled) => {
  expect(canCloseInvoice(invoice, 0.05, added)).toBe(settled);
});

test('what is left in cash follows the rounding of the whole bill', () => {
  expect(getToPaySum(bill(12.37, payment(2, 5)), 0.05)).toBe(7.35);
  expect(getToPaySum(bill(12.37, payment(2, 5)))).toBe(7.37);
});
