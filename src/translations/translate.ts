import { I18n } from 'i18n-js';
import { en } from './en';
import type { TranslationKey, ValuesArgument } from './key';

export const i18n = new I18n({ en }, { locale: 'en', defaultLocale: 'en', enableFallback: true });

/** A text of the dictionary in the interface's language. */
export const translate = <K extends TranslationKey>(key: K, ...[values]: ValuesArgument<K>): string =>
  i18n.t(key, values);
