/*
 * Works out whether a kind of device can take cards on this till, and puts the answer into words
 * and a colour. The SDK and the platform are asked first and the store after that, so the user
 * hears of the most basic obstacle. Two hooks share a list of guards, while Ziina goes its own way
 * because its text and colour follow a status record.
 */
import { useSelector } from '@/core/store/hooks';
import type { RootState } from '@/core/store/state';
import { isAdyenMobileSdkEligible, isAdyenTapToPayEnabled } from '@/features/terminals/sdk/adyen';
import { isAdyenSDKBundled, isAdyenSDKPlatformSupported } from '@/features/terminals/sdk/support';
import { getZiinaStatusMessage, isZiinaIntegrationActive } from '@/features/terminals/sdk/ziina';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';
import type { DeviceStanding } from './SdkFields';

/** Why no device of this kind works here, whatever the company has set up. */
function lackOfDevice(): PlainTranslationKey | null {
  // The platform is only asked about once the SDK is known to be bundled.
  if (!isAdyenSDKBundled()) return 'labels.hardware.adyenSdkNotBundledNotice';
  return isAdyenSDKPlatformSupported() ? null : 'labels.hardware.deviceCanNotBeUsed';
}

const GOOD = 'onSuccessLightBackground';

/**
 * The message for when the condition does not hold, and the condition itself.
 */
type Guard = readonly [PlainTranslationKey, (state: RootState) => boolean];

/** The first thing that is missing, else that the device is ready. */
const useStandingOf = (ready: PlainTranslationKey, guards: readonly Guard[]): DeviceStanding => {
  const translate = useTranslate();
  // Guards are tried in order and the first failure wins: with tap to pay neither enabled nor
  // eligible, only "not enabled" is reported. The selector gives a string or null, so a store
  // change that leaves the message alone causes no new render.
  const missing = useSelector((state) => lackOfDevice() ?? guards.find(([, holds]) => !holds(state))?.[0] ?? null);
  return {
    text: translate(missing ?? ready),
    accent: missing ? 'error' : GOOD,
    canTakeCards: missing === null,
  };
};

export const useTapToPayStanding = (): DeviceStanding =>
  useStandingOf('labels.hardware.adyenTapToPayReady', [
    ['labels.hardware.adyenTapToPayNotEnabled', isAdyenTapToPayEnabled],
    ['labels.hardware.adyenTapToPayNotEligible', isAdyenMobileSdkEligible],
  ]);

export const useCardReaderStanding = (): DeviceStanding =>
  useStandingOf('labels.hardware.adyenCardReaderReady', [
    ['labels.hardware.adyenCardReaderNotEligible', isAdyenMobileSdkEligible],
  ]);

/**
 * A status that isn't listed, or none, falls back to 'primary' at the lookup.
 */
const ACCENTS: ReadonlyMap<string | undefined, DeviceStanding['accent']> = new Map([
  ['active', GOOD],
  ['locked', 'error'],
  ['deleted', 'error'],
]);

export function useZiinaStanding(): DeviceStanding {
  const translate = useTranslate();
  const record = useSelector((state) => state.config.ziinaStatus);
  const isActive = useSelector(isZiinaIntegrationActive);
  // Comes after the hooks, since React needs them called on each render and the returns below
  // would skip them.
  const missing = lackOfDevice();
  if (missing) return { text: translate(missing), accent: 'error', canTakeCards: false };
  // No answer says nothing about the account.
  if (!record) {
    const text = translate('labels.terminalPayment.unableToStartOfflinePayment');
    return { text, accent: 'error', canTakeCards: false };
  }
  // The status only counts for an integrated account: 'locked' gives 'error' there, but 'primary'
  // when ziinaIntegrated is false.
  const accent = record.ziinaIntegrated ? (ACCENTS.get(record.ziinaStatus) ?? 'primary') : 'primary';
  return { text: getZiinaStatusMessage(record), accent, canTakeCards: isActive };
}
