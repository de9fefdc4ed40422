import { nativeModule } from '@/core/platform/nativeModules';
import { perStore } from '@/core/store/holder';
import { translate } from '@/translations/translate';
import { TerminalError } from '../nexo/errors';
import type { ModuleInstallState } from './adyen';

/** What the platform tells while it delivers the payment software. */
export interface InstallEvent {
  status: 'downloading' | 'installing' | 'installed' | 'failed' | 'restartRequired';
  /** It will never work on this device. */
  permanent?: boolean;
  bytesDownloaded?: number;
  totalBytes?: number;
}

/** Where nothing has to be delivered. */
const there: ModuleInstallState = {
  installed: true,
  installing: false,
  permanentlyUnavailable: false,
  restartRequired: false,
};

const module = () => nativeModule('AdyenSdkModule');

/** Never rejects: a device that can't tell is taken at its word when the payment starts. */
export const getAdyenSDKModuleState = async (): Promise<ModuleInstallState> => {
  const state = await module()
    ?.operations.getModuleInstallState?.()
    .catch(() => null);
  return state ?? there;
};

export const prefetchAdyenSDKModule = (): void => void module()?.operations.prefetchModule?.();

export function subscribeToAdyenSDKModuleInstallState(listener: (event: InstallEvent) => void): () => void {
  const event = module()?.constants.MODULE_INSTALL_STATE_EVENT;
  return typeof event === 'string' ? (module()?.listen(event, listener) ?? (() => {})) : () => {};
}

const installing = perStore((): { under: Promise<unknown> | null } => ({ under: null }));

/** Delivers it now, once for all who wait. Rejects with the reason, for the cashier, when that fails. */
export async function ensureAdyenSDKModuleInstalled(): Promise<void> {
  const install = module()?.operations.installModule;
  if (!install) return;
  const held = installing();
  held.under ??= install().finally(() => {
    held.under = null;
  });
  try {
    await held.under;
  } catch (error) {
    const isForGood = !!(error as { userInfo?: { permanent?: boolean } } | null)?.userInfo?.permanent;
    const name = isForGood ? 'adyenSdkModuleUnavailable' : 'adyenSdkModuleDownloadFailed';
    throw new TerminalError('AdyenSdkModuleInstallFailed', translate(`labels.hardware.${name}`));
  }
}
