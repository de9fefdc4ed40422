/*
 * Checks which label paidLabel gives a bill with a single payment, mainly where the sum paid and
 * the sum of the bill differ by rounding.
 */
import { expect, test } from 'vitest';
import { PaymentTypeId } from '@/core/constants/enums';
import type { InvoicePayment } from '@/features/invoice/types';
import { paidLabel } from './cardTexts';

const { cash, emvTip } = PaymentTypeId;
const FULLY = 'labels.openInvoices.fullyPaid';
const PARTLY = 'labels.openInvoices.partiallyPaid';

// A payment of 12.5 settles 12.52 because the rounded sum counts, but a rounded sum of 0 is taken
// as none, leaving 12.5 to pay. The tip counts as nothing paid, hence null and not the label for a
// part.
test.each([
  ['a part', 12.5, null, cash, 5, PARTLY],
  ['all of a price finer than a cent', 12.346, null, cash, 12.35, FULLY],
  ['all that coins can pay', 12.52, 12.5, cash, 12.5, FULLY],
  ['all, where the back office writes 0 as nothing was rounded', 12.5, 0, cash, 12.5, FULLY],
  ['only a tip', 12.5, null, emvTip, 2, null],
])('paid is %s', (_what, invoiceSum, roundedSum, paymentType, paymentSum, label) => {
  const payments = [{ paymentType, paymentSum } as InvoicePayment];
  expect(paidLabel({ invoiceSum, roundedSum, payments })).toBe(label);
});
