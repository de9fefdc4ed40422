import type { TareOption } from '@/features/catalog/types';
import type { Language } from '@/translations/languages';

/** In the given language, where the back office has it. */
export const getTareTranslation = ({ tareName, translations }: TareOption, language: Language): string =>
  translations?.[language] || tareName;
