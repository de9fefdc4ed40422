/*
 * Pins rounding at near halves, below zero and for a missing value.
 */
import { expect, test } from 'vitest';
import { numberToFixed, precisionFloor, precisionRound } from './numbers';

test.each([
  [1.005, 2, 1.01],
  [-1.005, 2, -1.01],
  [-2.5, 0, -3],
  [9.899999999999999, 2, 9.9],
  [-0.001, 2, 0],
  [undefined, 2, 0],
])('%s to %i decimals is %s', (value, decimals, rounded) => {
  // `toBe` tells -0 from 0, so the row of -0.001 also proves that no -0 comes out.
  expect(precisionRound(value, decimals)).toBe(rounded);
});

test('rounding down goes towards minus infinity, and texts keep their decimals', () => {
  expect(precisionFloor(-1.234, 2)).toBe(-1.24);
  expect(numberToFixed(2)).toBe('2.00');
});
