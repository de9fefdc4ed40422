/*
 * Checks that a share is counted from the whole bill and then held to what is left, for sales,
 * refunds and cash steps.
 */
import { expect, test } from 'vitest';
import type { InvoicePayment } from '@/features/invoice/types';
import { partOf } from './equalParts';

const bill = (invoiceSum: number, paid = 0) => ({
  invoiceSum,
  payments: paid ? [{ rowId: 1, paymentType: 2, paymentSum: paid } as InvoicePayment] : [],
});

// With 9.99 of 10 paid, a third would be 3.33, but 0.01 is left. Of a refund of -10, half is -5,
// and -2 is left.
test.each<[number, number, [number, number], number | undefined, string]>([
  [10, 0, [1, 2], undefined, '5.00'],
  [10, 0, [1, 3], undefined, '3.33'],
  [10, 9.99, [1, 3], undefined, '0.01'],
  [10, 0, [1, 3], 0.05, '3.35'],
  // The last third of coins: 3.33 are left on the bill, and 3.35 go into the drawer.
  [10.03, 6.7, [1, 3], 0.05, '3.35'],
  [10, 9, [1, 2], undefined, '1.00'],
  [10, 12, [1, 2], undefined, '0.00'],
  [10, 0, [0, 1], undefined, '0.00'],
  [10, 0, [3, 2], undefined, '10.00'],
  [-10, -8, [1, 2], undefined, '-2.00'],
])('of %d with %d paid, %j in steps of %s is %s', (sum, paid, [dividend, divisor], step, part) => {
  expect(partOf(bill(sum, paid), { dividend, divisor }, step)).toBe(part);
});
