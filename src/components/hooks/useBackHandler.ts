import { useEffect } from 'react';
import type { BackHandler } from '@/core/platform/backPress';
import { onBackPress } from '@/core/platform/backPress';

/** Hears a handheld's back key while the component is on screen; a handler that answers true has dealt with it. */
export function useBackHandler(handler: BackHandler): void {
  useEffect(() => onBackPress(handler), [handler]);
}
