/*
 * Puts together the description of the device from three sources: the device service, the desktop
 * host and the browser's language settings. The id comes from the host where there is one, and
 * from the device service when the host is missing, fails or is too slow. What happens on the way
 * goes to the report function that the caller hands in.
 */
import { messageOf } from '@/core/api/errors';
import { appVersion } from '@/core/constants/environment';
import { PromiseTimeout } from '@/core/utils/promiseTimeout';
import { deviceService } from './deviceService';
import { hostApi } from './hostApi';
import { isWeb, platformName } from './platform';

/** What the back office is told of the device, and what every log file begins with. */
export interface DeviceInfo {
  appVersion: string;
  brand: string;
  deviceId: string;
  model: string;
  systemVersion: string;
  osName: string;
  timezone: string;
  uniqueId: string;
  isTablet: boolean;
  carrier: string;
  deviceCountry: string;
  firstInstallTime: number;
  freeDiskStorage: number;
  totalMemory: number;
}

/** The log begins with the device's description, so these two get their way to write lines handed in. */
type Report = (line: string) => void;

/**
 * Milliseconds; a host that hasn't answered by then counts as failed.
 */
const HOST_TIME_LIMIT = 10_000;
/**
 * Holds the names of handheld platforms and those the desktop host gives, as one lookup serves
 * both.
 */
const osNames = new Map([
  ['ios', 'iOS'],
  ['android', 'Android'],
  ['win32', 'Windows'],
  ['darwin', 'macOS'],
  ['linux', 'Linux'],
]);

/**
 * Where the service can sync, the synced id wins over the one read first, and a change is reported
 * with both ids.
 */
async function ownId(report: Report): Promise<string> {
  const service = deviceService();
  const id = await service.uniqueId();
  const present = (await service.syncUniqueId?.()) ?? id;
  if (present !== id) report(`Device Unique ID was updated from ${id} to ${present}`);
  return present;
}

/**
 * The create flag matters to the host alone; the fallback ignores it. A failing host doesn't
 * reject the call, but a failing device service does.
 */
export async function findDeviceId(create: boolean, report: Report): Promise<string> {
  if (!hostApi?.device) return ownId(report);
  try {
    const id = await new PromiseTimeout(hostApi.device.getMachineId(create), HOST_TIME_LIMIT).promise;
    report(`Device id: ${id}`);
    return id;
  } catch (error) {
    report(`The host gave no device id: ${messageOf(error)}`);
    return ownId(report);
  }
}

/**
 * On the web deviceId repeats the unique id; elsewhere it is the model's id. A host on win32 gives
 * "Windows", while a page without a host looks up an empty name and gives "Web". The country is
 * the region of the language: "de-AT" gives "AT", plain "de" gives an empty text.
 */
export async function describeDevice(report: Report): Promise<DeviceInfo> {
  // Passing false means that describing the device never has the host make an id.
  const [device, uniqueId] = await Promise.all([deviceService().describe(), findDeviceId(false, report)]);
  const { timeZone, locale } = Intl.DateTimeFormat().resolvedOptions();
  return {
    appVersion,
    brand: device.brand,
    deviceId: isWeb ? uniqueId : device.modelId,
    model: device.model,
    systemVersion: device.systemVersion,
    osName: osNames.get(isWeb ? (hostApi?.platform ?? '') : platformName) ?? 'Web',
    timezone: timeZone,
    uniqueId,
    isTablet: device.isTablet,
    carrier: device.carrier,
    deviceCountry: new Intl.Locale(globalThis.navigator?.language ?? locale).region ?? '',
    firstInstallTime: device.firstInstallTime,
    freeDiskStorage: device.freeDiskStorage,
    totalMemory: device.totalMemory,
  };
}
