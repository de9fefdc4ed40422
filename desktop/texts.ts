import { desktop as ar } from '@/translations/ar/desktop';
import { desktop as en } from '@/translations/en/desktop';
import { desktop as et } from '@/translations/et/desktop';
import { desktop as fi } from '@/translations/fi/desktop';
import type { FinishedTranslation } from '@/translations/key';
import { desktop as lv } from '@/translations/lv/desktop';
import { desktop as ru } from '@/translations/ru/desktop';

const languages = new Map<string, FinishedTranslation['desktop']>(Object.entries({ ar, en, et, fi, lv, ru }));

/** In the machine's language: only the page knows the till's, and it may be the very thing that is missing. */
export const texts = languages.get(new Intl.Locale(Intl.DateTimeFormat().resolvedOptions().locale).language) ?? en;
