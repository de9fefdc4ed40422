import { CheckMark } from '@/components/controls/CheckMark';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { TranslatedText } from '@/components/text/TranslatedText';
import type { ThemeScheme } from '@/components/theme/colorRoles';
import { cx } from '@/components/theme/cx';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { setConfigWithPath } from '@/features/config/actions';
import { useTranslate } from '@/translations/useTranslate';
import { ThemePreview } from './ThemePreview';

const CHOICES: { variant: ThemeScheme; label: `labels.themes.${'default' | 'dark' | 'pink'}` }[] = [
  { variant: 'light', label: 'labels.themes.default' },
  { variant: 'dark', label: 'labels.themes.dark' },
  { variant: 'pink', label: 'labels.themes.pink' },
];

const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  cards: { display: 'flex', gap: sizing.spacing[40], width: isMobile ? '100%' : '60%', minWidth: isMobile ? 0 : 480 },
  card: {
    display: 'flex',
    flex: '1 1 0',
    flexDirection: 'column',
    border: `1px solid ${colors.border.medium}`,
    borderRadius: sizing.borderRadius.md,
    minWidth: 0,
    overflow: 'hidden',
    background: colors.selection.background,
    [PRESSED]: { background: colors.selection.pressedBackground },
  },
  chosen: { borderColor: colors.general.active, boxShadow: `0 0 0 1px ${colors.general.active}` },
  preview: { width: '100%', height: 80 },
  label: { display: 'flex', alignItems: 'center', gap: sizing.spacing[25], padding: sizing.spacing[30] },
}));

export function ThemeChoice() {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const translate = useTranslate();
  const dispatch = useDispatch();
  const current = useSelector((state) => state.localConfig.theme.variant);
  const choose = (variant: ThemeScheme): void => {
    if (variant !== current) dispatch(setConfigWithPath(['theme', 'variant'], variant));
  };
  return (
    <div role="radiogroup" aria-label={translate('labels.settings.theme')} className={styles.cards}>
      {CHOICES.map(({ variant, label }) => {
        const isChosen = variant === current;
        return (
          <Pressable
            key={variant}
            role="radio"
            aria-checked={isChosen}
            style={cx(styles.card, isChosen && styles.chosen)}
            onPress={() => choose(variant)}
            testID={`theme-${variant}`}
          >
            <ThemePreview scheme={variant} style={styles.preview} />
            <span className={styles.label}>
              <CheckMark round checked={isChosen} />
              <TranslatedText value={label} size="sm" fontWeight={600} numberOfLines={1} />
            </span>
          </Pressable>
        );
      })}
    </div>
  );
}
