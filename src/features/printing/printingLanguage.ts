import { LANGUAGE_CODES } from '@/core/constants/codes';
import { store } from '@/core/store/holder';
import { setting } from '@/features/config/settings';
import { loadDictionary } from '@/translations/dictionaries';
import type { Language } from '@/translations/languages';

/** The shop's own language, whoever works at the till: for all that goes to the guest, the kitchen or the books. */
export function getPrintingLanguage(): Language {
  const code = setting(store.getState(), 'nationalLang');
  const language = Object.hasOwn(LANGUAGE_CODES, code) ? LANGUAGE_CODES[code as keyof typeof LANGUAGE_CODES] : 'en';
  void loadDictionary(language);
  return language;
}
