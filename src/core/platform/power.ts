import { hostApi } from './hostApi';

/** A full battery on a charger no longer charges. */
export type BatteryState = 'charging' | 'full' | 'unplugged' | 'unknown';

interface Battery extends EventTarget {
  charging: boolean;
  level: number;
}

/** A desktop looks after its own screen; on tablets and handhelds the page does. */
const isAsked = !hostApi;

const browser = (): { wakeLock?: WakeLock; getBattery?: () => Promise<Battery> } => globalThis.navigator ?? {};

/** Keeps the screen from going dark until the function that it gives is called. */
export function keepScreenOn(): () => void {
  const { wakeLock } = browser();
  if (!isAsked || !wakeLock) return () => {};
  let isOver = false;
  let lock: WakeLockSentinel | null = null;
  // The browser lets the screen go whenever the page is hidden, and refuses while the battery is nearly empty.
  const hold = async (): Promise<void> => {
    if (isOver || document.visibilityState !== 'visible' || (lock && !lock.released)) return;
    lock = await wakeLock.request('screen').catch(() => null);
    if (isOver) void lock?.release();
  };
  void hold();
  document.addEventListener('visibilitychange', hold);
  return () => {
    isOver = true;
    document.removeEventListener('visibilitychange', hold);
    void lock?.release();
  };
}

const stateOf = ({ charging, level }: Battery): BatteryState => {
  if (!charging) return 'unplugged';
  return level < 1 ? 'charging' : 'full';
};

/**
 * Tells the state now and at each change, until the function that it gives is called. The level goes from 0 to 1, and is
 * missing where the browser can't say.
 */
export function watchBattery(onState: (state: BatteryState, level?: number) => void): () => void {
  const { getBattery } = browser();
  if (!isAsked || !getBattery) return () => {};
  const watching = new AbortController();
  const { signal } = watching;
  getBattery.call(globalThis.navigator).then(
    (battery) => {
      if (signal.aborted) return;
      const tell = (): void => onState(stateOf(battery), battery.level);
      for (const change of ['chargingchange', 'levelchange']) battery.addEventListener(change, tell, { signal });
      tell();
    },
    () => {},
  );
  return () => watching.abort();
}
