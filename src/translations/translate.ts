import { asPart, withoutMarks } from './direction';
import { en } from './en';
import type { TranslationKey, ValuesArgument } from './key';
import type { Language } from './languages';
import { Texts } from './texts';

export const i18n = new Texts({ en });

/** A text of the dictionary in the interface's language. */
export const translate = <K extends TranslationKey>(key: K, ...[values]: ValuesArgument<K>): string =>
  i18n.t(key, values);

/** For texts that are printed: they speak the shop's language while the screens go on in another, and hold letters only. */
export const translateIn =
  (locale: Language): typeof translate =>
  (key, ...[values]) =>
    withoutMarks(i18n.t(key, { ...values, locale }));

/** A sum that code sets beside words of the interface: "7.00 €" keeps its order among Arabic ones, too. */
export const besideWords = (sum: string): string => (i18n.locale === 'ar' ? asPart(sum) : sum);
