import type { AnyAction } from '@/core/store/actions';
import { createStore } from '@/core/store/createStore';
import type { Store } from '@/core/store/holder';
import type { RootState } from '@/core/store/state';
import type { DisplayState } from './channel';
import { listen, MessageType } from './channel';

const SYNC_STATE = 'SECONDARY_DISPLAY/SYNC_STATE';

declare module '@/core/store/actions' {
  interface Actions {
    'SECONDARY_DISPLAY/SYNC_STATE': { payload: DisplayState };
  }
}

const initial: DisplayState = {
  config: { salePricePrecision: 2, adData: null, posConfigV2: {}, posConfig: [] },
  products: { products: {} },
  invoiceRows: { list: new Map() },
  invoices: { headers: new Map() },
  session: { currentEveryPayQr: null },
  localConfig: { theme: { variant: 'light' } },
  translations: { currentLanguage: 'en' },
  posPause: { self: { paused: false, pausedUntil: null } },
};

/** Takes over what the till tells, and nothing that it doesn't know. */
function mirror(state: DisplayState = initial, action: AnyAction): DisplayState {
  if (action.type !== SYNC_STATE) return state;
  const told: Partial<DisplayState> = action.payload ?? {};
  const keys = Object.keys(initial) as (keyof DisplayState)[];
  return Object.fromEntries(keys.map((key) => [key, told[key] ?? state[key]])) as unknown as DisplayState;
}

/** The one store of the guest's window. All that reads a till's state reads this mirror of it. */
export function makeSecondaryStore(): Store {
  const store = createStore((state, action) => mirror(state, action) as RootState, []);
  listen((message) => {
    if (message.type === MessageType.STATE_SYNC) store.dispatch({ type: SYNC_STATE, payload: message.payload });
  });
  return store;
}
