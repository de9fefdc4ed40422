import { expect, test } from 'vitest';
import type { InvoicePayment } from '@/features/invoice/types';
import type { PaymentType } from '@/features/paymentTypes/types';
import { getPaymentChangeTargets, hasPaymentChanges, mergeChangedPayments } from './paymentChange';

const [CASH, CARD, VOUCHER, LUNCH, TIP, CASH_TIP] = [1, 2, 103, 101, 5, 102];
const type = (paymentTypeId: number, paying = true, tip = false) => ({ paymentTypeId, paying, tip }) as PaymentType;
const types = [type(VOUCHER), type(CASH), type(CARD), type(LUNCH), type(TIP, false, true), type(CASH_TIP, false, true)];
const offered = new Set([CASH, CARD, VOUCHER, LUNCH, TIP, CASH_TIP]);

test.each([
  ['cash', CASH, [CASH, LUNCH, VOUCHER]],
  ['a voucher', VOUCHER, [VOUCHER, CASH, LUNCH]],
  ['a tip', TIP, [TIP, CASH_TIP]],
  ['money from a terminal', CARD, []],
  ['a type that is gone', 77, []],
])('%s can only become what it could have been', (_, paid, targets) => {
  expect(getPaymentChangeTargets(paid, types, offered).map(({ paymentTypeId }) => paymentTypeId)).toEqual(targets);
});

test('a change shows at once, and one that was taken back is none', () => {
  const payments = [
    { rowId: 1, paymentType: CASH, cashIn: 50, cashOut: 10 },
    { rowId: 2, paymentType: CARD, cashIn: 0 },
  ] as InvoicePayment[];
  expect([hasPaymentChanges(payments, { 1: LUNCH }), hasPaymentChanges(payments, { 1: CASH })]).toEqual([true, false]);
  const answered = [
    { rowId: 1, paymentType: LUNCH },
    { rowId: 2, paymentType: CARD, cashIn: 9 },
  ] as InvoicePayment[];
  expect(mergeChangedPayments(payments, answered)).toEqual([
    expect.objectContaining({ rowId: 1, paymentType: LUNCH, cashIn: 0, cashOut: 0 }),
    payments[1],
  ]);
});
