import type { RefObject } from 'react';
import { createContext, useContext } from 'react';

/** The part of a sheet between its header and its footer. */
export const SheetBodyContext = createContext<RefObject<HTMLElement | null> | null>(null);

export interface SheetOverlay {
  /** Where the body lies in the window; nothing before it is drawn. */
  measure(): DOMRect | undefined;
}

/** What floats over a sheet stays over its body; outside of sheets there is nothing to stay in. */
export function useSheetOverlay(): SheetOverlay | null {
  const body = useContext(SheetBodyContext);
  return body && { measure: () => body.current?.getBoundingClientRect() };
}
