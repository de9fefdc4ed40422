/**
 * The language codes, kept as literals by as const.
 */
export const LANGUAGES = ['et', 'en', 'ru', 'fi', 'lv', 'ar'] as const;
/**
 * Derived from the list, so a code added there joins the type too.
 */
export type Language = (typeof LANGUAGES)[number];
