const at = (region: string): string => `https://device-api-${region}.adyen.com/v1/merchants/{merchantId}`;

/** Where the terminals of each region are reached. */
export const AdyenApiAddress = {
  Australia: at('live-au'),
  EastAsia: at('live-apse'),
  Europe: at('live'),
  US: at('live-us'),
  Test: at('test'),
} as const;

export const regions = [
  { label: 'labels.hardware.adyenRegions.australia', value: AdyenApiAddress.Australia },
  { label: 'labels.hardware.adyenRegions.eastAsia', value: AdyenApiAddress.EastAsia },
  { label: 'labels.hardware.adyenRegions.europe', value: AdyenApiAddress.Europe },
  { label: 'labels.hardware.adyenRegions.us', value: AdyenApiAddress.US },
  { label: 'labels.hardware.adyenRegions.test', value: AdyenApiAddress.Test },
] as const;

/** Terminals that were set up years ago have the address of an older service of the same region. */
const OLDER = /^https:\/\/terminal-api-([\w-]+)\.adyen\.com/;

export function presentAddress(stored: string | undefined): string {
  const region = OLDER.exec(stored ?? '')?.[1];
  const known = regions.find(({ value }) => value === (region ? at(region) : stored));
  return known?.value ?? (region ? AdyenApiAddress.Europe : stored || AdyenApiAddress.Europe);
}
