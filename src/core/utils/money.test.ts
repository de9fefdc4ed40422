/*
 * Checks money texts and banknotes, both with a currency passed in and with the one in the held
 * store's configuration.
 */
import { afterEach, expect, it } from 'vitest';
import { holdStore } from '@/core/store/holder';
import type { RootState } from '@/core/store/state';
import { getNumpadCashBills, sumWithCurrencyString } from './money';

const shopWith = (currencyCode: string) =>
  holdStore({
    getState: () => ({ config: { defaultCurrency: { currencyCode, rounding: 0 } } }) as RootState,
    dispatch: () => undefined as never,
    subscribe: () => () => {},
  });

afterEach(() => holdStore(null));

// AED has an empty sign and SEK none at all: either way the amount stands alone, without a stray
// space.
it.each([
  [0, 'EUR', '0\u00a0€'],
  ['12.50', 'USD', '$\u00a012.50'],
  [7, 'AED', '7'],
  [7, 'SEK', '7'],
  [null, 'EUR', ''],
])('writes %s in %s', (amount, currency, text) => {
  expect(sumWithCurrencyString(amount, currency)).toBe(text);
  shopWith(currency);
  expect(sumWithCurrencyString(amount)).toBe(text);
});

it('offers the banknotes of the shop', () => {
  // No store is held yet, so the currency code is '' and the general list applies.
  expect(getNumpadCashBills()).toEqual(['5', '10', '20', '50']);
  shopWith('AED');
  expect(getNumpadCashBills()).toEqual(['10', '20', '50', '100']);
});
