import type { Middleware as ReduxMiddleware, Reducer as ReduxReducer } from 'redux';
import { applyMiddleware, legacy_createStore } from 'redux';
import type { AnyAction } from './actions';
import type { Store } from './holder';
import type { Middleware } from './middleware';
import type { RootState } from './state';

/**
 * The bare store. Who listens is told once an action is through with all that it set off, and only when the state is
 * another one: screens are drawn for the sum of it, not for each step.
 */
export function createStore(
  reduce: (state: RootState | undefined, action: AnyAction) => RootState,
  middlewares: readonly Middleware[],
  changed: () => void = () => {},
): Store {
  const listeners = new Set<() => void>();
  let depth = 0;
  let told: RootState;

  const tellOnce: Middleware = () => (next) => (action) => {
    depth += 1;
    try {
      return next(action);
    } finally {
      depth -= 1;
      if (depth === 0) tell();
    }
  };

  const store = legacy_createStore(
    reduce as ReduxReducer<RootState>,
    applyMiddleware(...([tellOnce, ...middlewares] as unknown as ReduxMiddleware[])),
  );
  told = store.getState();

  function tell(): void {
    if (store.getState() === told) return;
    told = store.getState();
    changed();
    for (const listener of [...listeners]) listener();
  }

  return {
    getState: store.getState,
    dispatch: store.dispatch as unknown as Store['dispatch'],
    subscribe(listener) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
  };
}
