/*
 * Checks how keys and counted notes turn into the text of a cash sum.
 */
import { expect, test } from 'vitest';
import { nothingCounted, withBanknotes, withCashKey, withTypedSum } from './cashCount';

/**
 * Starts from a typed sum with no notes counted, then feeds the keys in one by one.
 */
const typed = (text: string, keys: string[]) => keys.reduce(withCashKey, withTypedSum(text)).cashSum;

test.each<[before: string, keys: string[], sum: string]>([
  ['', ['1', '.', '5', '0', '7'], '1.50'],
  ['', ['.', '2'], '0.2'],
  ['0', ['5'], '5'],
  ['1.5', ['.'], '1.5'],
  ['12', ['backspace'], '1'],
  ['12', [''], ''],
])('"%s" and the keys %j make "%s"', (before, keys, sum) => expect(typed(before, keys)).toBe(sum));

test('notes and coins make the sum, and the next key begins a new one', () => {
  // 2 × 20000 and 3 × 500 make 41500 thousandths, hence "41.5".
  const twenties = withBanknotes(nothingCounted, 20_000, 2);
  const counted = withBanknotes(twenties, 500, 3);
  expect(counted.cashSum).toBe('41.5');
  expect(withBanknotes(nothingCounted, 50, 3).cashSum).toBe('0.15');
  // NaN removes the only entry, which leaves nothing counted.
  expect(withBanknotes(twenties, 20_000, Number.NaN)).toEqual(nothingCounted);
  expect(withCashKey(counted, '7')).toEqual({ cashSum: '7', numberOfBanknotes: {} });
});
