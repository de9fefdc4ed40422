/*
 * Checks the cash expected in a drawer and the sums by payment type.
 */
import { expect, test } from 'vitest';
import { expectedCash, paymentGroups } from './figures';

const paid = (paymentTypeId: number | null, saleAmount: number) => ({ shiftNo: 1, paymentTypeId, saleAmount });

// First row: 50.25 + 20 + 100 - 10 = 160.25; the 30 of type 2 stays out.
test.each([
  [{ shiftPayments: [paid(1, 50.25), paid(1, 20), paid(2, 30)], inputCash: 100, outputCash: 10 }, 160.25],
  [{ shiftPayments: [paid(1, 10)], inputCash: 50, loadingWithCash: 5, outputCash: 20 }, 45],
  [{ shiftPayments: [paid(1, 0.1), paid(1, 0.2), paid(1, -0.3)] }, 0],
  [{}, 0],
])('the drawer of %j holds %d', (shift, cash) => {
  expect(expectedCash(shift)).toBe(cash);
});

// Type 4 joins type 2, so 3.1 + 5.2 make 8.3; null sorts as infinity and comes last.
test('payments are summed by type, cards of both kinds as one, those without a type last', () => {
  const shiftPayments = [paid(null, 1), paid(11, 2), paid(4, 3.1), paid(1, 4), paid(2, 5.2)];
  expect(paymentGroups({ shiftPayments })).toEqual([
    { paymentTypeId: 1, sum: 4 },
    { paymentTypeId: 2, sum: 8.3 },
    { paymentTypeId: 11, sum: 2 },
    { paymentTypeId: null, sum: 1 },
  ]);
});
