import { useNavigate } from 'react-router';
import type { IconName } from '@/components/icons/glyphs';
import { Icon } from '@/components/icons/Icon';
import type { PageHeaderRequest } from '@/components/navigation/pageHeader';
import { TabbedPageContainer } from '@/components/navigation/TabbedPageContainer';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import { service } from '@/core/services';
import { useSelector } from '@/core/store/hooks';
import { PageHeader } from '@/features/waiter/PageHeader';
import type { PlainTranslationKey } from '@/translations/key';
import { facts } from './navigation/facts';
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

const useFooterStyles = makeThemedStyles(({ colors, sizing }) => ({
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
}));

interface FooterButtonProps {
  icon: IconName;
  label: PlainTranslationKey;
  onPress: () => void;
}

function FooterButton({ icon, label, onPress }: FooterButtonProps) {
  const styles = useFooterStyles();
  const { sizing } = useAppTheme();
  return (
    <Pressable style={styles.button} onPress={onPress} testID={label}>
      <Icon name={icon} size={sizing.iconSize.sm} />
      <TranslatedText {...{ value: label }} size="xs" fontWeight={600} accent="inherit" textAlign="center" />
    </Pressable>
  );
}

/** Who works here, and the two ways out of the main screens. */
function RailFooter() {
  const styles = useFooterStyles();
  const navigate = useNavigate();
  const waiter = useSelector((state) => facts.activeWaiter?.(state));
  const pos = useSelector((state) => state.cashpoint.assigned?.cashpointId ?? '-');
  const logOut = (): void => {
    service('exitWaiter')?.();
    void navigate('/users', { replace: true });
  };
  return (
    <>
      <div className={styles.who}>
        <ThemedText size="xs" textAlign="center" accent="inherit" numberOfLines={2}>
          {[waiter?.firstName, waiter?.lastName].filter(Boolean).join(' ')}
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
        <div className={styles.content}>
          <ScreenRoutes routes={postLoginScreens} />
        </div>
      </TabbedPageContainer>
    </InactivityLogoutWarning>
  );
}
