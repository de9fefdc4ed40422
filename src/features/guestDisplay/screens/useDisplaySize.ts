import { useSyncExternalStore } from 'react';

function watchSize(changed: () => void): () => void {
  window.addEventListener('resize', changed);
  return () => window.removeEventListener('resize', changed);
}

function watchDensity(changed: () => void): () => void {
  let query: MediaQueryList | undefined;
  // A query names one density: the next change needs the next query.
  const follow = (): void => {
    query?.removeEventListener('change', onChange);
    query = window.matchMedia(`(resolution: ${window.devicePixelRatio}dppx)`);
    query.addEventListener('change', onChange);
  };
  const onChange = (): void => {
    follow();
    changed();
  };
  follow();
  return () => query?.removeEventListener('change', onChange);
}

/** What sizes in a screen's own pixels are multiplied with, also after the window has moved to another screen. */
export const useDisplayScaleFactor = (): number =>
  1 / useSyncExternalStore(watchDensity, () => window.devicePixelRatio || 1);

export const useDisplaySize = (): { width: number; height: number } => ({
  width: useSyncExternalStore(watchSize, () => window.innerWidth),
  height: useSyncExternalStore(watchSize, () => window.innerHeight),
});
