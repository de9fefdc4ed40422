import { isProduction } from '@/core/constants/environment';
import type { RootState } from '@/core/store/state';
import { ADYEN_NYC1_CARD_READER, ADYEN_TAP_TO_PAY } from '@/features/devices/rules/models';
import { selectDevices } from '@/features/devices/selectors';
import { parseAdyenSDKDeviceInfo } from './deviceInfo';

const at = (region: string): string => `https://softposconfig-${region}.adyen.com/softposconfig/v3`;

/** Where devices that take cards themselves get their sessions, by region. */
export const AdyenSoftposConfigAddress = {
  Test: at('test'),
  Australia: at('live-au'),
  EastAsia: at('live-apse'),
  Europe: at('live'),
  US: at('live-us'),
  NortheastAsia: at('live-nea'),
} as const;

export const softposRegions = [
  { label: 'labels.hardware.adyenRegions.australia', value: AdyenSoftposConfigAddress.Australia },
  { label: 'labels.hardware.adyenRegions.eastAsia', value: AdyenSoftposConfigAddress.EastAsia },
  { label: 'labels.hardware.adyenRegions.europe', value: AdyenSoftposConfigAddress.Europe },
  { label: 'labels.hardware.adyenRegions.us', value: AdyenSoftposConfigAddress.US },
  { label: 'labels.hardware.adyenRegions.test', value: AdyenSoftposConfigAddress.Test },
] as const;

export const resolveDefaultSoftposConfigAddress = (): string =>
  isProduction() ? AdyenSoftposConfigAddress.Europe : AdyenSoftposConfigAddress.Test;

/** The region that the shop has chosen for its devices. */
export function resolveAdyenSoftposConfigAddress(
  state: RootState,
  fallback = resolveDefaultSoftposConfigAddress(),
): string {
  const chosen = [ADYEN_TAP_TO_PAY, ADYEN_NYC1_CARD_READER].map((model) => {
    const device = selectDevices(state).find(({ deviceId }) => deviceId === model);
    return parseAdyenSDKDeviceInfo(device?.deviceInfo).softposConfigAddress;
  });
  return chosen.find(Boolean) ?? fallback;
}

/** For the log: short, and the same for all tills of a region. */
export const describeSoftposConfigAddress = (address: string): string =>
  Object.entries(AdyenSoftposConfigAddress).find(([, known]) => known === address)?.[0] ?? address;
