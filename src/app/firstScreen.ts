import { afterPaint } from '@/core/platform/afterPaint';
import { store } from '@/core/store/holder';
import { selectIsRestoring } from '@/core/store/persistence';
import type { RootState } from '@/core/store/state';
import { selectIsLoggedIn } from '@/features/auth/selectors';
import { selectCashpointId } from '@/features/cashpoint/selectors';

/** Whatever keeps the first screen away, the bills have to come back. */
const LONGEST_WAIT = 1000;

const splash = (): HTMLElement | null => globalThis.document?.getElementById('splash-overlay') ?? null;

/** The page's document brings an overlay along, so that there is something to see before any script has run. */
export const removeSplash = (): void => splash()?.remove();

/** Before the state is restored nothing else is drawn: it tells why that takes so long. */
export function sayOnSplash(text: string): void {
  const line = document.createElement('p');
  line.textContent = text;
  splash()?.querySelector(':scope > :not(img)')?.replaceWith(line);
}

/** The waiters' names are back before the bills: whoever comes to work finds them, and types while the rest is read. */
export const selectHasFirstScreen = (state: RootState): boolean =>
  selectIsRestoring(state) &&
  state.dataSync.dataLoaded &&
  selectIsLoggedIn(state) &&
  selectCashpointId(state) !== undefined;

/** Settles when the first screen stands, if what is back by now makes one. */
export async function untilFirstScreen(): Promise<void> {
  if (!splash() || !selectHasFirstScreen(store.getState())) return;
  const end = Date.now() + LONGEST_WAIT;
  while (splash() && Date.now() < end) await new Promise<void>(afterPaint);
  // The splash goes just before the screen under it is painted.
  await new Promise<void>(afterPaint);
}
