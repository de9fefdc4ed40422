/*
 * Holds the till between two waiters: it shows the users, takes a pick or a card, and asks the
 * picked user for a password. A pick has to pass `checkMayLogIn` before the password screen
 * replaces header and lists; going back clears it again. A card goes straight to its own login
 * operation. Several steps wait until the saved state is restored: sending pending bills, handling
 * a card and showing the popups. What fills the middle depends on whether data is loaded, loading
 * or neither.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import { BackgroundPattern } from '@/components/art/BackgroundPattern';
import { Spinner } from '@/components/small/Spinner';
import { TabViewContainer } from '@/components/tabs/TabViewContainer';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { setCrashTag } from '@/core/platform/crashReports';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { restored, selectIsRestoring } from '@/core/store/persistence';
import { sendPendingInvoices } from '@/features/billing/operations/submitInvoice';
import { selectCashpointId } from '@/features/cashpoint/selectors';
import { selectCompanyInfo } from '@/features/config/selectors';
import { useDistanceReaderCardRead } from '@/features/devices/readers/useDistanceReaderCardRead';
import { useMagnetCardReader } from '@/features/devices/readers/useMagnetCardReader';
import { DataUpdatePopup } from '@/features/settings/DataUpdatePopup';
import { DeveloperInfoModal } from '@/features/support/DeveloperInfoModal';
import { AppUpdateModal } from '@/features/updates/AppUpdateModal';
import { checkForWindowsUpdate } from '@/features/updates/operations';
import { selectUser } from '@/features/users/selectors';
import type { PosUser } from '@/features/users/types';
import { useLoginUsers } from '@/features/users/useLoginUsers';
import { useTranslate } from '@/translations/useTranslate';
import { checkMayLogIn, giveUpLogin, handleCardLogIn, selectWaiter } from '../operations/logIn';
import { DataLoadingErrorScreen } from './DataLoadingErrorScreen';
import { PasswordEntryScreen } from './PasswordEntryScreen';
import { RecentLoginsList } from './RecentLoginsList';
import { UserList } from './UserList';
import { WaiterLoginHeader } from './WaiterLoginHeader';

/**
 * The parameter affects only the background of the tabs, which take over the frame that the panels
 * draw on larger screens.
 */
const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  screen: {
    position: 'relative',
    display: 'flex',
    flexDirection: 'column',
    gap: sizing.spacing[60],
    height: '100%',
    padding: sizing.spacing[60],
    background: colors.backgroundColors.body,
    isolation: 'isolate',
  },
  content: { display: 'flex', flex: 1, gap: sizing.spacing[60], minHeight: 0 },
  loading: {
    display: 'flex',
    flex: 1,
    flexDirection: 'column',
    alignItems: 'center',
    justifyContent: 'center',
    gap: sizing.spacing[50],
  },
  tabs: {
    border: `1px solid ${colors.border.light}`,
    borderRadius: sizing.borderRadius.lg,
    overflow: 'hidden',
    background: isMobile ? colors.backgroundColors.lighter : undefined,
  },
}));

/**
 * The `loading` style is the same for all devices, so a fixed `false` will do.
 */
function Loading() {
  const styles = useStyles(false);
  return (
    <output className={styles.loading}>
      <Spinner size="large" />
      <TranslatedText value="labels.loadingAppData" fontWeight={600} accent="primaryMuted" />
    </output>
  );
}

interface ListsProps {
  users: readonly PosUser[];
  onPick: (user: PosUser) => void;
}

/** The two lists side by side; a phone has a tab for each, and begins with those who worked here last. */
function Lists({ users, onPick }: ListsProps) {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const styles = useStyles(isMobile);
  const translate = useTranslate();
  const history = useSelector((state) => state.auth.waiterHistory);
  // Creating both elements costs little: on a phone, a list is mounted only when the tab container
  // draws its scene.
  const recent = <RecentLoginsList history={history} onPick={onPick} />;
  const all = <UserList users={users} onPick={onPick} />;
  if (!isMobile) {
    return (
      <>
        {recent}
        {all}
      </>
    );
  }
  // With an empty history the tab of all users opens first, since the other one would have nobody
  // to offer. The scene is told by the `index` in its route, so these numbers have to match the
  // order of the tabs.
  return (
    <TabViewContainer
      routes={[
        { key: 'usersHistory', title: translate('labels.waiter.recentlyLoggedIn'), index: 0 },
        { key: 'usersList', title: translate('labels.waiter.allUsers'), index: 1 },
      ]}
      activeIndex={history.length > 0 ? 0 : 1}
      renderScene={({ route }) => (route.index === 0 ? recent : all)}
      isBorderNeeded
      tabViewStyle={styles.tabs}
    />
  );
}

/** Once for each time that nobody works here. */
function useArrival(isRestoring: boolean): void {
  const dispatch = useDispatch();
  const isOnline = useSelector((state) => state.offline.online);
  // Remembers that the update check was started. A ref survives drawing without causing any, and
  // lasts as long as the screen is mounted, so losing and regaining the connection doesn't start a
  // second check.
  const hasLooked = useRef(false);
  useEffect(() => {
    // Before the restore is over, bills saved earlier may not be in the store yet. The effect runs
    // again when the flag falls, and at once if the screen appears later. A failure is only
    // logged, so it doesn't hinder a login.
    if (isRestoring) return;
    dispatch(sendPendingInvoices()).catch((error) => console.warn('Bills were not sent:', error));
  }, [dispatch, isRestoring]);
  useEffect(() => {
    // Offline the check is merely put off: the effect runs again when the connection comes,
    // because the ref is not set until then.
    if (!isOnline || hasLooked.current) return;
    hasLooked.current = true;
    void dispatch(checkForWindowsUpdate());
  }, [isOnline, dispatch]);
}

function useCrashTags(): void {
  const companyName = useSelector((state) => selectCompanyInfo(state).companyName?.textValue);
  const cashpointId = useSelector(selectCashpointId);
  // Runs again when either value changes. An empty company name becomes a dash too, whereas for
  // the id only a missing value does, so an id of 0 would be kept.
  useEffect(() => {
    setCrashTag('companyName', companyName || '-');
    setCrashTag('cashpointId', cashpointId ?? '-');
  }, [companyName, cashpointId]);
}

function useCardLogIn(): void {
  const dispatch = useDispatch();
  // A card read during startup isn't dropped: it waits for the saved state and is handled then.
  // Both kinds of reader share this path.
  const logIn = (card: string): void => void restored().then(() => dispatch(handleCardLogIn(card)));
  useMagnetCardReader(logIn);
  useDistanceReaderCardRead(logIn);
}

/** The picked user as the till knows them now: a data load may take them away while the password is typed. */
function usePick() {
  const dispatch = useDispatch();
  // Only the id is kept. The user is looked up in the store each time, so a load that changes them
  // shows here, and one that removes them brings the lists back.
  const [pickedId, setPickedId] = useState<number>();
  const picked = useSelector((state) => selectUser(state, pickedId));
  // Kept stable because the user list builds its row renderer from it.
  const pick = useCallback(
    (user: PosUser) => {
      // The check answers through the return value of the dispatch. On a refusal no id is set and
      // the lists stay where they are.
      if (dispatch(checkMayLogIn(user))) setPickedId(user.vxUserId);
    },
    [dispatch],
  );
  // The login is given up in the store as well as here; clearing the id alone would only change
  // the picture.
  const goBack = (): void => {
    dispatch(giveUpLogin());
    setPickedId(undefined);
  };
  return { picked, pick, goBack };
}

/** Where the till stands while nobody works on it. */
export function WaiterLoginScreen() {
  const dispatch = useDispatch();
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  // Held here because the header switches it while `useLoginUsers` needs it to choose the users.
  // It starts out false with each mounting.
  const [showHidden, setShowHidden] = useState(false);
  const { users } = useLoginUsers('', showHidden);
  const { picked, pick, goBack } = usePick();
  const isDataFetching = useSelector((state) => state.session.dataFetching);
  const areUsersFetching = useSelector((state) => state.user.usersFetching);
  const isLoaded = useSelector((state) => state.dataSync.dataLoaded);
  const salePointName = useSelector((state) => state.cashpoint.assigned?.salepointName ?? '');
  const isRestoring = useSelector(selectIsRestoring);
  useArrival(isRestoring);
  useCrashTags();
  useCardLogIn();

  // Either kind of load counts, but it matters only until data is there.
  const isLoading = isDataFetching || areUsersFetching;
  const drawContent = () => {
    // Whoever comes to work doesn't wait for a refresh of what is here already.
    if (isLoaded) return <Lists users={users} onPick={pick} />;
    // Nothing loaded and nothing on its way means that the load has failed or never began, so the
    // error screen takes the place of the spinner.
    return isLoading ? <Loading /> : <DataLoadingErrorScreen />;
  };
  // The key mounts the password screen anew for another user, so nothing typed for one carries
  // over to the next. Its `onLogIn` returns what the dispatch returns, which that screen waits
  // for. Ways out appear once the restore and the fetching of users are over, the list is empty,
  // and data is loaded or loading; with neither, `DataLoadingErrorScreen` fills the middle and the
  // header offers none. The popups belong to the lists and leave with them while a password is
  // typed.
  return (
    <div className={styles.screen}>
      <BackgroundPattern />
      {picked ? (
        <PasswordEntryScreen
          key={picked.vxUserId}
          user={picked}
          onBack={goBack}
          onLogIn={(...login) => dispatch(selectWaiter(...login))}
        />
      ) : (
        <>
          <WaiterLoginHeader
            salePointName={salePointName}
            onToggleHiddenAdmins={() => setShowHidden(!showHidden)}
            hasWaysOut={!isRestoring && !areUsersFetching && users.length === 0 && (isLoaded || isLoading)}
            isDataFetching={isDataFetching}
          />
          <main className={styles.content}>{drawContent()}</main>
          {!isRestoring && <DataUpdatePopup />}
          {!isRestoring && <DeveloperInfoModal />}
          {!isRestoring && <AppUpdateModal />}
        </>
      )}
    </div>
  );
}
