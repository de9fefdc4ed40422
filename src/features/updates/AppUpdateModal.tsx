import { useEffect, useRef, useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { ThemedText } from '@/components/text/ThemedText';
import { addPosLog } from '@/core/log/appLogger';
import type { StoreVersion } from '@/core/platform/appStore';
import { appStore } from '@/core/platform/appStore';
import { deviceService } from '@/core/platform/deviceService';
import { openOutside } from '@/core/platform/links';
import { useSelector } from '@/core/store/hooks';
import { useTranslate } from '@/translations/useTranslate';

/** Their makers bring new versions to these devices in ways of their own. */
const SERVED_BY_MAKER: readonly string[] = ['topwise', 'ingenico'];
const PLAY_STORE = 'com.android.vending';

async function findNewVersion(): Promise<StoreVersion | null> {
  const store = appStore();
  if (!store || SERVED_BY_MAKER.includes((await deviceService().manufacturer()).toLowerCase())) return null;
  if (store.installer && (await store.installer()) !== PLAY_STORE) return null;
  const version = await store.checkVersion();
  const isOffered = version.isNeeded && !!version.storeUrl && (await store.canOpen(version.storeUrl));
  return isOffered ? version : null;
}

function useNewVersion() {
  const [version, setVersion] = useState<StoreVersion | null>(null);
  const isOnline = useSelector((state) => state.offline.online);
  const hasLooked = useRef(false);
  useEffect(() => {
    if (!isOnline || hasLooked.current) return;
    hasLooked.current = true;
    findNewVersion().then(setVersion, (error) => {
      void addPosLog(`Error checking app update, error: ${JSON.stringify(error)}`);
    });
  }, [isOnline]);
  return { version, forget: () => setVersion(null) };
}

/** Leads whoever begins to work on a handheld to the newer version in its store. */
export function AppUpdateModal() {
  const translate = useTranslate();
  const { version, forget } = useNewVersion();
  if (!version) return null;
  const { currentVersion, latestVersion, storeUrl = '' } = version;
  const download = (): void => {
    forget();
    openOutside(storeUrl).catch((error) => {
      void addPosLog(`Error opening app store page, error: ${JSON.stringify(error)}`);
    });
  };
  return (
    <ConfirmModal
      visible
      title="labels.appUpdate.appUpdateAvailable"
      primaryButtonLabel="labels.appUpdate.download"
      onPrimaryPress={download}
      secondaryButtonLabel="labels.appUpdate.later"
      onSecondaryPress={forget}
      onClose={forget}
    >
      {currentVersion && (
        <ThemedText as="p">{translate('labels.appUpdate.installedVersion', { version: currentVersion })}</ThemedText>
      )}
      {latestVersion && (
        <ThemedText as="p">{translate('labels.appUpdate.latestVersion', { version: latestVersion })}</ThemedText>
      )}
    </ConfirmModal>
  );
}
