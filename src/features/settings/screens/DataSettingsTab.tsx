import { useState } from 'react';
import type { ActionButtonProps } from '@/components/buttons/ActionButton';
import { ActionButton, ActionButtonType } from '@/components/buttons/ActionButton';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { AccordionSection } from '@/components/rows/AccordionSection';
import { InfoNote } from '@/components/rows/InfoNote';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { addPosLog, getLogsPath } from '@/core/log/appLogger';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { showToaster } from '@/core/toaster/toaster';
import { LogOutDialog } from '@/features/logOut/LogOutDialog';
import { areChangesSent } from '@/features/logOut/unsentWork';
import { useCurrentUser } from '@/features/waiter/useCurrentUser';
import { useTranslate } from '@/translations/useTranslate';
import { refreshDataAndApp, reloadAllData } from '../operations/refreshData';
import { resetState } from '../operations/resetState';
import { sendLogsToSupport } from '../operations/sendLogsToSupport';
import { loadTimeText } from '../rules/loadTime';

type Question = 'reset' | 'reload' | 'logOut' | 'forget';

const useStyles = makeThemedStyles(({ sizing }, isMobile: boolean) => ({
  tab: {
    display: 'flex',
    flexDirection: 'column',
    gap: sizing.spacing[60],
    height: '100%',
    padding: sizing.spacing[50],
    overflowY: 'auto',
  },
  /** Tiles of one line are equally high, whatever their labels and hints take. */
  buttons: {
    display: 'grid',
    gridTemplateColumns: `repeat(${isMobile ? 2 : 3}, minmax(0, 1fr))`,
    columnGap: sizing.spacing[50],
    rowGap: sizing.spacing[25],
  },
  button: { display: 'grid', gridRow: 'span 2', gridTemplateRows: 'subgrid' },
  section: { flexShrink: 0, marginTop: 0 },
}));

interface ButtonsProps {
  /** What only the back office can do. */
  whenOnline: Pick<ActionButtonProps, 'disabled' | 'handlePressDisabled'>;
  ask: (question: Question) => void;
}

/** Also one who has stepped in over the waiter. */
const useIsManager = (): boolean => Boolean(useCurrentUser().userRights.SuperUserMode);

const tellOffline = (): void => void showToaster('labels.auth.noInternetConnection', { type: 'error' });

function DataButtons({ whenOnline, ask }: ButtonsProps) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const dispatch = useDispatch();
  const isManager = useIsManager();
  const look = { ...whenOnline, buttonContainerStyles: styles.button };
  return (
    <div className={styles.buttons}>
      <ActionButton
        {...look}
        buttonLabel="labels.settings.reloadData"
        buttonIconSource="refresh"
        buttonHint="labels.posActions.reloadDataHint"
        handlePress={() => dispatch(refreshDataAndApp())}
      />
      <ActionButton
        {...look}
        buttonLabel="labels.user.resetButton"
        buttonIconSource="receipt-outline"
        buttonHint="labels.posActions.fullDataReloadHint"
        handlePress={() => ask('reset')}
      />
      <ActionButton
        {...look}
        buttonLabel="labels.settings.fullDataReload"
        buttonIconSource="downloading"
        buttonHint="labels.posActions.disconnectPOSConnectionHint"
        hiddenButton={!isManager}
        handlePress={() => ask('reload')}
      />
    </div>
  );
}

function AdminSection({ whenOnline, isLoading, ask }: ButtonsProps & { isLoading: boolean }) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const translate = useTranslate();
  const [isExpanded, setExpanded] = useState(false);
  return (
    <AccordionSection
      isExpanded={isExpanded}
      setIsExpanded={setExpanded}
      iconName="admin-panel-settings"
      title={translate('labels.posActions.admin')}
      rootStyle={styles.section}
    >
      <div className={styles.buttons}>
        <ActionButton
          buttonLabel="labels.posActions.logOutFromCompany"
          buttonIconSource="logout"
          buttonHint="labels.posActions.logOutFromCompanyHint"
          actionType={ActionButtonType.Danger}
          disabled={isLoading}
          buttonContainerStyles={styles.button}
          handlePress={() => ask('logOut')}
        />
        <ActionButton
          buttonLabel="labels.posActions.logOutFromCompanyAndForgetDevice"
          buttonIconSource="logout"
          buttonHint="labels.posActions.logOutFromCompanyHint"
          actionType={ActionButtonType.Danger}
          {...whenOnline}
          buttonContainerStyles={styles.button}
          handlePress={() => ask('forget')}
        />
        <ActionButton
          buttonLabel="labels.posActions.sendLogsToServer"
          buttonIconSource="cloud-sync-outline"
          buttonHint={getLogsPath() || '-'}
          disableHintTranslation
          {...whenOnline}
          buttonContainerStyles={styles.button}
          handlePress={() => void sendLogsToSupport()}
        />
      </div>
    </AccordionSection>
  );
}

function Questions({ asked, close }: { asked: Question | null; close: () => void }) {
  const dispatch = useDispatch();
  const mayLose = useIsManager();
  const mayReset = useSelector(areChangesSent) || mayLose;
  const reset = (): void => {
    void addPosLog('RESETTING STATE (Invoices etc)');
    dispatch(resetState());
    close();
  };
  const loadAll = (): void => {
    void dispatch(reloadAllData());
    close();
  };
  const ways = { onSecondaryPress: close, onClose: close };
  const logOut = { onClose: close, mayLose, confirmLabel: 'labels.auth.confirmLogOut' } as const;
  return (
    <>
      <ConfirmModal
        {...ways}
        visible={asked === 'reset'}
        title="labels.user.manualResetTitle"
        primaryButtonLabel="labels.user.confirmManualReset"
        secondaryButtonLabel="labels.user.denyManualReset"
        primaryDisabled={!mayReset}
        onPrimaryPress={reset}
      >
        <TranslatedText value="labels.user.manualResetContent" as="p" accent="warning" textAlign="center" />
        {!mayReset && (
          <TranslatedText value="labels.settings.youDoNotHaveAccess" as="p" textAlign="center" fontWeight={600} />
        )}
      </ConfirmModal>
      <ConfirmModal
        {...ways}
        visible={asked === 'reload'}
        title="labels.settings.dataReloadConfirmationTitle"
        onPrimaryPress={loadAll}
      />
      <LogOutDialog {...logOut} visible={asked === 'logOut'} keepsCashpoint />
      <LogOutDialog {...logOut} visible={asked === 'forget'} />
    </>
  );
}

/** Brings the till's copy of the back office's data up to date, and takes the device out of the company. */
export function DataSettingsTab() {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const translate = useTranslate();
  const [asked, ask] = useState<Question | null>(null);
  const isLoading = useSelector((state) => state.session.dataFetching);
  const isOnline = useSelector((state) => state.offline.online);
  const whenOnline = { disabled: !isOnline || isLoading, handlePressDisabled: isOnline ? undefined : tellOffline };
  const dateTime = loadTimeText(
    useSelector((state) => state.dataSync.dataLoadTime),
    translate('labels.posActions.today'),
    Date.now(),
  );
  return (
    <div className={styles.tab}>
      <InfoNote text="labels.settings.dataLoadTime" i18nOptions={{ dateTime }} icon="history" />
      <DataButtons whenOnline={whenOnline} ask={ask} />
      <AdminSection whenOnline={whenOnline} isLoading={isLoading} ask={ask} />
      <Questions asked={asked} close={() => ask(null)} />
    </div>
  );
}
