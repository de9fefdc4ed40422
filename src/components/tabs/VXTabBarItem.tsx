/*
 * Draws one tab of a bar as a `Pressable` with the route's title. The bar hands each item the same
 * look and active place, and the item finds out for itself whether it is the active one. Presses
 * go through `useDragSafePress` before they reach the caller.
 */
import type { PressableProps } from '../press/Pressable';
import { Pressable } from '../press/Pressable';
import { PRESSED } from '../press/pressFeedback';
import { useDragSafePress } from '../press/useDragSafePress';
import { ThemedText } from '../text/ThemedText';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import type { TabRoute } from './tabRoute';

/** How the tabs of one bar look. */
export interface TabLook {
  /** The active tab has an outline that is open towards its scene. */
  isBorderNeeded?: boolean;
  tabItemStyle?: string;
  /**
   * Joined after `tabItemStyle` and the built-in active styles, and only on the active tab.
   */
  activeTabItemStyle?: string;
  tabLabelStyle?: string;
}

export interface VXTabBarItemProps extends TabLook, Omit<PressableProps, 'style' | 'children'> {
  route: TabRoute;
  /** The active tab's place. */
  activeTab: number;
}

/**
 * The resting tab already has a transparent border, so the outline only changes colours and the
 * tab doesn't grow when it becomes active.
 */
const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  tab: {
    flexShrink: 0,
    minHeight: 44,
    padding: `${sizing.spacing[30]}px ${sizing.spacing[40]}px`,
    border: '1px solid transparent',
    borderRadius: `${sizing.borderRadius.md}px ${sizing.borderRadius.md}px 0 0`,
    color: colors.tab.text,
    [PRESSED]: { color: colors.tab.activeText },
  },
  active: { background: colors.backgroundColors.lighter, color: colors.tab.activeText },
  outlined: { borderColor: colors.border.blue, borderBottomColor: 'transparent' },
}));

/**
 * Role, selected state and test ID stand before the passed props, so a caller can replace them.
 * The press props come after, so they stay in force.
 */
export function VXTabBarItem({
  route,
  activeTab,
  isBorderNeeded = false,
  tabItemStyle,
  activeTabItemStyle,
  tabLabelStyle,
  onPress,
  ...pressable
}: VXTabBarItemProps) {
  const styles = useStyles();
  // Goes by the route's own `index`, not its position in the array, so the two must agree.
  const isActive = route.index === activeTab;
  return (
    <Pressable
      role="tab"
      aria-selected={isActive}
      testID={`Group:${route.key}`}
      {...pressable}
      {...useDragSafePress(onPress)}
      style={cx(
        styles.tab,
        tabItemStyle,
        isActive && styles.active,
        isActive && isBorderNeeded && styles.outlined,
        isActive && activeTabItemStyle,
      )}
    >
      <ThemedText accent="inherit" fontWeight={600} textAlign="center" numberOfLines={1} style={tabLabelStyle}>
        {route.title}
      </ThemedText>
    </Pressable>
  );
}
