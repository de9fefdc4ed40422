/*
 * Builds the frame around the main screens and picks its shape by device type: a row with the rail
 * on the left, or on a phone a column with the bar at the bottom. It also provides the header
 * renderer through both header contexts, so a screen inside asks for a header without knowing the
 * frame. The rail's props are gathered into one object; the rail gets all of it, the bar only the
 * routes.
 */
import type { ReactNode } from 'react';
import { useMemo } from 'react';
import { useLocation } from 'react-router';
import { LoadingScreenLogo } from '../art/logos';
import { DeviceType, useDeviceType } from '../theme/deviceType';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { BottomNavigationBar } from './BottomNavigationBar';
import type { NavigationRoute } from './navigationRoute';
import type { PageHeaderRequest } from './pageHeader';
import { PageHeaderContext, TabbedPageHeaderContext } from './pageHeader';
import { SideRailRouteItem } from './SideRailRouteItem';
import { TabbedPageHeader } from './TabbedPageHeader';

interface RailProps {
  routes: readonly NavigationRoute[];
  /**
   * Wins over headerRenderer: when set, neither that nor the logo is drawn. A phone has no rail,
   * so there it changes nothing, and neither do the two renderers below.
   */
  hideHeader?: boolean;
  /** Takes the logo's place at the top of the rail. */
  headerRenderer?: () => ReactNode;
  footerRenderer?: () => ReactNode;
}

export interface TabbedPageContainerProps extends RailProps {
  /** A phone's header also tells who is logged in, which the kit doesn't know. */
  mobileHeaderRenderer?: (request: PageHeaderRequest) => ReactNode;
  /** The routed screens. */
  children: ReactNode;
}

/**
 * In pixels. The rail doesn't shrink, so a narrow window takes the room from the content.
 */
const RAIL_WIDTH = 112;

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  row: { display: 'flex', width: '100%', height: '100%', background: colors.navigation.background },
  column: { display: 'flex', flexDirection: 'column', width: '100%', height: '100%' },
  content: { display: 'flex', flexDirection: 'column', flex: 1, minWidth: 0, minHeight: 0 },
  rail: { display: 'flex', flexDirection: 'column', flexShrink: 0, width: RAIL_WIDTH },
  header: {
    display: 'flex',
    flexShrink: 0,
    alignItems: 'center',
    justifyContent: 'center',
    height: 98,
    color: colors.navigation.logo,
  },
  routes: { display: 'flex', flexDirection: 'column', flex: 1, minHeight: 0, overflowY: 'auto' },
  footer: {
    display: 'flex',
    flexDirection: 'column',
    flexShrink: 0,
    alignItems: 'center',
    gap: sizing.spacing[20],
    paddingBlock: sizing.spacing[40],
  },
}));

/**
 * The logo stands in when headerRenderer is missing and also when it returns null or undefined,
 * because of the ??. A renderer that wants an empty top has to return something else, such as an
 * empty fragment.
 */
function SideRail({ routes, hideHeader, headerRenderer, footerRenderer }: RailProps) {
  const styles = useStyles();
  return (
    <nav className={styles.rail}>
      {!hideHeader &&
        (headerRenderer?.() ?? (
          <div className={styles.header}>
            <LoadingScreenLogo width={56} height={56} />
          </div>
        ))}
      <div className={styles.routes}>
        {routes.map((route) => (
          <SideRailRouteItem key={route.path} {...route} testID={route.label} />
        ))}
      </div>
      {footerRenderer && <div className={styles.footer}>{footerRenderer()}</div>}
    </nav>
  );
}

/**
 * The first route whose path ends the location is the current one, so the order of the routes
 * decides when several fit. With none fitting, currentPath is undefined.
 */
function BottomBar({ routes }: Pick<RailProps, 'routes'>) {
  const { pathname } = useLocation();
  return <BottomNavigationBar routes={routes} currentPath={routes.find(({ path }) => pathname.endsWith(path))?.path} />;
}

/** The frame of the main screens: a rail at their side, or on a phone a bar below them. */
export function TabbedPageContainer({ mobileHeaderRenderer, children, ...rail }: TabbedPageContainerProps) {
  const styles = useStyles();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  // Memoised because the object is a context value: a new one on each render would redraw every
  // screen that reads the context. The caller should keep mobileHeaderRenderer stable for the same
  // reason, since a new function makes a new value.
  const header = useMemo(() => {
    const usual = (request: PageHeaderRequest): ReactNode => <TabbedPageHeader {...request} />;
    // The caller's renderer counts only on a phone. Without it, or on a wider device, the usual
    // header is drawn.
    return { renderPageHeader: (isMobile && mobileHeaderRenderer) || usual };
  }, [isMobile, mobileHeaderRenderer]);
  // The content keeps its place between the two conditional siblings, whichever of them is drawn.
  // React therefore keeps the screens and their state when the device type changes, for instance
  // after a resize.
  return (
    <PageHeaderContext value={header}>
      <TabbedPageHeaderContext value={header}>
        <div className={isMobile ? styles.column : styles.row}>
          {!isMobile && <SideRail {...rail} />}
          <div className={styles.content}>{children}</div>
          {isMobile && <BottomBar routes={rail.routes} />}
        </div>
      </TabbedPageHeaderContext>
    </PageHeaderContext>
  );
}
