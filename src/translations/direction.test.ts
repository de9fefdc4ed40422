/*
 * Checks where the invisible direction marks end up in finished texts and sums. The marks are
 * swapped for readable signs first, so that a failure shows what is wrong.
 */
import { afterEach, expect, test } from 'vitest';
import { moneyText } from '@/core/utils/money';
import { Texts } from './texts';
import { i18n, translateIn } from './translate';

afterEach(() => {
  // The locale is shared by whatever uses i18n, so Arabic set in one test would leak into the
  // next.
  i18n.locale = 'en';
});

/** The marks as somebody can read them: "‹" where a line runs from the right, "[" and "]" around a part of its own. */
const seen = (text: string): string =>
  text
    .replace(/\u200f/g, '‹')
    .replace(/\u2068/g, '[')
    .replace(/\u2069/g, ']');

// In the rate example the percent sign comes from the text, not from the value, yet has to end up
// inside the part: [24.0%].
test.each([
  ['a name and a sum keep their order in Arabic', 'دفع %{name} المبلغ %{sum}.', 'دفع [Anna (2)] المبلغ [7.00 €].'],
  ['a rate keeps its sign behind it', 'ضريبة %{rate}%', 'ضريبة [24.0%]'],
  ['a Latin word at its beginning turns no Arabic text round', 'PIN غير صحيح.', '‹PIN غير صحيح.'],
  ['nor does a name', '%{name}، أعد المحاولة.', '‹[Anna (2)]، أعد المحاولة.'],
  ['each line goes by itself', 'تم الدفع.\nPDF جاهز.', 'تم الدفع.\n‹PDF جاهز.'],
  ['an Arabic name stays in one piece', 'Paid by %{guest}, %{sum}', 'Paid by [ليلى (2)], 7.00 €'],
  ['texts that lie side by side in one script have no marks', 'Paid by %{name}', 'Paid by Anna (2)'],
])('%s', (_, text, shown) => {
  const texts = new Texts({ en: { text } });
  expect(seen(texts.t('text', { name: 'Anna (2)', guest: 'ليلى (2)', sum: '7.00 €', rate: '24.0' }))).toBe(shown);
});

test('a sum beside Arabic words keeps its sign on its side, and paper gets letters only', () => {
  i18n.locale = 'ar';
  expect(seen(moneyText(-7))).toBe('[-7.00]');
  // An Arabic value in an English text would otherwise be wrapped, so this shows that translateIn
  // gives no marks.
  expect(translateIn('en')('labels.numbered.table', { number: 'ليلى' })).toBe('Table ليلى');
});
