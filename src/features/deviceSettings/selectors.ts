/*
 * Derives from the store what the hardware settings show: waiting print jobs, kitchen locations,
 * cashpoint names, and what the user may add or change. The `createSelector` ones keep their last
 * result, so the maps and objects they build stay the same reference until an input changes.
 * Checks of the platform inside `selectAddableContext` aren't such inputs; they are asked again
 * when the devices or the Adyen config change. `selectMayAddDevices` builds on that context and on
 * the right to change hardware.
 */
import { createSelector } from 'reselect';
import type { RootState } from '@/core/store/state';
import { selectCashpointId } from '@/features/cashpoint/selectors';
import { deviceFacts } from '@/features/devices/facts';
import type { AddableContext } from '@/features/devices/rules/addableModels';
import { CARD_TERMINAL_PRINTERS, SUPPORTED_DEVICES } from '@/features/devices/rules/modelLists';
import { ADYEN_TAP_TO_PAY } from '@/features/devices/rules/models';
import { isCardPaymentDeviceUsable } from '@/features/devices/rules/paymentDevices';
import { selectDevices } from '@/features/devices/selectors';
import type { PrintJob } from '@/features/printing/types';
import { isAdyenSDKPlatformSupported } from '@/features/terminals/sdk/support';
import { selectRights } from '@/features/waiter/selectors';
import { getKitchenLocationsByDeviceId } from './rules/kitchenLocations';
import type { CashpointLabels } from './rules/overview';

/**
 * A printer with nothing waiting gets no entry, so `count` is at least 1.
 */
export interface PrintQueueStats {
  count: number;
  /** At least one paper has failed before. */
  retrying: boolean;
}

/** What waits for each printer, by the row of its record. */
function getPrintQueueStatsByRowId(jobs: readonly PrintJob[]): ReadonlyMap<number, PrintQueueStats> {
  const stats = new Map<number, PrintQueueStats>();
  for (const { device, retryCount } of jobs) {
    if (device.rowId === undefined) continue;
    // Three jobs for row 5 with retry counts 0, 2 and 0 end as count 3 and retrying true: once
    // set, the flag survives later jobs that haven't failed.
    const { count, retrying } = stats.get(device.rowId) ?? { count: 0, retrying: false };
    stats.set(device.rowId, { count: count + 1, retrying: retrying || retryCount > 0 });
  }
  return stats;
}

export const selectPrintQueueStats = createSelector(
  (state: RootState) => state.printers.jobs,
  getPrintQueueStatsByRowId,
);

/**
 * The third input gives just the id of the first card terminal printer found, or undefined. As a
 * plain number it compares equal after the device list is replaced, so the locations aren't worked
 * out again for that.
 */
export const selectKitchenLocations = createSelector(
  (state: RootState) => state.config.printersConfig,
  selectCashpointId,
  (state: RootState) =>
    selectDevices(state).find(({ deviceId }) => CARD_TERMINAL_PRINTERS.includes(deviceId))?.deviceId,
  getKitchenLocationsByDeviceId,
);

/** "Bar (7)", by the id; what both lists have goes by the newer one. */
export const selectCashpointLabels = createSelector(
  (state: RootState) => state.cashpoint.vx4000Cashpoints,
  (state: RootState) => state.cashpoint.cashPoints,
  (older, newer): CashpointLabels =>
    new Map(
      [...older, ...newer].map(({ cashpointId, cashpointName }) => [cashpointId, `${cashpointName} (${cashpointId})`]),
    ),
);

/**
 * Turns a list into a lookup: [3, 8, 3] becomes { 3: true, 8: true }. Duplicates fall together,
 * and a model that isn't listed reads as undefined, not false.
 */
const among = (models: readonly number[]): Record<number, boolean> =>
  Object.fromEntries(models.map((model) => [model, true]));

/** What decides which models the user may add. */
export const selectAddableContext = createSelector(
  selectDevices,
  (state: RootState) => state.config.adyenConfig,
  (devices, adyen): AddableContext => ({
    savedDevices: among(devices.map(({ deviceId }) => deviceId)),
    supportedDevices: among(SUPPORTED_DEVICES.filter((model) => deviceFacts(model)?.isWithinReach?.() ?? true)),
    adyenMobileSdkEligible: !!adyen?.secretExists && !!adyen.account,
    adyenTapToPayEnabled: !!adyen?.enableTapToPay,
    adyenSDKPlatformSupported: isAdyenSDKPlatformSupported(),
    adyenSDKBundled: isCardPaymentDeviceUsable(ADYEN_TAP_TO_PAY),
  }),
);

/**
 * A right that is missing counts as not given.
 */
export const selectMayChangeDevices = (state: RootState): boolean => !!selectRights(state).CanChangeHardware;

/** There is a model that the cashpoint lacks, and the user may add it. */
export const selectMayAddDevices = (state: RootState): boolean => {
  // Object keys come back as strings, hence the `Number` before the lookup. With 3 and 8 supported
  // and 3 saved, 8 is left and the answer is true, provided the user may change devices.
  const { savedDevices, supportedDevices } = selectAddableContext(state);
  return selectMayChangeDevices(state) && Object.keys(supportedDevices).some((model) => !savedDevices[Number(model)]);
};
