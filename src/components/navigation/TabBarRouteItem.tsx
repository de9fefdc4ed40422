/*
 * Draws one entry of the bottom bar: a button with a small icon, a single line of title and an
 * optional badge. Unlike the rail's entry it knows nothing of the router: the caller says whether
 * it is selected and what a press does. The colour set on the button reaches icon and title, so
 * selecting or pressing an entry changes that one value.
 */
import type { PlainTranslationKey } from '@/translations/key';
import { Pressable } from '../press/Pressable';
import { PRESSED } from '../press/pressFeedback';
import { ThemedText } from '../text/ThemedText';
import { TranslatedText } from '../text/TranslatedText';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { useAppTheme } from '../theme/ThemeProvider';
import type { NavigationIcon } from './navigationRoute';
import { RouteIcon } from './RouteIcon';

/**
 * Each entry takes this as its fixed height. It is exported so that other layout can reckon with
 * the same number.
 */
export const BOTTOM_BAR_HEIGHT = 65;

interface TabBarRouteItemProps {
  route: {
    title: PlainTranslationKey;
    icon: NavigationIcon;
    /** A count or a short text; 0 is shown as well. */
    badge?: string | number | null;
    disabled?: boolean;
  };
  /**
   * Only changes the look and aria-current. A selected entry can still be pressed, and onPress
   * runs again.
   */
  selected: boolean;
  onPress: () => void;
  /**
   * Falls back to the title's translation key, which stays the same in every language.
   */
  testID?: string;
}

/**
 * The badge's lower edge lies spacing[30] above the middle of the entry and its left edge on the
 * centre line, so a longer text grows to the right, away from the icon's centre. The one size
 * serves as minimum width, height and radius, which keeps the ends round however wide the badge
 * gets.
 */
const useStyles = makeThemedStyles(({ colors, sizing }) => {
  const badgeSize = sizing.spacing[60];
  return {
    item: {
      position: 'relative',
      display: 'flex',
      flexDirection: 'column',
      // A longer name takes its room from the shorter ones.
      flex: '1 1 auto',
      alignItems: 'center',
      justifyContent: 'center',
      gap: 4,
      minWidth: 0,
      // Some languages need more than English, and a thumb is glad of it, too.
      maxWidth: 96,
      paddingInline: 2,
      height: BOTTOM_BAR_HEIGHT,
      color: colors.font.secondary,
      '&:disabled': { opacity: 0.3 },
      [PRESSED]: { color: colors.font.primary },
    },
    selected: { color: colors.font.primary },
    /** Beside the icon's upper corner, not over it. */
    badge: {
      position: 'absolute',
      bottom: `calc(50% + ${sizing.spacing[30]}px)`,
      left: '50%',
      display: 'flex',
      alignItems: 'center',
      justifyContent: 'center',
      minWidth: badgeSize,
      height: badgeSize,
      paddingInline: 4,
      borderRadius: badgeSize,
      background: colors.backgroundColors.warning,
    },
    title: { maxWidth: '100%', textOverflow: 'clip' },
  };
});

/** One entry of a phone's bottom bar. */
export function TabBarRouteItem({ route, selected, onPress, testID }: TabBarRouteItemProps) {
  const styles = useStyles();
  const { sizing } = useAppTheme();
  // The badge is compared with undefined and null below instead of being tested for truth, since a
  // plain test would drop a count of 0. An empty string passes too and draws an empty badge.
  const { title, icon, badge, disabled } = route;
  return (
    <Pressable
      aria-current={selected ? 'page' : undefined}
      disabled={disabled}
      onPress={onPress}
      testID={testID ?? title}
      style={cx(styles.item, selected && styles.selected)}
    >
      <RouteIcon icon={icon} size={sizing.iconSize.sm} />
      <TranslatedText
        value={title}
        accent="inherit"
        size="2xs"
        fontWeight={600}
        textAlign="center"
        numberOfLines={1}
        style={styles.title}
      />
      {badge !== undefined && badge !== null && (
        <ThemedText accent="onWarningBackground" size="2xs" fontWeight={600} lineHeight={1} style={styles.badge}>
          {badge}
        </ThemedText>
      )}
    </Pressable>
  );
}
