import { expect, test } from 'vitest';
import { PaymentTypeId } from '@/core/constants/enums';
import type { PaymentAvailability, PaymentType } from '../types';
import { getAllowedTips, getAvailablePaymentTypes, mayChangeSum } from './availability';

const { cash, fakeEmv, tapToPay } = PaymentTypeId;

/**
 * Types 5 and 102 are marked as tips, so they must be missing from every offered list below.
 */
const types = [1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 101, 102].map(
  (paymentTypeId) => ({ paymentTypeId, tip: paymentTypeId === 102 || paymentTypeId === 5 }) as PaymentType,
);

// In the second case the fake terminal flag swaps type 2 for 4, though written in capitals.
test.each<[PaymentAvailability, number[]]>([
  [{}, [1, 2, 4, 6, 7, 8, 9, 10, 101]],
  [{ ENABLEFAKEEMV: true, enableTransactions: true }, [1, 4, 6, 8, 9, 101]],
  [{ enableHotelPay: true, enableCreditCard: false }, [1, 2, 7, 8, 101]],
  [{ enableCstmPay_101: false, enableBonusPay: true }, [1, 2, 8, 9, 10]],
])('with the flags %o, whatever their spelling, the cashpoint may use %j', (availability, ids) => {
  expect(getAvailablePaymentTypes(types, availability).map(({ paymentTypeId }) => paymentTypeId)).toEqual(ids);
});

test('tips are kept under the types that are marked so', () => {
  // Type 5 needs its flag to be true; 102 passes because its flag isn't false.
  expect(getAllowedTips(types, { enableCustomPay: true }).map(({ paymentTypeId }) => paymentTypeId)).toEqual([5, 102]);
});

// Any flag counts as loaded, so cash loses its changeable sum to an unrelated one.
test.each<[number, PaymentAvailability, boolean]>([
  [cash, {}, true],
  [cash, { enableFakeEMV: true }, false],
  [fakeEmv, { canchangebanksum: true }, true],
  [tapToPay, { changeCstmPay_982: true }, false],
  [101, { x: true }, true],
  [101, { changeCstmPay_101: false }, false],
])('the sum of type %d with the flags %o can be changed: %s', (type, availability, mayChange) => {
  expect(mayChangeSum(type, availability)).toBe(mayChange);
});
