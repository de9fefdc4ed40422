import type { ReactNode } from 'react';
import { useNavigate } from 'react-router';
import { RoundIconButton } from '@/components/buttons/RoundIconButton';
import { FadedScroll } from '@/components/lists/FadedScroll';
import { BottomNavigationBar } from '@/components/navigation/BottomNavigationBar';
import { DrawerPageHeader } from '@/components/navigation/DrawerPageHeader';
import { DrawerRouteItem } from '@/components/navigation/DrawerRouteItem';
import type { NavigationRoute } from '@/components/navigation/navigationRoute';
import type { PageHeaderDrawer } from '@/components/navigation/pageHeader';
import { PageHeaderContext } from '@/components/navigation/pageHeader';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import type { ActionRoute } from './actionRoutes';
import { BILLS } from './guardRules';
import { MobilePageHeader } from './MobilePageHeader';
import { actionsRoute } from './postLoginTabs';

interface DrawerProps {
  /** The pages of the menu. */
  routes: readonly ActionRoute[];
  /** Under the menu. */
  footerRenderer: () => ReactNode;
}

interface DrawerNavigationLayoutProps extends DrawerProps {
  /** The main screens, to which a phone's bar leads. */
  tabs: readonly NavigationRoute[];
  /** The page that is open. */
  children: ReactNode;
}

const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  frame: {
    display: 'flex',
    flexDirection: isMobile ? 'column' : 'row',
    width: '100%',
    height: '100%',
    background: colors.backgroundColors.body,
  },
  drawer: {
    display: 'flex',
    flexDirection: 'column',
    flexShrink: 0,
    gap: sizing.spacing[40],
    width: 275,
    padding: sizing.spacing[40],
  },
  header: { display: 'flex' },
  list: { flex: 1 },
  routes: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[10] },
  page: { display: 'flex', flex: 1, flexDirection: 'column', minWidth: 0, minHeight: 0 },
}));

const drawerHeader: PageHeaderDrawer = { renderPageHeader: (request) => <DrawerPageHeader {...request} /> };
const mobileHeader: PageHeaderDrawer = { renderPageHeader: (request) => <MobilePageHeader {...request} /> };

function Drawer({ routes, footerRenderer }: DrawerProps) {
  const styles = useStyles(false);
  const { colors } = useAppTheme();
  const navigate = useNavigate();
  return (
    <nav className={styles.drawer}>
      <div className={styles.header}>
        <RoundIconButton
          type="flat"
          icon="arrow-back"
          iconColor={colors.general.active}
          label="labels.button.back"
          onPress={() => navigate(BILLS)}
        />
      </div>
      <FadedScroll containerStyle={styles.list} style={styles.routes}>
        {routes.map(({ path, ...route }) => (
          <DrawerRouteItem key={path} path={`/actions/${path}`} {...route} testID={path} />
        ))}
      </FadedScroll>
      {footerRenderer()}
    </nav>
  );
}

/**
 * The menu at the side of the page that is open; on a phone the menu is a page of its own, and the bar below leads back
 * to the main screens. One frame for both, so that a tablet can be turned while somebody fills in a form.
 */
export function DrawerNavigationLayout({ tabs, children, ...drawer }: DrawerNavigationLayoutProps) {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const styles = useStyles(isMobile);
  return (
    <PageHeaderContext value={isMobile ? mobileHeader : drawerHeader}>
      <div className={styles.frame}>
        {!isMobile && <Drawer {...drawer} />}
        <div className={styles.page}>{children}</div>
        {isMobile && <BottomNavigationBar routes={tabs} currentPath={actionsRoute.path} />}
      </div>
    </PageHeaderContext>
  );
}
