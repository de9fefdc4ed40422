import { createOutbox } from '@/core/outbox/outbox';
import type { Senders } from '@/core/outbox/send';
import { createStore } from './createStore';
import { withHeldData } from './heldData';
import type { Store } from './holder';
import type { Middleware } from './middleware';
import { PERF_INSTRUMENTATION_ENABLED, perfMiddleware, withPerfReducer, withPerfStorage } from './performance';
import type { PersistenceSurroundings } from './persistence';
import { createPersistence } from './persistence';
import type { Reducers } from './rootReducer';
import { createRootReducer } from './rootReducer';
import type { RootState } from './state';

/** All that a till's store stands on. Whoever makes several at once, or makes one again, hands in what each is to have. */
export interface StoreSetup extends Omit<PersistenceSurroundings, 'getState'> {
  reducers: Reducers;
  middlewares: readonly Middleware[];
  senders: Senders;
  /** Is a cashpoint bound that what waits may be sent for? */
  maySend(state: RootState): boolean;
  /** For developers. */
  report(text: string): void;
}

export interface TillStore extends Store {
  saved(): Promise<void>;
  /** Brings back what the disk holds; nothing is written or sent before. */
  restore(): Promise<void>;
  /** The page is gone, with all that it had under way. */
  stop(): void;
}

export function createTillStore(setup: StoreSetup): TillStore {
  const isMeasured = PERF_INSTRUMENTATION_ENABLED;
  const entries = isMeasured ? withPerfStorage(setup.entries) : setup.entries;
  const reduce = createRootReducer(setup.reducers);
  const forDisk = withHeldData(reduce);
  const persistence = createPersistence({ ...setup, entries, getState: () => forDisk(store.getState()) });
  const outbox = createOutbox({ ...setup, saved: persistence.saved });
  const middlewares = [...(isMeasured ? [perfMiddleware] : []), ...setup.middlewares, outbox.middleware];
  const { first = [], never } = setup.kept;
  const waiting = [...Object.keys(setup.reducers), 'offline'].filter((name) => ![...first, ...never].includes(name));
  const store = createStore(isMeasured ? withPerfReducer(reduce) : reduce, middlewares, persistence.changed);
  return {
    ...store,
    saved: persistence.saved,
    restore: () =>
      persistence.restore(
        (payload) => store.dispatch({ type: 'persist/FIRST_SCREEN', payload, waiting }),
        (payload) => store.dispatch({ type: 'persist/REHYDRATE', payload }),
      ),
    stop() {
      outbox.stop();
      persistence.stop();
    },
  };
}
