const listeners = new Set<() => void>();
let count = 0;

function change(by: 1 | -1): void {
  count += by;
  for (const changed of [...listeners]) changed();
}

/** Counts a sheet until the answered function is called: each sheet shows the toasts itself, so the page's rest. */
export function registerPresentedSheet(): () => void {
  let isCounted = true;
  change(1);
  return () => {
    if (isCounted) change(-1);
    isCounted = false;
  };
}

export function subscribeToPresentedSheets(listener: () => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

export const getPresentedSheetCount = (): number => count;
