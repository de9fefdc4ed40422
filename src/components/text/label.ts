import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';

/** The text of a control: a key of the dictionary, or a text that is ready to be shown. */
export type LabelProps =
  { label?: PlainTranslationKey | ''; translateLabel?: true } | { label?: string; translateLabel: false };

/** For a control that shows no text: what it does, for those who can't see it. */
export type NameProps = LabelProps & { label: string };

/** The same for what stands above a dialog or a drawer. */
export type TitleProps =
  { title?: PlainTranslationKey | ''; translateTitle?: true } | { title?: string; translateTitle: false };

export function useLabel({ label, translateLabel = true }: LabelProps): string {
  const translate = useTranslate();
  if (!label) return '';
  return translateLabel ? translate(label as PlainTranslationKey) : label;
}
