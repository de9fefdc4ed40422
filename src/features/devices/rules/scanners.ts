import type { Device } from '../types';
import { SCANNERS } from './modelLists';
import { BARCODE_READER_CUSTOM } from './models';

const isScannerDevice = ({ deviceId }: Pick<Device, 'deviceId'>): boolean => SCANNERS.includes(deviceId);

/** The barcode scanner that this till listens to: the records of older models may still be there beside it. */
export const getScannerDevice = (devices: readonly Device[]): Device | undefined =>
  devices.find(({ deviceId }) => deviceId === BARCODE_READER_CUSTOM) ?? devices.find(isScannerDevice);
