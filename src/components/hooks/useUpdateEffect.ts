import type { DependencyList, EffectCallback } from 'react';
import { useEffect, useRef } from 'react';

/** Runs the effect when a dependency changes, but not after the first drawing. */
export function useUpdateEffect(effect: EffectCallback, dependencies: DependencyList): void {
  const isDrawn = useRef(false);
  useEffect(
    () => () => {
      isDrawn.current = false;
    },
    [],
  );
  useEffect(() => {
    if (isDrawn.current) return effect();
    isDrawn.current = true;
    // biome-ignore lint/correctness/useExhaustiveDependencies: the caller names what the effect depends on
  }, dependencies);
}
