import dayjs from 'dayjs';
import 'dayjs/locale/ar.js';
import 'dayjs/locale/en-gb.js';
import 'dayjs/locale/et.js';
import 'dayjs/locale/fi.js';
import 'dayjs/locale/lv.js';
import 'dayjs/locale/ru.js';
import { loadDictionary } from './dictionaries';
import type { Language } from './languages';
import { i18n } from './translate';

export const SET_LANGUAGE = 'SET_LANGUAGE';

/** Texts and dates speak the language at once; the action tells the screens, so dispatch it. */
export function setLanguage(language: Language) {
  dayjs.locale(language === 'en' ? 'en-gb' : language);
  i18n.locale = language;
  // By it a screen reader chooses its voice, and a field its spelling.
  if (globalThis.document) document.documentElement.lang = language;
  void loadDictionary(language);
  return { type: SET_LANGUAGE, language } as const;
}
