/*
 * Lays out the screen on which a till is activated, by code or by credentials. It keeps no form
 * state: values, the chosen tab and the busy flag come in as props, and each change goes back out
 * through a callback. The props pass whole from the screen to the card, which picks the form to
 * show. Brand, banner and footer around it take only the device type and their own hooks.
 */
import { BackgroundPattern } from '@/components/art/BackgroundPattern';
import { LoadingScreenLogo } from '@/components/art/logos';
import { TabletPicture } from '@/components/art/TabletPicture';
import { Button } from '@/components/buttons/Button';
import { KeyboardDismissView } from '@/components/keyboard/KeyboardDismissView';
import { ProductFooter } from '@/components/page/ProductFooter';
import { SegmentedTabSelector } from '@/components/tabs/SegmentedTabSelector';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import type { ActivationSegments } from '@/features/auth/rules/activationCode';
import { UnsentNotice } from '@/features/logOut/UnsentNotice';
import { useExitApp } from '@/features/support/useExitApp';
import { useTranslate } from '@/translations/useTranslate';
import { ActivationCodeForm } from './ActivationCodeForm';
import type { CredentialsField } from './AdminLoginForm';
import { AdminLoginForm } from './AdminLoginForm';
import { FundingLogo } from './FundingLogo';
import { LanguageChooser } from './LanguageChooser';

/**
 * Doubles as the value of the tab selector, so a further mode needs a tab and a form in the card
 * as well.
 */
export type LoginMode = 'activation' | 'credentials';

/**
 * The caller owns everything typed. The card unmounts one form when it shows the other, so
 * whatever should outlast a change of tab has to be held up there.
 */
interface LoginScreenProps {
  activationSegments: ActivationSegments;
  onActivationSegmentsChange: (segments: ActivationSegments) => void;
  onActivate: () => void;
  /**
   * One flag for both ways in: whichever form is on screen gets it as its loading state.
   */
  isActivating: boolean;
  loginMode: LoginMode;
  onLoginModeChange: (mode: LoginMode) => void;
  username: string;
  password: string;
  /**
   * One handler serves both credentials; the field name tells which of them changed.
   */
  handleChange: (field: CredentialsField, value: string) => void;
  handleSubmit: () => void;
}

/**
 * The device type is a parameter because phone, tablet and desktop differ in numbers as well as in
 * direction. The card, for example, is 392 wide on a desktop, the full width on a phone and 340 on
 * anything else.
 */
const useStyles = makeThemedStyles(({ colors, sizing, shadows }, deviceType: DeviceType) => {
  const isMobile = deviceType === DeviceType.Mobile;
  const { spacing, borderRadius } = sizing;
  // The scroller is the part that scrolls. Its content may grow to push the footer down but has a
  // shrink factor of 0, and header and footer don't shrink either, so a low window makes the page
  // scroll rather than squash the form. The form's minimum height keeps the card from collapsing
  // when the shorter form is shown.
  return {
    page: { position: 'relative', isolation: 'isolate' },
    scroller: {
      display: 'flex',
      flexDirection: 'column',
      gap: spacing[60],
      height: '100%',
      padding: spacing[60],
      overflowY: 'auto',
      /** The field in use stays clear of the on-screen keyboard, with the button below it. */
      scrollPaddingBottom: 150,
    },
    header: { display: 'flex', flexShrink: 0, alignItems: 'center', justifyContent: 'space-between' },
    brand: { display: 'flex', alignItems: 'center', gap: spacing[25], color: colors.general.tarquelFill },
    name: { display: 'flex', flexDirection: 'column', alignItems: 'flex-end' },
    content: {
      display: 'flex',
      flex: '1 0 auto',
      flexDirection: isMobile ? 'column' : 'row',
      alignItems: isMobile ? 'stretch' : 'center',
      justifyContent: isMobile ? 'flex-start' : 'space-between',
      gap: spacing[isMobile ? 60 : 70],
      alignSelf: 'center',
      width: '100%',
      maxWidth: isMobile ? 480 : 1240,
    },
    banner: {
      display: 'flex',
      flex: isMobile ? undefined : 1,
      alignItems: 'center',
      justifyContent: 'space-between',
      flexDirection: isMobile ? 'row-reverse' : 'row',
      gap: spacing[50],
      minWidth: 0,
    },
    picture: isMobile ? { width: 150 } : { flexShrink: 0, width: '30vw', minWidth: 300, maxWidth: 520 },
    card: {
      flexShrink: 0,
      borderRadius: borderRadius.lg,
      width: isMobile ? '100%' : deviceType === DeviceType.Desktop ? 392 : 340,
      overflow: 'hidden',
      background: colors.backgroundColors.lighter,
      boxShadow: shadows.shadow3,
    },
    form: {
      display: 'flex',
      flexDirection: 'column',
      gap: spacing[40],
      minHeight: isMobile ? 282 : 330,
      padding: isMobile ? spacing[60] : spacing[50],
    },
    footer: { display: 'flex', flexShrink: 0, flexDirection: 'column', gap: spacing[40] },
    footerLine: {
      display: 'flex',
      flexWrap: 'wrap',
      alignItems: 'center',
      justifyContent: isMobile ? 'center' : 'flex-end',
      gap: spacing[40],
    },
  };
});

/**
 * The texts inherit their colour from the wrapper, so the brand colour is set in one place for
 * both of them.
 */
function Brand() {
  const styles = useStyles(useDeviceType());
  return (
    <div className={styles.brand}>
      <LoadingScreenLogo width={40} height={40} />
      <div className={styles.name}>
        <ThemedText type="title" size="3xl" fontWeight={800} fontStyle="italic" lineHeight={1} accent="inherit">
          Vornex
        </ThemedText>
        <ThemedText size="xs" fontWeight={700} lineHeight={1} accent="inherit">
          POS
        </ThemedText>
      </div>
    </div>
  );
}

/**
 * Picture and slogan share a row on every device. On a phone the row is reversed, which puts the
 * text on the left and the picture on the right, and the text alignment changes to match.
 */
function Banner() {
  const deviceType = useDeviceType();
  const styles = useStyles(deviceType);
  // Both lines of the heading spread these props and differ only in text and weight. Without `as
  // const` the values would widen to plain strings and no longer fit props that accept only
  // certain words.
  const text = {
    type: 'title',
    size: deviceType === DeviceType.Mobile ? '2xl' : '3xl',
    lineHeight: 1.2,
    textAlign: deviceType === DeviceType.Mobile ? 'left' : 'right',
  } as const;
  return (
    <div className={styles.banner}>
      <div className={styles.picture}>
        <TabletPicture width="100%" />
      </div>
      <h1>
        <TranslatedText {...text} value="labels.auth.bannerTitle" fontWeight={500} />
        <TranslatedText {...text} value="labels.auth.bannerSubtitle" fontWeight={800} />
      </h1>
    </div>
  );
}

/**
 * Only the form of the current mode is mounted. The notice about unsent data stands above the
 * condition, so it stays in place whichever tab is open.
 */
function FormCard(props: LoginScreenProps) {
  const styles = useStyles(useDeviceType());
  const translate = useTranslate();
  const { loginMode, isActivating } = props;
  // The activation form gets its props one by one under names of its own. The credentials form
  // gets the whole set by spreading, with `isLoading` added after it because the screen calls that
  // flag `isActivating`.
  return (
    <section className={styles.card}>
      <SegmentedTabSelector
        value={loginMode}
        onChange={props.onLoginModeChange}
        options={[
          { value: 'activation', label: translate('labels.auth.activationCodeTab') },
          { value: 'credentials', label: translate('labels.auth.credentialsTab') },
        ]}
      />
      <div className={styles.form}>
        <UnsentNotice />
        {loginMode === 'activation' ? (
          <ActivationCodeForm
            segments={props.activationSegments}
            onSegmentsChange={props.onActivationSegmentsChange}
            onActivate={props.onActivate}
            isLoading={isActivating}
          />
        ) : (
          <AdminLoginForm {...props} isLoading={isActivating} />
        )}
      </div>
    </section>
  );
}

function Footer() {
  const styles = useStyles(useDeviceType());
  // Yields nothing where the app can't be closed from within; the button is then left out and the
  // logo has the line to itself.
  const exitApp = useExitApp();
  return (
    <footer className={styles.footer}>
      <div className={styles.footerLine}>
        {exitApp && <Button label="labels.closeApp" type="secondary" onPress={exitApp} />}
        <FundingLogo />
      </div>
      <ProductFooter />
    </footer>
  );
}

/** The first screen of a new till: it belongs to nobody yet. */
export function LoginScreen(props: LoginScreenProps) {
  // The page is isolated, so the stacking of the background pattern and the content is settled
  // inside it and can't mix with what lies outside. The header stays within the scroller and moves
  // away with the rest.
  const styles = useStyles(useDeviceType());
  return (
    <KeyboardDismissView style={styles.page}>
      <BackgroundPattern />
      <div className={styles.scroller}>
        <header className={styles.header}>
          <Brand />
          <LanguageChooser />
        </header>
        <main className={styles.content}>
          <Banner />
          <FormCard {...props} />
        </main>
        <Footer />
      </div>
    </KeyboardDismissView>
  );
}
