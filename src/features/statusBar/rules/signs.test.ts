import { expect, test } from 'vitest';
import type { NetworkState } from '@/core/platform/deviceService';
import { batteryIcon, networkIcon } from './signs';

test.each([
  [0.95, false, 'battery-90'],
  [1, false, 'battery'],
  [1, true, 'battery-charging-100'],
  [0.05, false, 'battery-alert-variant-outline'],
  [0.05, true, 'battery-charging-outline'],
])('a battery at %d, charging: %s', (level, isCharging, icon) => {
  expect(batteryIcon(level, isCharging)).toBe(icon);
});

test.each<[NetworkState, string | undefined]>([
  [{ type: 'wifi', strength: 75 }, 'wifi-strength-3'],
  [{ type: 'wifi', strength: 3 }, 'wifi-strength-alert-outline'],
  [{ type: 'wifi' }, undefined],
  [{ type: 'cellular', generation: '4g' }, 'signal-4g'],
  [{ type: 'none', strength: 90 }, undefined],
])('a device on %o', (network, icon) => {
  expect(networkIcon(network)).toBe(icon);
});
