import { useNavigate } from 'react-router';
import type { IconName } from '@/components/icons/glyphs';
import { Icon } from '@/components/icons/Icon';
import type { PageHeaderRequest } from '@/components/navigation/pageHeader';
import { TabbedPageContainer } from '@/components/navigation/TabbedPageContainer';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { cx } from '@/components/theme/cx';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { fullName } from '@/features/users/rules/names';
import { exitSuperUser } from '@/features/waiter/operations/superUser';
import { PageHeader } from '@/features/waiter/PageHeader';
import { selectSuperUser } from '@/features/waiter/selectors';
import { useWhoWorksHere } from '@/features/waiter/useWhoWorksHere';
import type { PlainTranslationKey } from '@/translations/key';
import { posActionsPath, usePostLoginRoutes } from './navigation/postLoginTabs';
import { postLoginScreens } from './routes';
import { ScreenRoutes } from './ScreenRoutes';
import { InactivityLogoutWarning } from './screens/InactivityLogoutWarning';

const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  content: {
    height: '100%',
    overflow: 'hidden',
    borderRadius: isMobile ? 0 : `${sizing.borderRadius.lg}px 0 0 ${sizing.borderRadius.lg}px`,
    background: colors.backgroundColors.body,
  },
}));

const useFooterStyles = makeThemedStyles(({ colors, sizing, palette }) => ({
  who: { paddingInline: sizing.spacing[10], color: colors.navigation.element.text },
  button: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 2,
    width: '100%',
    minHeight: 56,
    color: colors.navigation.element.text,
    [PRESSED]: { background: colors.navigation.element.activeBackground },
  },
  manager: { width: '100%', background: colors.backgroundColors.admin, color: palette.neutral900 },
  managerName: { padding: `${sizing.spacing[20]}px ${sizing.spacing[10]}px 0` },
  leave: { color: 'inherit', [PRESSED]: { background: 'transparent', opacity: 0.6 } },
}));

interface FooterButtonProps {
  icon: IconName;
  label: PlainTranslationKey;
  onPress: () => void;
  style?: string;
}

function FooterButton({ icon, label, onPress, style }: FooterButtonProps) {
  const styles = useFooterStyles();
  const { sizing } = useAppTheme();
  return (
    <Pressable style={cx(styles.button, style)} onPress={onPress} testID={label}>
      <Icon name={icon} size={sizing.iconSize.sm} />
      <TranslatedText value={label} size="xs" fontWeight={600} accent="inherit" textAlign="center" />
    </Pressable>
  );
}

/** The list of bills is the manager's while one has stepped in: without a word, the waiter's own seem to be gone. */
function ManagerHere() {
  const styles = useFooterStyles();
  const dispatch = useDispatch();
  const manager = useSelector(selectSuperUser);
  if (!manager) return null;
  return (
    <div className={styles.manager}>
      <ThemedText size="xs" textAlign="center" accent="inherit" numberOfLines={2} style={styles.managerName}>
        {fullName(manager)}
      </ThemedText>
      <FooterButton
        icon="exit-to-app"
        label="labels.waiter.superuser"
        style={styles.leave}
        onPress={() => dispatch(exitSuperUser())}
      />
    </div>
  );
}

/** Who works here, and the two ways out of the main screens. */
function RailFooter() {
  const styles = useFooterStyles();
  const navigate = useNavigate();
  const { name, pos, logOut } = useWhoWorksHere();
  return (
    <>
      <ManagerHere />
      <div className={styles.who}>
        <ThemedText size="xs" textAlign="center" accent="inherit" numberOfLines={2}>
          {name}
        </ThemedText>
        <TranslatedText value="labels.pos" i18nOptions={{ pos }} size="xs" textAlign="center" accent="inherit" />
      </div>
      <FooterButton icon="menu" label="labels.posActions.posActions" onPress={() => navigate(posActionsPath)} />
      <FooterButton icon="login" label="labels.logOut" onPress={logOut} />
    </>
  );
}

const renderFooter = () => <RailFooter />;
const renderMobileHeader = (request: PageHeaderRequest) => <PageHeader {...request} />;

/** The frame of the screens that a waiter works in. */
export function PostLoginRoutes() {
  const { routes } = usePostLoginRoutes();
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  return (
    <InactivityLogoutWarning>
      <TabbedPageContainer routes={routes} footerRenderer={renderFooter} mobileHeaderRenderer={renderMobileHeader}>
        <main className={styles.content}>
          <ScreenRoutes routes={postLoginScreens} />
        </main>
      </TabbedPageContainer>
    </InactivityLogoutWarning>
  );
}
