import { useEffect } from 'react';
import { useLatest } from '../hooks/useLatest';

const AFTER_HIDING = 200;

/** Lets the caller clear its form once nobody sees it any more; a dialog that comes back before keeps it. */
export function useResetState(visible: boolean, resetState: (() => void) | undefined): void {
  const reset = useLatest(resetState);
  useEffect(() => {
    if (visible) return;
    const timer = setTimeout(() => reset.current?.(), AFTER_HIDING);
    return () => clearTimeout(timer);
  }, [visible, reset]);
}
