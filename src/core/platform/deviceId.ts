import { addPosLog } from '@/core/log/appLogger';
import { findDeviceId } from './deviceDescription';

/** The one identity of this device; `create` lets the host make and keep a new one when it holds none. */
export const getDeviceId = (create = false): Promise<string> => findDeviceId(create, (line) => void addPosLog(line));
