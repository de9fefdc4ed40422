import { backgroundWorker } from '@/core/backgroundWorker';
import { bleManager } from '@/core/platform/bluetooth';
import { service } from '@/core/services';
import type { ThunkAction } from '@/core/store/thunk';
import { configureDataWedge } from '@/features/devices/readers/dataWedge';
import { INGENICO_CARD_PAYMENT_TERMINAL, INGENICO_TERMINAL_PRINTER } from '@/features/devices/rules/models';
import { isAshburnDevice, isDX8000Device } from '@/features/devices/rules/paymentDevices';
import { selectDevices } from '@/features/devices/selectors';

/** One device that doesn't start keeps neither the others nor the till from starting. */
async function attempt(what: string, work: () => Promise<unknown> | undefined): Promise<void> {
  try {
    await work();
  } catch (error) {
    console.warn(`${what} failed:`, error);
  }
}

/** Once the till is ready: what needs a start of its own gets it. */
export const initializeHardware = (): ThunkAction<Promise<void>> => async (_dispatch, getState) => {
  const devices = selectDevices(getState());
  await attempt('Starting Bluetooth', () => bleManager().start());
  await attempt('Setting up the scanner', configureDataWedge);
  if (devices.some(isDX8000Device)) {
    await attempt("The terminal's look for news", () => service('callTMS')?.());
  }
  await attempt('Starting card payments on the device', () => service('runAdyenSDKStartupLifecycle')?.());
  service('ensureAdyenSDKForegroundHandler')?.();
};

/** The terminals follow the settings that have just come; never while somebody works on a bill. */
export const setHardwareParameters = (): ThunkAction<Promise<void>> => async (_dispatch, getState) => {
  if (backgroundWorker.currentlyOpenInvoice) return;
  const devices = selectDevices(getState());
  const models = new Set(devices.map(({ deviceId }) => deviceId));
  if (models.has(INGENICO_CARD_PAYMENT_TERMINAL) || models.has(INGENICO_TERMINAL_PRINTER)) {
    service('terminalSetParametersRequest')?.();
  }
  if (devices.some(isDX8000Device)) {
    await attempt("The terminal's look for news", () => service('callTMS')?.());
  }
  if (devices.some(isAshburnDevice)) {
    await attempt('Handing the terminal over to the till', () => service('setTerminalToEcrMode')?.());
  }
  await attempt('Preparing card payments on the device', () => service('runAdyenSDKInitAfterDataSync')?.());
};
