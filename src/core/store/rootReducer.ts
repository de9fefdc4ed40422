import { outboxReducer } from '@/core/outbox/reducer';
import type { AnyAction } from './actions';
import type { Reducer } from './reducer';
import { withFields } from './reducer';
import type { RootState, SliceName } from './state';

/** Every slice but the outbox, which brings its own. */
export type Reducers = { [S in Exclude<SliceName, 'offline'>]: Reducer<RootState[S]> };

/** Fields that come back, from the disk or after a failed load of all data: they are laid over the slices. */
function broughtBack(action: AnyAction): Record<string, object> {
  switch (action.type) {
    case 'persist/FIRST_SCREEN':
    case 'persist/REHYDRATE':
    case 'App/PUT_BACK_DATA':
      return action.payload as Record<string, object>;
    default:
      return {};
  }
}

/** What a log-out leaves: writes that wait are thrown away by whoever asked for the log-out, not by the action. */
const afterLogOut = (state: RootState | undefined): Partial<RootState> | undefined =>
  state && { offline: state.offline };

/** Joins the slices. The same state comes back when none of them changed. */
export function createRootReducer(reducers: Reducers): (state: RootState | undefined, action: AnyAction) => RootState {
  const slices = Object.entries({ ...reducers, offline: outboxReducer }) as [SliceName, Reducer<object>][];
  return (state, action) => {
    const before = (action.type === 'LOG_OUT' ? afterLogOut(state) : state) as Record<string, object> | undefined;
    const isRestore = action.type === 'persist/REHYDRATE';
    const stored = broughtBack(action);
    const waiting = isRestore ? [] : (state?.session?.waiting ?? []);
    let after: Record<string, object> | null = before === state && before ? null : { ...before };
    for (const [name, reduce] of slices) {
      const earlier = before?.[name];
      if (earlier && waiting.includes(name)) continue;
      let later = reduce(earlier, action);
      if (later === earlier && stored[name]) later = withFields(later, stored[name]);
      if (later === earlier) continue;
      after ??= { ...before };
      after[name] = later;
    }
    return (after ?? state) as unknown as RootState;
  };
}
