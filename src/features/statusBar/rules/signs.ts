import type { IconName } from '@/components/icons/glyphs';
import type { NetworkState } from '@/core/platform/deviceService';

/** From the empty to the full one, in tenths. */
const CHARGING: readonly IconName[] = [
  'battery-charging-outline',
  'battery-charging-10',
  'battery-charging-20',
  'battery-charging-30',
  'battery-charging-40',
  'battery-charging-50',
  'battery-charging-60',
  'battery-charging-70',
  'battery-charging-80',
  'battery-charging-90',
  'battery-charging-100',
];
const DISCHARGING: readonly IconName[] = [
  'battery-alert-variant-outline',
  'battery-10',
  'battery-20',
  'battery-30',
  'battery-40',
  'battery-50',
  'battery-60',
  'battery-70',
  'battery-80',
  'battery-90',
  'battery',
];

export const batteryIcon = (level: number, isCharging: boolean): IconName =>
  (isCharging ? CHARGING : DISCHARGING)[Math.floor(level * 10)] ?? 'battery';

const WIFI: readonly [strength: number, icon: IconName][] = [
  [90, 'wifi-strength-4'],
  [75, 'wifi-strength-3'],
  [50, 'wifi-strength-2'],
  [25, 'wifi-strength-1'],
  [0, 'wifi-strength-alert-outline'],
];

const CELLULAR: Readonly<Record<NonNullable<NetworkState['generation']>, IconName>> = {
  '2g': 'signal-2g',
  '3g': 'signal-3g',
  '4g': 'signal-4g',
  '5g': 'signal-5g',
};

/** Nothing while the device doesn't say how good the connection is. */
export function networkIcon({ type, strength, generation }: NetworkState): IconName | undefined {
  if (type === 'cellular') return generation && CELLULAR[generation];
  return type === 'wifi' && strength !== undefined ? WIFI.find(([least]) => strength >= least)?.[1] : undefined;
}
