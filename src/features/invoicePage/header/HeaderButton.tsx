import type { IconName } from '@/components/icons/glyphs';
import { Icon } from '@/components/icons/Icon';
import type { PressableProps } from '@/components/press/Pressable';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';

interface HeaderButtonProps extends Pick<PressableProps, 'onPress' | 'testID'> {
  icon: IconName;
  label: PlainTranslationKey;
  /** Where there is room for it; else only screen readers have it. */
  showLabel?: boolean;
}

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  button: {
    display: 'flex',
    flexShrink: 0,
    alignItems: 'center',
    justifyContent: 'center',
    gap: sizing.spacing[20],
    borderRadius: 24,
    minWidth: 48,
    height: 48,
    paddingInline: 12,
    background: colors.topbar.searchBackground,
    color: colors.font.white,
    [PRESSED]: { opacity: 0.6 },
  },
}));

export function HeaderButton({ icon, label, showLabel = false, ...pressable }: HeaderButtonProps) {
  const styles = useStyles();
  const translate = useTranslate();
  const { sizing } = useAppTheme();
  return (
    <Pressable {...pressable} style={styles.button} aria-label={translate(label)}>
      <Icon name={icon} size={sizing.iconSize.md} />
      {showLabel && (
        <ThemedText fontWeight={600} accent="inherit" numberOfLines={1}>
          {translate(label)}
        </ThemedText>
      )}
    </Pressable>
  );
}
