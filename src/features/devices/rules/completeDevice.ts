import { deviceFacts } from '../facts';
import type { Device } from '../types';

/** A device with all that its model begins with; what was stored of it wins, unless it is empty. */
export function completeDevice(device: Device): Device {
  const stored = Object.entries(device).filter(([, value]) => value !== null && value !== undefined);
  return { ...device, ...deviceFacts(device.deviceId)?.baseConfig, ...Object.fromEntries(stored) };
}
