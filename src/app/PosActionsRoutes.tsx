import type { ReactNode } from 'react';
import { Navigate } from 'react-router';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { appVersion } from '@/core/constants/environment';
import { useSelector } from '@/core/store/hooks';
import { selectCashpointId } from '@/features/cashpoint/selectors';
import { selectCompanyInfo } from '@/features/config/selectors';
import { useAvailableActionRoutes } from './navigation/actionRoutes';
import { DrawerNavigationLayout } from './navigation/DrawerNavigationLayout';
import { actionsRoute, usePostLoginRoutes } from './navigation/postLoginTabs';
import { actionScreens } from './routes';
import { ScreenRoutes } from './ScreenRoutes';
import { InactivityLogoutWarning } from './screens/InactivityLogoutWarning';
import { SettingsNavigationList } from './settings/SettingsNavigationList';

const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  content: {
    height: '100%',
    overflow: 'hidden',
    borderRadius: isMobile ? 0 : `${sizing.borderRadius.lg}px 0 0 ${sizing.borderRadius.lg}px`,
    paddingInline: isMobile ? 0 : sizing.spacing[60],
    background: colors.backgroundColors.body,
  },
}));

/** What support asks for first. */
function DrawerFooter() {
  const company = useSelector((state) => selectCompanyInfo(state).companyName?.textValue || '-');
  const pos = useSelector(selectCashpointId) ?? '-';
  const text = { size: 'xs', accent: 'secondary' } as const;
  return (
    <footer>
      <ThemedText {...text}>{appVersion}</ThemedText>
      <TranslatedText {...text} value="labels.posId" customTextAfterTranslation={`: ${pos}`} />
      <ThemedText {...text}>{company}</ThemedText>
    </footer>
  );
}

const renderFooter = (): ReactNode => <DrawerFooter />;

/** A phone's menu is a page; elsewhere the menu is in sight anyway, so its first page is opened. */
function Menu() {
  const [first] = useAvailableActionRoutes();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  return isMobile || !first ? <SettingsNavigationList /> : <Navigate replace to={`/actions/${first.path}`} />;
}

const pages = [
  { path: '/mobileNavigation', element: <Menu /> },
  ...actionScreens,
  { path: '*', element: <Navigate replace to={actionsRoute.path} /> },
];

/** The menu of all that a waiter does beside selling. */
export function PosActionsRoutes() {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const actionRoutes = useAvailableActionRoutes();
  const { routes: tabs } = usePostLoginRoutes();
  return (
    <InactivityLogoutWarning>
      <DrawerNavigationLayout routes={actionRoutes} tabs={tabs} footerRenderer={renderFooter}>
        <main className={styles.content}>
          <ScreenRoutes routes={pages} />
        </main>
      </DrawerNavigationLayout>
    </InactivityLogoutWarning>
  );
}
