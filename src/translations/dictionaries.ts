import type { Language } from './languages';
import { i18n } from './translate';

/** Each in a file of its own, fetched when its language is first spoken or printed. English is always there. */
const files = import.meta.glob<Record<string, object>>('./{et,ru,fi,lv,ar}/index.ts');

const loading = new Map<Language, Promise<void>>();

async function fetchDictionary(language: Language): Promise<void> {
  const file = await files[`./${language}/index.ts`]?.();
  const dictionary = file?.[language];
  if (dictionary) i18n.store(language, dictionary);
}

/** Until it is there, and if it can't be had, texts are English. */
export function loadDictionary(language: Language): Promise<void> {
  const known = loading.get(language);
  if (known) return known;
  const run = fetchDictionary(language).catch((error) => {
    loading.delete(language);
    console.warn(`No texts in "${language}":`, error);
  });
  loading.set(language, run);
  return run;
}
