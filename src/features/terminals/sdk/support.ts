import { ADYEN_SDK_MIN_ANDROID_VERSION } from '@/core/constants/codes';
import { addPosErrorLog, addPosLog } from '@/core/log/appLogger';
import { nativeModule } from '@/core/platform/nativeModules';
import { platformName, platformVersion } from '@/core/platform/platform';
import type { RootState } from '@/core/store/state';
import { isLoggedIn } from '@/features/auth/selectors';
import { selectCashpointId } from '@/features/cashpoint/selectors';

/** Payments on the device itself need a system that is new enough for them. */
export const isAdyenSDKPlatformSupported = (): boolean =>
  platformName === 'android' && Number.parseInt(`${platformVersion}`, 10) >= ADYEN_SDK_MIN_ANDROID_VERSION;

/** Some builds for handhelds come without the maker's library, and say so. */
export const isAdyenSDKBundled = (): boolean =>
  platformName !== 'android' || nativeModule('AdyenSdkModule')?.constants.SDK_BUNDLED !== false;

export const isAdyenSDKAvailable = (): boolean => isAdyenSDKPlatformSupported() && isAdyenSDKBundled();

/** A payment needs a merchant, and that is known once the device works as a cashpoint. */
export const isPosHardwareSessionReady = (state: RootState): boolean =>
  isLoggedIn(state.auth) && selectCashpointId(state) !== undefined;

export const logAdyenSDKStep = (tag: string, text: string, isError = false): void =>
  void (isError ? addPosErrorLog : addPosLog)(`${tag}: ${text}`);
