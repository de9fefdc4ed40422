/*
 * Heads the waiter login with the logo, the name of the sale point and whatever actions fit the
 * state of the till. The kitchen button needs loaded data; a refresh shows a spinner; and when the
 * caller says that nobody can log in, buttons to reload the data and to log out take the spinner's
 * place. Holding the logo asks the caller to switch the hidden admins on or off.
 */
import { useState } from 'react';
import { AppLogo } from '@/components/art/logos';
import { Button } from '@/components/buttons/Button';
import { Pressable } from '@/components/press/Pressable';
import { Spinner } from '@/components/small/Spinner';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { LogOutDialog } from '@/features/logOut/LogOutDialog';
import { reloadData } from '@/features/waiter/operations/reloadData';
import { KdsTitleButton } from './KdsTitleButton';

interface WaiterLoginHeaderProps {
  salePointName: string;
  /**
   * The header keeps no record of whether they are shown; it only reports the long press.
   */
  onToggleHiddenAdmins: () => void;
  /** Nobody can log in: there has to be another way on. */
  hasWaysOut: boolean;
  /**
   * Matters only together with `hasWaysOut`, where it puts the reload button into its loading
   * state.
   */
  isDataFetching: boolean;
}

/**
 * How long the logo has to be held, in milliseconds. A short press has no handler and does
 * nothing.
 */
const LOGO_HOLD_TIME = 3000;

/**
 * On a phone the header may wrap, and the buttons claim the full width, so they move to a line of
 * their own below the logo and the name.
 */
const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  header: {
    display: 'flex',
    flexShrink: 0,
    flexWrap: isMobile ? 'wrap' : 'nowrap',
    alignItems: 'center',
    gap: sizing.spacing[50],
    minHeight: 52,
  },
  logo: { display: 'flex', flexShrink: 0, padding: '8px 0' },
  name: { flex: 1, minWidth: 0 },
  loading: { display: 'flex', flexShrink: 0, alignItems: 'center', gap: sizing.spacing[30] },
  buttons: { display: 'flex', gap: sizing.spacing[40], width: isMobile ? '100%' : undefined },
  /** The pattern behind doesn't show through. */
  button: { background: colors.backgroundColors.lighter },
}));

/**
 * Kept apart from the header so that the state of the logout question exists only while the
 * buttons are shown. If they go away, an open question goes with them.
 */
function WaysOut({ isDataFetching }: { isDataFetching: boolean }) {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const styles = useStyles(isMobile);
  const dispatch = useDispatch();
  // Pressing the button merely opens the dialog; nothing is logged out by the press itself.
  const [isAsking, setAsking] = useState(false);
  return (
    <div className={styles.buttons}>
      <Button
        label="labels.settings.reloadData"
        type="secondary"
        leftIcon="refresh"
        loading={isDataFetching}
        maxWidth={isMobile}
        style={styles.button}
        onPress={() => dispatch(reloadData())}
      />
      <Button
        label="labels.waiter.logOut"
        type="secondary"
        leftIcon="logout"
        maxWidth={isMobile}
        style={styles.button}
        onPress={() => setAsking(true)}
      />
      <LogOutDialog visible={isAsking} onClose={() => setAsking(false)} />
    </div>
  );
}

/**
 * An `output` element is a polite live region, so screen readers can announce the text without
 * interrupting. A phone has room for the spinner alone.
 */
function Loading({ isMobile }: { isMobile: boolean }) {
  const styles = useStyles(isMobile);
  return (
    <output className={styles.loading}>
      <Spinner />
      {!isMobile && <TranslatedText value="labels.loadingAppData" size="sm" accent="secondary" />}
    </output>
  );
}

export function WaiterLoginHeader({
  salePointName,
  onToggleHiddenAdmins,
  hasWaysOut,
  isDataFetching,
}: WaiterLoginHeaderProps) {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const styles = useStyles(isMobile);
  // Read from the store and not from the props, since it decides both on the kitchen button and on
  // whether a load counts as a refresh.
  const isLoaded = useSelector((state) => state.dataSync.dataLoaded);
  // The first load has the whole screen to itself.
  const isRefreshing = useSelector((state) => state.session.dataFetching) && isLoaded;
  // The logo is hidden from assistive technology and left out of the tab order, because its only
  // action is the long press. The refresh spinner gives way to the ways out, as their reload
  // button shows the loading itself.
  return (
    <header className={styles.header}>
      <Pressable
        aria-hidden
        tabIndex={-1}
        style={styles.logo}
        onLongPress={onToggleHiddenAdmins}
        delayLongPress={LOGO_HOLD_TIME}
        testID="logo"
      >
        <AppLogo height={isMobile ? 32 : 40} />
      </Pressable>
      <ThemedText as="h1" type="title" size="2xl" fontWeight={600} numberOfLines={1} style={styles.name}>
        {salePointName}
      </ThemedText>
      {isLoaded && <KdsTitleButton />}
      {isRefreshing && !hasWaysOut && <Loading isMobile={isMobile} />}
      {hasWaysOut && <WaysOut isDataFetching={isDataFetching} />}
    </header>
  );
}
