/*
 * Checks typing over a proposed sum, and that a sum proposed for a client's card is one which the
 * card check accepts.
 */
import { expect, test } from 'vitest';
import { PaymentTypeId } from '@/core/constants/enums';
import type { ClientCard } from '@/features/clients/types';
import { refusalOfCard } from './clientCardLimits';
import { proposedSum } from './proposedSum';
import type { EnteredSum } from './sumKeys';
import { withBanknote, withKey } from './sumKeys';

const { cash, creditCard, bonusPayment } = PaymentTypeId;

test.each([
  ['7 5 . 2 5 5', '75.25'],
  ['backspace', ''],
  ['. 5 0', '0.50'],
  ['0 . 0 5', '0.05'],
  ['9 9 9 9 9 9 9 9 9 9', '999999999'],
  ['5 backspace', ''],
  ['note20 note50', '70'],
  ['5 . 5 note20', '25.5'],
  ['clear note5', '5'],
])('over a proposed 12.50, the keys %s give "%s"', (keys, text) => {
  // As isReplaced is set, the first key drops the 12.50: backspace leaves nothing, and note20
  // counts from 0.
  let sum: EnteredSum = { text: '12.50', isReplaced: true };
  for (const key of keys.split(' ')) {
    // The keys are split at spaces, so the empty key has to be written as "clear".
    sum = key.startsWith('note') ? withBanknote(sum, Number(key.slice(4))) : withKey(sum, key === 'clear' ? '' : key);
  }
  expect(sum.text).toBe(text);
});

// Bonus money is rounded, 3.456 to 3.46, but an account is cut: 14.359 and 50 of credit give
// 64.35, not 64.36.
test.each([
  [10, cash, {}, '10.00'],
  [10, bonusPayment, { bonusBalance: 3.456 }, '3.46'],
  [2, bonusPayment, { bonusBalance: 3.456 }, '2.00'],
  [10, bonusPayment, { bonusBalance: 0.205 }, '0.21'],
  [100, creditCard, { balance: 20, credit: -50 }, '70.00'],
  [64.35, creditCard, { balance: 14.35, credit: 50 }, '64.35'],
  [90, creditCard, { balance: 14.359, credit: 50 }, '64.35'],
  [10, creditCard, { balance: -60, credit: 50 }, '0.00'],
  [10, creditCard, { balance: 20 }, '0.00'],
])('%d to pay by type %d is offered at what the card %o can pay: %s', (toPay, type, card, sum) => {
  expect(proposedSum(toPay, type, card as ClientCard)).toBe(sum);
  // Cash needs no card, so there is no refusal to ask for.
  const refusal = type === cash ? null : refusalOfCard(card as ClientCard, type, Number(sum), toPay);
  expect(refusal?.reason).toBe(sum === '0.00' ? 'paymentCantBeNegativeOrZero' : undefined);
});
