import type { ReactNode } from 'react';
import { Fragment, useEffect, useRef } from 'react';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import type { TabRoute } from './tabRoute';
import type { TabLook, VXTabBarItemProps } from './VXTabBarItem';
import { VXTabBarItem } from './VXTabBarItem';

export interface VXTabBarProps<R extends TabRoute = TabRoute> extends TabLook {
  routes: readonly R[];
  /** The active tab's place. */
  activeTab: number;
  onTabPress: (index: number) => void;
  /** Before the tabs; it doesn't scroll with them. */
  renderTabBarLeft?: () => ReactNode;
  /** Draws a tab in place of the usual one. */
  renderTabItem?: (item: VXTabBarItemProps & { route: R }) => ReactNode;
  tabBarStyle?: string;
  tabBarContentStyle?: string;
  testID?: string;
}

const useStyles = makeThemedStyles({
  bar: { display: 'flex', flexShrink: 0, width: '100%' },
  scroller: { position: 'relative', flex: 1, minWidth: 0, overflowX: 'auto', overscrollBehavior: 'contain' },
  tabs: { display: 'flex', width: 'max-content', minWidth: '100%' },
});

/** Keeps the active tab in sight, also when the tabs get other widths. */
function useActiveInSight(activeTab: number) {
  const scroller = useRef<HTMLDivElement>(null);
  const tabs = useRef<HTMLDivElement>(null);
  useEffect(() => {
    const [view, row] = [scroller.current, tabs.current];
    if (!view || !row) return;
    const observer = new ResizeObserver(() => {
      const tab = row.children[activeTab];
      if (tab instanceof HTMLElement)
        view.scrollTo({ left: tab.offsetLeft - (view.clientWidth - tab.offsetWidth) / 2 });
    });
    observer.observe(row);
    return () => observer.disconnect();
  }, [activeTab]);
  return { scroller, tabs };
}

/** A row of tabs as wide as their titles, which scrolls sideways when there are many. */
export function VXTabBar<R extends TabRoute>({
  routes,
  activeTab,
  onTabPress,
  renderTabBarLeft,
  renderTabItem,
  tabBarStyle,
  tabBarContentStyle,
  testID,
  ...look
}: VXTabBarProps<R>) {
  const styles = useStyles();
  const { scroller, tabs } = useActiveInSight(activeTab);
  return (
    <div className={styles.bar}>
      {renderTabBarLeft?.()}
      <div ref={scroller} className={cx(styles.scroller, tabBarStyle)} data-testid={testID}>
        <div ref={tabs} role="tablist" className={cx(styles.tabs, tabBarContentStyle)}>
          {routes.map((route) => {
            const item = { ...look, route, activeTab, onPress: () => onTabPress(route.index) };
            return <Fragment key={route.key}>{renderTabItem?.(item) ?? <VXTabBarItem {...item} />}</Fragment>;
          })}
        </div>
      </div>
    </div>
  );
}
