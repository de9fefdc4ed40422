import { useEffect, useRef, useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { Spinner } from '@/components/small/Spinner';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { appVersion } from '@/core/constants/environment';
import { addPosErrorLog } from '@/core/log/appLogger';
import { isDesktopWindows } from '@/core/platform/platform';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { useTranslate } from '@/translations/useTranslate';
import { isMoneyMoving, windowsUpdateInstallOnNextStart, windowsUpdateQuitAndInstall } from './operations';

const useStyles = makeThemedStyles(({ sizing }) => ({
  content: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20] },
  waiting: { display: 'flex', alignItems: 'center', gap: sizing.spacing[20] },
}));

function UpdateQuestion() {
  const styles = useStyles();
  const dispatch = useDispatch();
  const translate = useTranslate();
  const { latestVersion, updateDownloaded } = useSelector((state) => state.appUpdates);
  const [isWaiting, setWaiting] = useState(false);
  const isGivenUp = useRef(false);
  // Whoever sets the update aside while it comes, or whose guest begins to pay, isn't surprised by a restart.
  useEffect(() => {
    isGivenUp.current = false;
    return () => {
      isGivenUp.current = true;
    };
  }, []);
  useEffect(() => {
    if (!isWaiting || !updateDownloaded) return;
    dispatch(windowsUpdateQuitAndInstall(() => isGivenUp.current)).catch((error) => {
      void addPosErrorLog(`The update was not begun: ${error}`);
    });
  }, [isWaiting, updateDownloaded, dispatch]);
  const setAside = () => dispatch(windowsUpdateInstallOnNextStart());
  return (
    <ConfirmModal
      visible
      fitWidth
      title="labels.appUpdate.appUpdateAvailable"
      primaryButtonLabel="labels.appUpdate.updateAndRestart"
      primaryDisabled={isWaiting}
      onPrimaryPress={() => setWaiting(true)}
      secondaryButtonLabel="labels.appUpdate.installOnNextStart"
      secondaryDisabled={isWaiting}
      onSecondaryPress={setAside}
      alwaysShowClose
      onClose={setAside}
    >
      <div className={styles.content}>
        <ThemedText>{translate('labels.appUpdate.installedVersion', { version: appVersion })}</ThemedText>
        {latestVersion && (
          <ThemedText>{translate('labels.appUpdate.latestVersion', { version: latestVersion })}</ThemedText>
        )}
        {isWaiting && !updateDownloaded && (
          <span className={styles.waiting}>
            <Spinner size="small" />
            <TranslatedText value="labels.appUpdate.downloading" size="sm" accent="secondary" />
          </span>
        )}
      </div>
    </ConfirmModal>
  );
}

/** Offers a new version, whether or not somebody works here, but never while a guest pays. */
export function DesktopUpdateModal() {
  const isOffered = useSelector(({ appUpdates }) => {
    const { updateAvailable, dismissed, installOnNextStart, error } = appUpdates;
    return updateAvailable && !dismissed && !installOnNextStart && !error && !isMoneyMoving();
  });
  return isDesktopWindows() && isOffered ? <UpdateQuestion /> : null;
}
