/*
 * Draws one rail entry as a button with the icon above its label and an optional badge in the
 * upper right corner. A press navigates to the route's path; the entry then learns from the
 * router's location that it is the current one, so it holds no selection state of its own. Icon
 * and label follow the text colour of the button, which is why the active style only has to change
 * the colour there.
 */
import { useNavigate } from 'react-router';
import { Pressable } from '../press/Pressable';
import { PRESSED } from '../press/pressFeedback';
import { ThemedText } from '../text/ThemedText';
import { TranslatedText } from '../text/TranslatedText';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { useAppTheme } from '../theme/ThemeProvider';
import type { NavigationRoute } from './navigationRoute';
import { RouteIcon } from './RouteIcon';
import { useIsCurrentPath } from './useIsCurrentPath';

const useStyles = makeThemedStyles(({ colors, sizing }) => {
  // This badge holds the theme's colours. A route's own badge colour is set inline and wins over
  // the background from here; without one the inline value is undefined and the theme's background
  // stays.
  const { element, badge } = colors.navigation;
  return {
    item: {
      position: 'relative',
      display: 'flex',
      flexDirection: 'column',
      alignItems: 'center',
      justifyContent: 'center',
      gap: sizing.spacing[10],
      width: '100%',
      height: 88,
      // On a low tablet all of them move closer before the last one is cut.
      minHeight: 68,
      paddingInline: sizing.spacing[10],
      borderRadius: `0 ${sizing.borderRadius.md}px ${sizing.borderRadius.md}px 0`,
      color: element.text,
      '&:disabled': { opacity: 0.3 },
      [PRESSED]: { background: element.activeBackground },
      '& > svg': { flexShrink: 0 },
    },
    active: { background: element.activeBackground, color: element.activeText },
    badge: {
      position: 'absolute',
      top: sizing.spacing[20],
      right: sizing.spacing[20],
      minWidth: 22,
      padding: '2px 6px',
      borderRadius: 11,
      background: badge.background,
      textAlign: 'center',
    },
  };
});

/** One entry of the rail at the side of a tablet or a desktop. */
export function SideRailRouteItem({
  path,
  icon,
  label,
  badge,
  disabled,
  testID,
}: NavigationRoute & { testID?: string }) {
  const styles = useStyles();
  const { colors, sizing } = useAppTheme();
  const navigate = useNavigate();
  // Compares the end of the path name only: '/till/orders' marks the entry for '/orders', while
  // '/orders/12' leaves it unmarked. Each entry checks for itself, so two are marked at once if
  // both paths end the location.
  const isActive = useIsCurrentPath(path);
  return (
    <Pressable
      aria-current={isActive ? 'page' : undefined}
      disabled={disabled}
      onPress={() => navigate(path)}
      testID={testID}
      style={cx(styles.item, isActive && styles.active)}
    >
      <RouteIcon icon={icon} size={sizing.iconSize.lg} />
      <TranslatedText
        value={label}
        accent="inherit"
        size="sm"
        fontWeight={600}
        lineHeight={1.1}
        textAlign="center"
        numberOfLines={2}
      />
      {badge && (
        <span className={styles.badge} style={{ background: badge.color }}>
          <ThemedText accent={colors.navigation.badge.text} size="2xs" fontWeight={600} textAlign="center">
            {badge.label}
          </ThemedText>
        </span>
      )}
    </Pressable>
  );
}
