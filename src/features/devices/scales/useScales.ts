import { useEffect } from 'react';
import { builtInScale } from '@/core/platform/builtInScale';
import { serialSignatureOf } from '@/core/platform/serialLine';
import { useSelector } from '@/core/store/hooks';
import { selectDevices } from '../selectors';
import { findComScale, primeComScaleStream } from './comScale';
import { hasBuiltInScale, scaleState } from './scale';

/** Keeps the scales of this till ready, whatever is on the screen. */
export function useScales(): void {
  const scale = useSelector((state) => findComScale(selectDevices(state)));
  const signature = scale && [scale.port, scale.deviceInfo, scale.protocolVersion, serialSignatureOf(scale)].join('/');
  // biome-ignore lint/correctness/useExhaustiveDependencies: another alias is no other scale
  useEffect(() => {
    if (scale) primeComScaleStream(scale);
  }, [signature]);

  const isBuiltIn = useSelector(hasBuiltInScale);
  useEffect(() => {
    if (!isBuiltIn) return undefined;
    const { setState } = scaleState();
    const stop = builtInScale()?.watch({
      onState: (built) => setState({ built }),
      onUsable: (isBuiltInUsable) => setState({ isBuiltInUsable }),
    });
    return () => {
      stop?.();
      setState({ built: null, isBuiltInUsable: false });
    };
  }, [isBuiltIn]);
}
