import { expect, test } from 'vitest';
import type { OutboxState } from '@/core/outbox/types';
import type { InvoicePayment } from '@/features/invoice/types';
import { isReversed } from './reversalPayments';

test.each([
  { moved: [20, -20], hasGoneBack: [true] },
  { moved: [20, -20, 20], hasGoneBack: [true, false] },
  { moved: [20, -20, 20, -20], hasGoneBack: [true, true] },
  { moved: [20, 20, -20, -20], hasGoneBack: [true, true] },
  { moved: [20, 20, -20], hasGoneBack: [false, false] },
  { moved: [20, 30, -20], hasGoneBack: [true, false] },
])('of $moved that an earlier version has moved, each under its own number, $hasGoneBack went back', (evening) => {
  const { moved, hasGoneBack } = evening;
  const payments = moved.map((paymentSum, minute) => {
    const paymentTime = `2026-12-31T18:0${minute}:00+02:00`;
    return { invoiceNo: 1, paymentType: 2, paymentSum, stan: `${minute}`, paymentTime } as InvoicePayment;
  });
  // The back office may have it already while it still waits here.
  const outbox = payments
    .filter(({ paymentSum }) => paymentSum < 0)
    .map((body) => ({ meta: { offline: { effect: { url: 'Invoices/EMVReversalPayment', body } } } }));
  const state = { offline: { outbox } as unknown as OutboxState };
  const taken = payments.filter(({ paymentSum }) => paymentSum > 0);
  expect(taken.map((payment) => isReversed(state, payment, payments))).toEqual(hasGoneBack);
});
