/*
 * Shows the frame of the main screens with a sample screen in it, and below that two menu rows
 * with a page header. The sample screen gets its header from a function in the context, so the
 * code around it decides how title, subtitle and actions are drawn.
 */
import { useContext } from 'react';
import { MemoryRouter } from 'react-router';
import { Button } from '../buttons/Button';
import { Specimens } from '../gallery/Specimens';
import { makeThemedStyles } from '../theme/makeThemedStyles';
import { DrawerPageHeader } from './DrawerPageHeader';
import { DrawerRouteItem } from './DrawerRouteItem';
import type { NavigationRoute } from './navigationRoute';
import { TabbedPageHeaderContext } from './pageHeader';
import { TabbedPageContainer } from './TabbedPageContainer';

/**
 * Covers a badge with a count, a badge of zero and a disabled entry.
 */
const routes: NavigationRoute[] = [
  { path: '/bills', label: 'labels.bills', icon: 'receipt-outline', badge: { label: 12 } },
  { path: '/orders', label: 'labels.kds.title', icon: 'restaurant', badge: { label: 0 } },
  { path: '/tickets', label: 'labels.voucher.tickets', icon: 'ticket-confirmation-outline', disabled: true },
];

/**
 * The fixed height bounds the frame, which in the gallery has no full screen to fill.
 */
const useStyles = makeThemedStyles(({ colors }) => ({
  frame: { width: '100%', height: 420 },
  screen: { flex: 1, paddingInline: 20, background: colors.backgroundColors.body },
  menu: { display: 'grid', gap: 4 },
}));

/**
 * Has to be a component of its own inside the container, as a context is read from the providers
 * above the reader.
 */
function Screen() {
  const styles = useStyles();
  const { renderPageHeader } = useContext(TabbedPageHeaderContext);
  return (
    <div className={styles.screen}>
      {renderPageHeader({
        title: 'labels.openBills',
        subtitle: 'Terrace',
        actions: <Button label="labels.today" type="secondary" />,
      })}
    </div>
  );
}

/**
 * The rows call `useNavigate`, which throws outside a router. A `MemoryRouter` keeps the location
 * to itself, so presses here leave the browser's address alone.
 */
export default function NavigationGallery() {
  const styles = useStyles();
  return (
    <MemoryRouter initialEntries={['/postLogin/bills']}>
      <Specimens name="The frame of the main screens">
        <div className={styles.frame}>
          <TabbedPageContainer routes={routes}>
            <Screen />
          </TabbedPageContainer>
        </div>
      </Specimens>
      <Specimens name="A menu's rows and its page header" inColumn>
        <div className={styles.menu}>
          <DrawerRouteItem path="/bills" label="labels.bills" icon="receipt-outline" badge={{ rawLabel: 3 }} />
          <DrawerRouteItem path="/orders" label="labels.kds.title" icon="restaurant" badge={{ rawLabel: 0 }} />
        </div>
        <DrawerPageHeader title="labels.openBills" subtitle="Everything that isn't paid" />
      </Specimens>
    </MemoryRouter>
  );
}
