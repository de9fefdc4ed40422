import { useEffect, useState } from 'react';
import type { PlainTranslationKey } from '@/translations/key';
import { translate } from '@/translations/translate';
import type { InstallEvent } from './moduleInstall';
import { getAdyenSDKModuleState, prefetchAdyenSDKModule, subscribeToAdyenSDKModuleInstallState } from './moduleInstall';

export interface ModuleBlock {
  blocked: boolean;
  isError: boolean;
  /** Why no payment can start now. */
  message: string;
}

const free: ModuleBlock = { blocked: false, isError: false, message: '' };

const because = (message: string, isError = false): ModuleBlock => ({ blocked: true, isError, message });

const MEGABYTE = 1_048_576;
const megabytes = (bytes = 0): number => Math.round(bytes / MEGABYTE);

export function blockOf(
  { status, permanent, bytesDownloaded, totalBytes = 0 }: InstallEvent,
  waiting: PlainTranslationKey = 'labels.hardware.adyenSdkModuleBlocksPayment',
): ModuleBlock {
  if (status === 'installed') return free;
  if (status === 'restartRequired') return because(translate('labels.hardware.adyenSdkModuleRestartRequired'), true);
  if (status === 'failed') {
    const name = permanent ? 'adyenSdkModuleUnavailable' : 'adyenSdkModuleDownloadFailed';
    return because(translate(`labels.hardware.${name}`), true);
  }
  if (status === 'installing') return because(translate('labels.hardware.adyenSdkModuleInstalling'));
  if (status !== 'downloading' || totalBytes <= 0) return because(translate(waiting));
  const values = { downloaded: megabytes(bytesDownloaded), total: megabytes(totalBytes) };
  return because(translate('labels.hardware.adyenSdkModuleDownloadingProgress', values));
}

/** Keeps payments off while the platform still delivers the software that takes them. */
export function useAdyenSDKModuleStatus(isNeeded: boolean, waiting?: PlainTranslationKey): ModuleBlock {
  const [event, setEvent] = useState<InstallEvent | null>(null);
  useEffect(() => {
    if (!isNeeded) return undefined;
    let isGone = false;
    const show = (next: InstallEvent): void => {
      // It will never work here, whatever comes after that.
      if (!isGone) setEvent((last) => (last?.status === 'failed' && last.permanent ? last : next));
    };
    const stop = subscribeToAdyenSDKModuleInstallState(show);
    void getAdyenSDKModuleState().then(({ installed, permanentlyUnavailable, restartRequired }) => {
      if (restartRequired) return show({ status: 'restartRequired' });
      if (installed) return;
      if (permanentlyUnavailable) return show({ status: 'failed', permanent: true });
      show({ status: 'downloading' });
      prefetchAdyenSDKModule();
    });
    return () => {
      isGone = true;
      stop();
      // Who needs it again asks again: it may have been delivered meanwhile.
      setEvent(null);
    };
  }, [isNeeded]);
  return isNeeded && event ? blockOf(event, waiting) : free;
}
