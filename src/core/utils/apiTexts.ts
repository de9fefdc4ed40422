export interface LocalisedText {
  languageCode: string;
  text: string;
}

/** What the back office says in the user's language, else in English. */
export function getApiErrorMessage(texts: readonly LocalisedText[] | null | undefined, languageCode = 'en'): string {
  const find = (code: string) => texts?.find((text) => text.languageCode === code)?.text;
  return find(languageCode) ?? find('en') ?? '';
}
