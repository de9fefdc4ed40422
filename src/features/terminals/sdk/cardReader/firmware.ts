import type { DockFirmware, FirmwareSeverity, FirmwareState } from './types';

const FIRMWARE_NEAR_REQUIRED_MS = 7 * 24 * 60 * 60_000;

const isDate = (date: number | undefined): date is number => typeof date === 'number' && date > 0;

/** An update that is due within a week, or was. */
export const isNearRequired = (requiredDate: number | undefined, now = Date.now()): boolean =>
  isDate(requiredDate) && requiredDate - now <= FIRMWARE_NEAR_REQUIRED_MS;

/** How urgently somebody should see to the reader's software. */
export function mapFirmwareUpdateSeverity(
  reader: FirmwareState | null,
  dock: DockFirmware | null,
  now = Date.now(),
): FirmwareSeverity {
  if ((reader?.state ?? 'NoneAvailable') === 'NoneAvailable' && !dock?.available) return 'none';
  return [reader, dock].some((update) => isNearRequired(update?.requiredDate, now)) ? 'warning' : 'info';
}
