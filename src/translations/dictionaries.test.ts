/*
 * Holds the dictionaries to the English one. Nested texts are flattened into dotted keys, and each
 * text is reduced to its placeholders, its ending and its number of lines, so that languages can
 * be compared whatever their wording. Further tests cover texts that need a fixed form, the
 * country names, and what a lookup answers when a text or a value is missing.
 */
import { dequal } from 'dequal';
import { expect, test } from 'vitest';
import { ar } from './ar';
import { en } from './en';
import { et } from './et';
import { fi } from './fi';
import type { Dictionary } from './key';
import { lv } from './lv';
import { ru } from './ru';
import { i18n, translate } from './translate';

const dictionaries = { et, en, ru, fi, lv, ar };

/**
 * Goes down into nested groups and carries the path along: { labels: { help: { title: 'Help' } } }
 * gives ['labels.help.title', 'Help']. Whatever isn't a string has to be an object.
 */
function listTexts(texts: object, path = ''): [key: string, text: string][] {
  return Object.entries(texts).flatMap(([name, text]) =>
    typeof text === 'string' ? [[path + name, text] as [string, string]] : listTexts(text, `${path}${name}.`),
  );
}

const english = new Map(listTexts(en));
/**
 * Keys come back without "labels.", and the empty array drops texts that don't match.
 */
const ending = (end: RegExp) =>
  listTexts(en).flatMap(([key, text]) => (end.test(text) ? key.slice('labels.'.length) : []));

/** What a translation has to keep of the English text, whatever it says. */
const shape = (text = '') => ({
  values: [...text.matchAll(/%\{\w+\}/g)].map(String).sort(),
  end: /:? ?$/.exec(text)?.[0],
  lines: text.split('\n').length,
});

// Goes through the keys of the translation, so one unknown to English fails, while one left out
// does not. Values are sorted, which lets a language put them in another order.
test.each(Object.entries<Dictionary>(dictionaries))('%s says what English says, with the same values', (_, texts) => {
  const wrong = listTexts(texts).filter(
    ([key, text]) => !english.has(key) || !text.trim() || !dequal(shape(text), shape(english.get(key))),
  );
  // Comparing with an empty list, not a count, shows the offending keys and texts on failure.
  expect(wrong).toEqual([]);
});

/** A phone shows about so many letters of a message that stays. */
const IN_LINE = 45;

test.each(Object.entries<Dictionary>(dictionaries))(
  '%s begins with what has to be done, not with why',
  (_, { labels }) => {
    // The whole placeholder has to fit: %{wishes} has 9 characters, so it must start at index 36
    // or before.
    expect(labels?.invoiceRow?.tellTheCooks?.slice(0, IN_LINE)).toContain('%{wishes}');
    expect(labels?.hotelPay?.paidTooMuch?.slice(0, IN_LINE)).toContain('%{tooMuch}');
  },
);

test('texts that a value follows directly leave room for it, and only two have a second line', () => {
  // Checking English is enough here, since the first test makes the translations end the same way.
  expect(ending(/: $/).sort()).toEqual([
    'invoice.clientEmail',
    'modifiers.enterCustomNote',
    'settings.terminalSettings',
    'shifts.shiftReport.cashpoint',
    'shifts.shiftReport.closed',
    'shifts.shiftReport.invoiceCount',
    'shifts.shiftReport.opened',
    'shifts.shiftReport.shift',
    'shifts.shiftReport.totalSaleSum',
    'shifts.shiftReport.waiter',
    'terminalPayment.paymentSum',
  ]);
  expect(ending(/[^:] $/).sort()).toEqual([
    'clients.termsAndConditions.agreement',
    'hardware.scanning',
    'modifiers.minLimit',
    'shifts.paymentsReport.moneyInDrawer',
    'webOrders.bolt.restaurantStatus',
    'webOrders.changeOrderStatusDescription',
  ]);
  // This pattern finds a line break anywhere in the text, not just at its end.
  expect(ending(/\n/).sort()).toEqual(['clients.clientCardOfflineMessage', 'hardware.clientCardScannedWithName']);
});

test.each([
  ['et', 'Saudi Araabia'],
  ['en', 'Saudi Arabia'],
  ['ru', 'Саудовская Аравия'],
  ['fi', 'Saudi-Arabia'],
  ['lv', 'Saūda Arābija'],
  ['ar', 'المملكة العربية السعودية'],
] as const)('all countries have a name in %s', (language, saudiArabia) => {
  // A dictionary without country names then fails on its length, 0, instead of throwing.
  const names = dictionaries[language].labels?.countries ?? {};
  expect(Object.keys(names)).toHaveLength(249);
  // One sample catches a list of the right length whose names have slipped to other numbers.
  expect(names.countryName682).toBe(saudiArabia);
});

test('a country that no dictionary has is answered with its number, so that its own name can be shown', () => {
  expect(i18n.t('labels.countries.countryName0', { locale: 'fi' })).toMatch(/missing.*countryName0/);
});

// The type check fails if one of the expected errors goes away, and at run time the same calls
// have to answer with "missing" rather than throw.
test('the type check refuses a text that is not there and a value left out', () => {
  // @ts-expect-error no such text
  expect(translate('labels.noSuchText')).toContain('missing');
  // @ts-expect-error the number of minutes is missing
  expect(translate('labels.nMinutes')).toContain('missing');
  // @ts-expect-error the value goes by another name
  expect(translate('labels.nMinutes', { hours: 5 })).toContain('missing');
  expect(translate('labels.nMinutes', { minutes: 5 })).toBe('5 min');
});
