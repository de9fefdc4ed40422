import type { Dispatch } from './actions';
import type { RootState } from './state';

/**
 * The way to the one store for code outside the screens (logger, toasts, api, hub). Those modules are imported by the
 * slices that make up the store, so they can't import the store itself; `app/` puts it here once it is made.
 */
export interface Store {
  getState(): RootState;
  dispatch: Dispatch;
  subscribe(listener: () => void): () => void;
  /** Settles when the state of this moment is on the disk; missing where nothing is kept. */
  saved?(): Promise<void>;
}

let held: Store | null = null;

export function holdStore(made: Store | null): void {
  held = made;
}

export const hasStore = (): boolean => held !== null;

function present(): Store {
  if (!held) throw new Error('The store is not made yet');
  return held;
}

export const store: Store = {
  getState: () => present().getState(),
  dispatch: ((action: never) => present().dispatch(action)) as Dispatch,
  subscribe: (listener) => present().subscribe(listener),
  saved: async () => present().saved?.(),
};

const nobodys = {};

/** What a page keeps beside its store, such as a request under way. Another store starts with its own. */
export function perStore<S extends object>(make: () => S): () => S {
  const kept = new WeakMap<object, S>();
  return () => {
    const owner = held ?? nobodys;
    const known = kept.get(owner);
    if (known) return known;
    const made = make();
    kept.set(owner, made);
    return made;
  };
}
