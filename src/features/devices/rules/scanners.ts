import type { Device } from '../types';
import { SCANNERS } from './modelLists';

export const isScannerDevice = ({ deviceId }: Pick<Device, 'deviceId'>): boolean => SCANNERS.includes(deviceId);

/** The barcode scanner that this till listens to. */
export const getScannerDevice = (devices: readonly Device[]): Device | undefined => devices.find(isScannerDevice);
