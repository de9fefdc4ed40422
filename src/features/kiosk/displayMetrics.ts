/*
 * Asks the device for its display measurements and keeps the answer per store, so that it can be
 * read again synchronously until it is reset.
 */
import { deviceService } from '@/core/platform/deviceService';
import { perStore } from '@/core/store/holder';
import type { KioskDisplayMetrics } from './types';

const cache = perStore((): { metrics: KioskDisplayMetrics | null } => ({ metrics: null }));

/** Nothing where the display can't be measured; the last good measurement stays known then. */
export async function readKioskDisplayMetrics(): Promise<KioskDisplayMetrics | null> {
  // A device service without this method gives undefined and a failed call gives null; both end at
  // the check below.
  const metrics = await deviceService()
    .getKioskDisplayMetrics?.()
    .catch(() => null);
  if (!metrics) return null;
  cache().metrics = metrics;
  return metrics;
}

export const getCachedKioskDisplayMetrics = (): KioskDisplayMetrics | null => cache().metrics;

export function resetCachedKioskDisplayMetrics(): void {
  cache().metrics = null;
}
