/*
 * Draws a row of tabs, one for each route in the given order, and navigates to a route's path on a
 * press. It has to stand inside a router. Which tab is marked depends on `currentPath` alone.
 */
import { useNavigate } from 'react-router';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import type { NavigationRoute } from './navigationRoute';
import { TabBarRouteItem } from './TabBarRouteItem';

interface BottomNavigationBarProps {
  routes: readonly NavigationRoute[];
  /** The path of the entry that is marked as the current one. */
  currentPath?: string;
}

/**
 * The lower padding lifts the tabs above the device's safe area, while the background still fills
 * it.
 */
const useStyles = makeThemedStyles(({ colors, safeArea }) => ({
  bar: {
    display: 'flex',
    flexShrink: 0,
    justifyContent: 'center',
    borderTop: `1px solid ${colors.border.light}`,
    paddingBottom: safeArea.bottom,
    background: colors.backgroundColors.lighter,
  },
}));

/** A phone's way between the main screens. */
export function BottomNavigationBar({ routes, currentPath }: BottomNavigationBarProps) {
  const styles = useStyles();
  const navigate = useNavigate();
  // Paths are compared exactly, and serve as keys, so no two routes may share one.
  return (
    <nav className={styles.bar}>
      {routes.map(({ path, label, icon, badge, disabled }) => (
        <TabBarRouteItem
          key={path}
          route={{ title: label, icon, badge: badge?.label, disabled }}
          selected={path === currentPath}
          onPress={() => navigate(path)}
        />
      ))}
    </nav>
  );
}
