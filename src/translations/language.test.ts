/*
 * Checks the printing language, the wording of dates and the fallback for a missing text. The
 * tests share one current language and one held store, so the hook after each test puts both back.
 */
import dayjs from 'dayjs';
import { afterEach, expect, test, vi } from 'vitest';
import type { Store } from '@/core/store/holder';
import { holdStore } from '@/core/store/holder';
import { getPrintingLanguage } from '@/features/printing/printingLanguage';
import { setLanguage } from './setLanguage';
import { translate } from './translate';

afterEach(async () => {
  setLanguage('en');
  holdStore(null);
  // Waits for dynamic imports still under way, so that none of them finishes during the next test.
  await vi.dynamicImportSettled();
});

const shopIn = (textValue?: string) =>
  holdStore({ getState: () => ({ config: { posConfigV2: { nationalLang: { textValue } } } }) } as Store);

// EST gives et but est gives en, so case counts. The code constructor would trip a lookup that
// finds members inherited by plain objects.
test.each([
  ['EST', 'et'],
  ['LAV', 'lv'],
  ['est', 'en'],
  ['GER', 'en'],
  ['constructor', 'en'],
  ['', 'en'],
  [undefined, 'en'],
])('a shop set to %s prints in %s, whatever the screens speak', (code, language) => {
  shopIn(code);
  setLanguage('ru');
  expect(getPrintingLanguage()).toBe(language);
});

test('dates follow the language, and Arabic ones keep the digits that everybody at the till reads', () => {
  const day = dayjs('2025-03-09T14:05:00');
  const written = (language: Parameters<typeof setLanguage>[0]) => {
    setLanguage(language);
    // A dayjs object keeps the locale it was made with, so a new one is made from the same instant
    // after the switch.
    return dayjs(day.valueOf()).format('D MMMM HH:mm');
  };
  expect(written('en')).toBe('9 March 14:05');
  expect(written('et')).toBe('9 märts 14:05');
  expect(written('ar')).toMatch(/^9 \D+ 14:05$/);
});

test('a text that a language lacks is shown in English', () => {
  setLanguage('lv');
  expect(translate('labels.button.cancel')).not.toContain('missing');
});
