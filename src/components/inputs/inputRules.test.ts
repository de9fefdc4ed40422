/*
 * Pins down, as tables of input and result, which texts a number field takes on and what passes as
 * an e-mail address. For numbers, null means that the field keeps its old text.
 */
import { expect, test } from 'vitest';
import type { NumberRules } from './acceptNumber';
import { acceptNumber } from './acceptNumber';
import { isValidEmail } from './isValidEmail';

// An empty text passes even below `minValue`, or the field could never be cleared. The 400 nines
// have the form of a number but turn into Infinity.
test.each<[typed: string, rules: NumberRules, taken: string | null]>([
  ['', { minValue: 1 }, ''],
  ['-', {}, '-'],
  ['-', { allowNegative: false }, null],
  ['-5', { allowNegative: false }, null],
  ['--5', {}, null],
  [',', {}, '0.'],
  ['.5', {}, '0.5'],
  ['-,5', {}, '-0.5'],
  [',', { allowDecimal: false }, null],
  ['12,5', {}, '12.5'],
  ['12,', {}, '12.'],
  ['1.2.3', {}, null],
  ['1,5', { allowDecimal: false }, null],
  ['1.239', { toFixedDecimal: 2 }, '1.23'],
  ['0', { minValue: 1 }, null],
  ['0.5', { minValue: 1 }, null],
  ['1000', { maxValue: 999 }, null],
  ['999', { maxValue: 999 }, '999'],
  ['1e5', {}, null],
  ['9'.repeat(400), {}, null],
])('a number field that is typed %j into, with %j, shows %j', (typed, rules, taken) => {
  expect(acceptNumber(typed, rules)).toBe(taken);
});

// The last row makes sure that a line break at the end is not overlooked.
test.each([
  ['a@b.c', true],
  ['a@b.c.d', true],
  ['a@b', false],
  ['@b.c', false],
  ['a@b@c.d', false],
  ['a b@c.d', false],
  ['a@b.c\n', false],
])('%j as an e-mail address: %s', (text, isValid) => {
  expect(isValidEmail(text)).toBe(isValid);
});
