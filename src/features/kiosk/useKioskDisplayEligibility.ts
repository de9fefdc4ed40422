import { useEffect, useState } from 'react';
import { readKioskDisplayMetrics } from './displayMetrics';
import { evaluateKioskEligibility } from './rules/kioskEligibility';
import type { KioskDisplayMetrics, KioskEligibility } from './types';

/** Whether this display suits the kiosk mode, as the device is held now; nothing where it can't be measured. */
export function useKioskDisplayEligibility(applyToAllTablets: boolean): KioskEligibility | null {
  const [metrics, setMetrics] = useState<KioskDisplayMetrics | null>(null);
  useEffect(() => {
    const { orientation } = globalThis.screen;
    let isOver = false;
    const measure = async (): Promise<void> => {
      const measured = await readKioskDisplayMetrics();
      if (!isOver) setMetrics(measured);
    };
    void measure();
    orientation?.addEventListener('change', measure);
    return () => {
      isOver = true;
      orientation?.removeEventListener('change', measure);
    };
  }, []);
  return metrics && evaluateKioskEligibility(metrics, applyToAllTablets);
}
