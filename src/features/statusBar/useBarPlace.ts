import { useEffect, useState } from 'react';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import { TOPWISE_MANUFACTURERS } from '@/core/constants/codes';
import { deviceService } from '@/core/platform/deviceService';
import { isWeb, platformName } from '@/core/platform/platform';
import { useSelector } from '@/core/store/hooks';

/**
 * Where the till's state is told by a colour: in a strip above the screens, in one that lies over them, in the bar of the
 * system, or in one of our own in its place.
 */
export type BarPlace = 'above' | 'over' | 'system' | 'own';

export function useBarPlace(): BarPlace {
  const [isHidden, setHidden] = useState(false);
  const isStripWanted = useSelector((state) => state.localConfig.statusBubbleVisible);
  useEffect(() => {
    if (platformName !== 'android') return;
    deviceService()
      .manufacturer()
      .then((maker) => setHidden(TOPWISE_MANUFACTURERS.includes(maker)))
      .catch(() => {});
  }, []);
  if (isWeb) return 'above';
  if (isStripWanted) return 'over';
  return isHidden ? 'own' : 'system';
}

const BLINK = 2000;

/** The system's own bar takes the colours that the strip would have. */
export function useSystemBar(place: BarPlace, color: string, blinks: boolean): void {
  const { warning } = useAppTheme().colors.backgroundColors;
  useEffect(() => {
    const paint = (next: string | null) => deviceService().setSystemBar?.(next);
    paint(place === 'own' ? null : color);
    if (place !== 'system' || !blinks) return;
    let isWarning = false;
    const timer = setInterval(() => {
      isWarning = !isWarning;
      paint(isWarning ? warning : color);
    }, BLINK);
    return () => clearInterval(timer);
  }, [place, color, blinks, warning]);
}
