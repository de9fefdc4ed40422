import type { Cashpoint } from './types';

/** The company has several cashpoints, and somebody has to say which one this device is. */
export const startDeviceActivation = (cashPoints: Cashpoint[]) =>
  ({ type: 'App/DEVICE_ACTIVATION_START', cashPoints }) as const;

export const clearActivateDeviceError = () => ({ type: 'Cashpoint/ACTIVATE_DEVICE_CLEAR_ERROR' }) as const;
