import { LANGUAGE_CODES } from '@/core/constants/codes';
import { store } from '@/core/store/holder';
import { getPosConfig } from '@/core/utils/config';
import { loadDictionary } from './dictionaries';
import type { Language } from './languages';

/** The shop's own language, whoever works at the till: for all that goes to the guest, the kitchen or the books. */
export function getPrintingLanguage(): Language {
  const code = getPosConfig(store.getState().config.posConfig, 'NATIONALLANG').textValue ?? '';
  const language = Object.hasOwn(LANGUAGE_CODES, code) ? LANGUAGE_CODES[code as keyof typeof LANGUAGE_CODES] : 'en';
  void loadDictionary(language);
  return language;
}
