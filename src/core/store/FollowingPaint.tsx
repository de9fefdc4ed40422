import type { ReactNode } from 'react';
import { useState } from 'react';
import { Provider, useStore } from 'react-redux';
import type { Store } from 'redux';
import { afterPaint } from '../platform/afterPaint';

/** The same store, but its state is the one that was on the screen last. */
function followingPaint(store: Store): Store {
  const listeners = new Set<() => void>();
  let shown = store.getState();
  let isWaiting = false;
  let stop = (): void => {};
  const follow = (): void => {
    isWaiting = false;
    if (shown === store.getState()) return;
    shown = store.getState();
    for (const listener of [...listeners]) listener();
  };
  const wait = (): void => {
    if (isWaiting) return;
    isWaiting = true;
    afterPaint(follow);
  };
  return {
    ...store,
    getState: () => shown,
    subscribe(listener) {
      if (listeners.size === 0) {
        shown = store.getState();
        stop = store.subscribe(wait);
      }
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
        if (listeners.size === 0) stop();
      };
    },
  };
}

/** What lies inside is drawn for the last press only after the screen shows what that was for. */
export function FollowingPaint({ children }: { children: ReactNode }) {
  const store = useStore();
  const [following] = useState(() => followingPaint(store));
  return <Provider store={following}>{children}</Provider>;
}
