import { useCallback, useEffect, useState } from 'react';
import { timeOfLastPress } from './doublePress';

/** In the middle of an order hardly anybody lets as much time pass between two presses. */
const REST = 1500;
/** Whoever goes on and on has to hear of it all the same. */
const PATIENCE = 10_000;

/**
 * Follows `wanted`, by which the page moves, once nobody presses one thing after the other: what is pressed while it moves
 * counts for nothing. The function has it follow at once.
 */
export function useAtRest(wanted: boolean): [value: boolean, follow: () => void] {
  const [value, setValue] = useState(wanted);
  const follow = useCallback(() => setValue(wanted), [wanted]);
  useEffect(() => {
    if (value === wanted) return undefined;
    const since = performance.now();
    const look = (): void => {
      const now = performance.now();
      if (now - timeOfLastPress() > REST || now - since > PATIENCE) follow();
    };
    look();
    const timer = setInterval(look, 100);
    return () => clearInterval(timer);
  }, [value, wanted, follow]);
  return [value, follow];
}
