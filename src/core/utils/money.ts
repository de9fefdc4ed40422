import { hasStore, store } from '@/core/store/holder';
import { besideWords } from '@/translations/translate';
import { numberToFixed } from './numbers';

const NO_BREAK_SPACE = '\u00a0';

export const leftHandCurrencies: Readonly<Record<string, string>> = { USD: '$', AUD: '$', GBP: '£', AED: '' };
export const rightHandCurrencies: Readonly<Record<string, string>> = { EUR: '€' };

const signOf = (signs: Readonly<Record<string, string>>, code: string): string =>
  Object.hasOwn(signs, code) ? (signs[code] ?? '') : '';

const configuredCurrency = (): string => (hasStore() && store.getState().config?.defaultCurrency?.currencyCode) || '';

/** The amount as given, with the currency's sign on its own side. */
export function sumWithCurrencyString(
  amount: string | number | null | undefined,
  currencyCode: string = configuredCurrency(),
): string {
  if (amount === null || amount === undefined || amount === '') return '';
  const parts = [signOf(leftHandCurrencies, currencyCode), `${amount}`, signOf(rightHandCurrencies, currencyCode)];
  return besideWords(parts.filter(Boolean).join(NO_BREAK_SPACE));
}

/** A sum as people read it. */
export const moneyText = (sum: number | null | undefined, decimals?: number): string =>
  sumWithCurrencyString(numberToFixed(sum, decimals));

const CASH_BILLS: Readonly<Record<string, readonly string[]>> = {
  AED: ['10', '20', '50', '100'],
  SAR: ['5', '10', '50', '100'],
};

/** The banknotes that guests hand over most, for the quick buttons of the payment. */
export const getNumpadCashBills = (currencyCode: string = configuredCurrency()): readonly string[] =>
  (Object.hasOwn(CASH_BILLS, currencyCode) ? CASH_BILLS[currencyCode] : undefined) ?? ['5', '10', '20', '50'];
