/*
 * Renders nothing, and holds the screen on while the setting and, in one mode, the battery call
 * for it. Both effects return the function that undoes them, so a changed mode or an unmount lets
 * go.
 */
import { useEffect, useState } from 'react';
import type { BatteryState } from '@/core/platform/power';
import { keepScreenOn, watchBattery } from '@/core/platform/power';
import { useSetting } from '@/features/config/useSetting';

const KeepDeviceAwakeMode = { disabled: 0, enabled: 1, whenCharging: 2 } as const;

function useBatteryState(isWanted: boolean): BatteryState {
  const [state, setState] = useState<BatteryState>('unknown');
  // The battery is watched in the charging mode only; until the first report the state is
  // 'unknown', which doesn't count as charging.
  useEffect(() => (isWanted ? watchBattery(setState) : undefined), [isWanted]);
  return state;
}

/** The screen stays bright as long as the shop wants it: a waiter looks at it in passing. */
export function KeepDeviceAwake() {
  const mode = useSetting('keepDeviceAwake');
  const isCharging = useBatteryState(mode === KeepDeviceAwakeMode.whenCharging) === 'charging';
  const isAwake = mode === KeepDeviceAwakeMode.enabled || (mode === KeepDeviceAwakeMode.whenCharging && isCharging);
  useEffect(() => (isAwake ? keepScreenOn() : undefined), [isAwake]);
  return null;
}
