import { ADYEN_NYC1_CARD_READER, ADYEN_TAP_TO_PAY, ZIINA_TAP_TO_PAY } from './models';

export interface AddableContext {
  /** Models that the cashpoint has already. */
  savedDevices: Readonly<Record<number, boolean>>;
  /** Models that this till can use. */
  supportedDevices: Readonly<Record<number, boolean>>;
  /** The company has an account for card payments on the device. */
  adyenMobileSdkEligible: boolean;
  adyenTapToPayEnabled: boolean;
  adyenSDKPlatformSupported: boolean;
  adyenSDKBundled: boolean;
}

/** Whether the user may add a device of that model. */
function isAddableHardwareDeviceOption(model: number, context: AddableContext): boolean {
  if (context.savedDevices[model] || !context.supportedDevices[model]) return false;
  const hasSdk = context.adyenSDKPlatformSupported && context.adyenSDKBundled;
  if (model === ZIINA_TAP_TO_PAY) return hasSdk;
  if (model === ADYEN_NYC1_CARD_READER) return hasSdk && context.adyenMobileSdkEligible;
  if (model === ADYEN_TAP_TO_PAY) return hasSdk && context.adyenMobileSdkEligible && context.adyenTapToPayEnabled;
  return true;
}

export const filterAddableHardwareDeviceOptions = (models: readonly number[], context: AddableContext): number[] =>
  models.filter((model) => isAddableHardwareDeviceOption(model, context));
