import type { ComponentType, ReactNode } from 'react';
import { useDeferredValue, useState } from 'react';
import { useSwipe } from '../hooks/useSwipe';
import { cx } from '../theme/cx';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import type { TabRoute } from './tabRoute';
import type { VXTabBarProps } from './VXTabBar';
import { VXTabBar } from './VXTabBar';

type Scene<R> = ComponentType<{ route: R }>;

export interface TabViewContainerProps<R extends TabRoute> extends Omit<VXTabBarProps<R>, 'activeTab' | 'onTabPress'> {
  /** The tab to show; without it the container remembers the user's own choice. */
  activeIndex?: number;
  /** Called when the user goes to another tab than `activeIndex`. */
  handleIndexChange?: (index: number) => void;
  renderScene?: (scene: { route: R }) => ReactNode;
  /** By route key; read when there is no `renderScene`. */
  scenes?: Readonly<Record<string, Scene<R>>>;
  renderTabBarTop?: () => ReactNode;
  tabViewStyle?: string;
  sceneContainerStyle?: string;
  disableSwipe?: boolean;
  tabBarPosition?: 'top' | 'bottom';
  animationEnabled?: boolean;
}

const useStyles = makeThemedStyles(({ colors }) => ({
  view: { display: 'flex', flexDirection: 'column', flex: 1, width: '100%', minWidth: 0, minHeight: 0, height: '100%' },
  barAtBottom: { flexDirection: 'column-reverse' },
  /** Behind the tabs, where the active one's open edge meets it. */
  divider: { flexShrink: 0, height: 1, marginTop: -1, background: colors.border.blue },
  /** Clipped, not hidden: a focused field in the next scene can't scroll it into sight. */
  window: { flex: 1, minHeight: 0, overflow: 'clip' },
  track: { display: 'flex', height: '100%', touchAction: 'pan-y', transition: 'translate 200ms ease-out' },
  sliding: {
    transition: 'transform 200ms ease-out, translate 200ms ease-out',
    '@media (prefers-reduced-motion: reduce)': { transition: 'none' },
  },
  scene: { display: 'flex', flexDirection: 'column', flexShrink: 0, width: '100%', height: '100%', minHeight: 0 },
}));

interface ShownScene {
  title: string;
  isShown: boolean;
  /** In sight, or the next one to be. Once built, a scene stays. */
  isWanted: boolean;
  style?: string;
  render: () => ReactNode;
}

function SceneFrame({ title, isShown, isWanted, style, render }: ShownScene) {
  const styles = useStyles();
  const [isBuilt, setBuilt] = useState(isWanted);
  if (isWanted && !isBuilt) setBuilt(true);
  return (
    <div role="tabpanel" aria-label={title} inert={!isShown} className={cx(styles.scene, style)}>
      {isBuilt && render()}
    </div>
  );
}

/**
 * The place of the tab that the user chose last, until the caller asks for another one. It stays shown when others come and
 * go, as a data load may bring: whoever sells from it would press the products of its neighbour.
 */
function useChosenTab(routes: readonly TabRoute[], activeIndex: number | undefined) {
  const [chosen, setChosen] = useState({ index: activeIndex ?? 0, key: routes[activeIndex ?? 0]?.key });
  const [asked, setAsked] = useState(activeIndex);
  const choose = (index: number): void => setChosen({ index, key: routes[index]?.key });
  const place = routes.findIndex(({ key }) => key === chosen.key);
  const shown = place < 0 ? Math.max(0, Math.min(chosen.index, routes.length - 1)) : place;
  const isElsewhere = shown !== chosen.index || routes[shown]?.key !== chosen.key;
  if (activeIndex !== asked) {
    setAsked(activeIndex);
    if (activeIndex !== undefined) choose(activeIndex);
  } else if (routes[shown] && isElsewhere) choose(shown);
  return [shown, choose] as const;
}

/** A row of tabs over their scenes, which a finger can push aside. */
export function TabViewContainer<R extends TabRoute>({
  activeIndex,
  handleIndexChange,
  renderScene,
  scenes = {},
  renderTabBarTop,
  tabViewStyle,
  sceneContainerStyle,
  disableSwipe = false,
  tabBarPosition = 'top',
  animationEnabled = true,
  ...bar
}: TabViewContainerProps<R>) {
  const { routes } = bar;
  const styles = useStyles();
  const [shown, choose] = useChosenTab(routes, activeIndex);
  // The neighbours are built once the chosen scene stands.
  const standing = useDeferredValue(shown, -2);

  const goTo = (index: number): void => {
    if (index === shown || !routes[index]) return;
    choose(index);
    if (index !== activeIndex) handleIndexChange?.(index);
  };
  const swipe = useSwipe((direction) => goTo(shown - direction));
  const draw = (route: R): ReactNode => {
    if (renderScene) return renderScene({ route });
    const Scene = scenes[route.key];
    return Scene && <Scene route={route} />;
  };

  return (
    <div className={cx(styles.view, tabBarPosition === 'bottom' && styles.barAtBottom, tabViewStyle)}>
      {renderTabBarTop?.()}
      <VXTabBar {...bar} activeTab={shown} onTabPress={goTo} />
      {bar.isBorderNeeded && <div className={styles.divider} />}
      <div className={styles.window}>
        <div
          {...(!disableSwipe && swipe)}
          className={cx(styles.track, animationEnabled && styles.sliding)}
          style={{ transform: `translateX(${-100 * shown}%)` }}
        >
          {routes.map((route, index) => (
            <SceneFrame
              key={route.key}
              title={route.title}
              isShown={index === shown}
              isWanted={index === shown || Math.abs(index - standing) === 1}
              style={sceneContainerStyle}
              render={() => draw(route)}
            />
          ))}
        </div>
      </div>
    </div>
  );
}
