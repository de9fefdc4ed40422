/*
 * Draws a menu row with an icon, a translated label and an optional badge, and navigates to its
 * path on a press. The same path is compared with the current location, which decides both the
 * highlighted look and `aria-current`. The row therefore needs a router around it, and keeps no
 * state of its own.
 */
import { useNavigate } from 'react-router';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';
import { Pressable } from '../press/Pressable';
import { PRESSED } from '../press/pressFeedback';
import { ThemedText } from '../text/ThemedText';
import { TranslatedText } from '../text/TranslatedText';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { useAppTheme } from '../theme/ThemeProvider';
import type { NavigationIcon } from './navigationRoute';
import { RouteIcon } from './RouteIcon';
import { useIsCurrentPath } from './useIsCurrentPath';

interface DrawerRouteItemProps {
  path: string;
  icon: NavigationIcon;
  label: PlainTranslationKey;
  /**
   * Null or undefined draws no badge, but an object without any text still draws an empty one.
   */
  badge?: {
    label?: PlainTranslationKey;
    /** Ready to be shown; wins over the label. */
    rawLabel?: string | number;
    /**
     * Set as an inline style, so it wins over the background of the class; undefined leaves that
     * one in place.
     */
    color?: string;
  } | null;
  testID?: string;
}

/**
 * The label inherits its colour, so `active` recolours it by setting the colour of the row.
 */
const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  item: {
    display: 'flex',
    flexShrink: 0,
    alignItems: 'center',
    gap: sizing.spacing[30],
    width: '100%',
    minHeight: 48,
    padding: sizing.spacing[30],
    borderRadius: sizing.borderRadius.sm,
    color: colors.verticalTabs.text,
    [PRESSED]: { background: colors.backgroundColors.secondaryOnBody },
  },
  active: { background: colors.backgroundColors.secondaryOnBody, color: colors.verticalTabs.activeText },
  label: { flex: 1 },
  badge: {
    flexShrink: 0,
    padding: '2px 8px',
    borderRadius: 12,
    background: colors.backgroundColors.secondaryOnBody,
  },
}));

/** One row of the menu of the till's other functions. */
export function DrawerRouteItem({ path, icon, label, badge, testID }: DrawerRouteItemProps) {
  const styles = useStyles();
  const { sizing } = useAppTheme();
  const translate = useTranslate();
  const navigate = useNavigate();
  const isActive = useIsCurrentPath(path);
  // The badge's text is picked with `??`, so a `rawLabel` of 0 is shown as 0 and doesn't fall back
  // to the label. Only null or undefined leads to the translated label, and without that to an
  // empty text.
  return (
    <Pressable
      aria-current={isActive ? 'page' : undefined}
      onPress={() => navigate(path)}
      testID={testID}
      style={cx(styles.item, isActive && styles.active)}
    >
      <RouteIcon icon={icon} size={sizing.iconSize.lg} />
      <TranslatedText value={label} accent="inherit" size="sm" fontWeight={600} style={styles.label} />
      {badge && (
        <span className={styles.badge} style={{ background: badge.color }}>
          <ThemedText accent="link" size="xs" fontWeight={600}>
            {badge.rawLabel ?? (badge.label ? translate(badge.label) : '')}
          </ThemedText>
        </span>
      )}
    </Pressable>
  );
}
