/*
 * Shows the text of a dictionary key in a `ThemedText`, which gets the props that are not about
 * translation unchanged.
 */
import type { TextValues, TranslationKey } from '@/translations/key';
import type { Language } from '@/translations/languages';
import { i18n } from '@/translations/translate';
import { useTranslate } from '@/translations/useTranslate';
import type { ThemedTextProps } from './ThemedText';
import { ThemedText } from './ThemedText';

/** Another language than the interface's: the guest's display has its own. */
type InLanguage = { locale?: Language };

/**
 * A key whose text takes no values may go without `i18nOptions`; for the others the type requires
 * it. Either kind can name a `locale`.
 */
type Values<K extends TranslationKey> = keyof TextValues<K> extends never
  ? { i18nOptions?: InLanguage }
  : { i18nOptions: TextValues<K> & InLanguage };

export type TranslatedTextProps<K extends TranslationKey> = Omit<ThemedTextProps, 'children'> &
  Values<K> & {
    value: K;
    /**
     * Puts the whole translation in capitals, not just its first letter;
     * `customTextAfterTranslation` is joined on afterwards and keeps its case.
     */
    capitalized?: boolean;
    customTextAfterTranslation?: string;
  };

export function TranslatedText<K extends TranslationKey>({
  value,
  i18nOptions,
  capitalized = false,
  customTextAfterTranslation = '',
  ...text
}: TranslatedTextProps<K>) {
  useTranslate();
  const translated = i18n.t(value, i18nOptions);
  return (
    <ThemedText {...text}>
      {(capitalized ? translated.toUpperCase() : translated) + customTextAfterTranslation}
    </ThemedText>
  );
}
