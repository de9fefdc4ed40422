/*
 * Draws a small line of text behind an icon. The text is either a translation key, looked up while
 * rendering, or a string that is ready to be shown.
 */
import type { TranslationKey } from '@/translations/key';
import { i18n } from '@/translations/translate';
import { useTranslate } from '@/translations/useTranslate';
import type { IconName } from '../icons/glyphs';
import { Icon } from '../icons/Icon';
import { ThemedText } from '../text/ThemedText';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { useAppTheme } from '../theme/ThemeProvider';

/**
 * `isTranslationNeeded` tells the two kinds of text apart. Left out, it counts as true and the
 * text must be a known key; a ready string needs an explicit false and takes no `i18nOptions`.
 */
type InfoNoteProps = (
  | { text: TranslationKey; isTranslationNeeded?: true; i18nOptions?: Record<string, string | number> }
  | { text: string; isTranslationNeeded: false; i18nOptions?: undefined }
) & {
  icon?: IconName;
  iconSize?: number;
  iconColor?: string;
  containerStyle?: string;
};

const useStyles = makeThemedStyles(({ sizing }) => ({
  note: { display: 'flex', alignItems: 'center', gap: sizing.spacing[20] },
}));

export function InfoNote({
  text,
  isTranslationNeeded = true,
  i18nOptions,
  icon = 'lightbulb-outline',
  iconSize,
  iconColor,
  containerStyle,
}: InfoNoteProps) {
  useTranslate();
  const styles = useStyles();
  const { colors, sizing } = useAppTheme();
  // The theme's size and colour step in only for a missing icon size or colour, so a size of 0
  // would be passed on as it is.
  return (
    <div className={cx(styles.note, containerStyle)}>
      <Icon name={icon} size={iconSize ?? sizing.iconSize.md} color={iconColor ?? colors.font.primaryMuted} />
      <ThemedText size="xs">{isTranslationNeeded ? i18n.t(text, i18nOptions) : text}</ThemedText>
    </div>
  );
}
