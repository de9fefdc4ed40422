import { useEffect, useState } from 'react';
import { afterPaint } from '@/core/platform/afterPaint';

const waiting = new Set<() => void>();

/** All that waits for the same frame goes on together. */
function whenPainted(run: () => void): () => void {
  if (waiting.size === 0) {
    afterPaint(() => {
      const all = [...waiting];
      waiting.clear();
      for (const each of all) each();
    });
  }
  waiting.add(run);
  return () => void waiting.delete(run);
}

/**
 * The value that the screen showed last: it follows once the screen shows what the press was for. `first` is there until
 * then, so `useLastPainted(true, false)` says whether the component can be seen by now.
 */
export function useLastPainted<T>(value: T, first = value): T {
  const [shown, setShown] = useState(first);
  useEffect(() => (shown === value ? undefined : whenPainted(() => setShown(value))), [shown, value]);
  return shown;
}
