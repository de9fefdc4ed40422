import { isWeb } from './platform';

export type AppState = 'active' | 'inactive' | 'background';

export interface AppStateSource {
  current(): AppState;
  /** Gives the function that stops listening. */
  subscribe(listener: (state: AppState) => void): () => void;
}

/**
 * A till on the counter works on behind other windows and while nobody looks at it: leaving the page there must neither
 * send the open bill nor give it free to others.
 */
const alwaysActive: AppStateSource = { current: () => 'active', subscribe: () => () => {} };

const pageVisibility: AppStateSource = {
  current: () => (document.visibilityState === 'visible' ? 'active' : 'background'),
  subscribe(listener) {
    const changed = (): void => listener(pageVisibility.current());
    document.addEventListener('visibilitychange', changed);
    return () => document.removeEventListener('visibilitychange', changed);
  },
};

export const appStateSource: AppStateSource = isWeb ? alwaysActive : pageVisibility;
