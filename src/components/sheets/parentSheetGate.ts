import { createContext } from 'react';

const LONGEST_WAIT = 2000;

/** What opens inside a sheet waits here until the sheet itself stands. */
export interface ParentSheetGate {
  /** Settles two seconds later at the latest. */
  whenPresented(): Promise<void>;
  markPresented(): void;
  markDismissed(): void;
}

export function createParentSheetGate(): ParentSheetGate {
  const waiting = new Set<() => void>();
  let isPresented = false;
  return {
    whenPresented: () =>
      new Promise((resolve) => {
        if (isPresented) return resolve();
        const go = (): void => {
          clearTimeout(timer);
          waiting.delete(go);
          resolve();
        };
        const timer = setTimeout(go, LONGEST_WAIT);
        waiting.add(go);
      }),
    markPresented() {
      isPresented = true;
      for (const go of [...waiting]) go();
    },
    markDismissed() {
      isPresented = false;
    },
  };
}

/** The gate of the sheet around a component; nothing outside of sheets. */
export const ParentSheetContext = createContext<ParentSheetGate | null>(null);
