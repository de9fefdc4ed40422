import type { AnyAction, Dispatch } from './actions';
import type { RootState } from './state';
import type { ThunkAction } from './thunk';

export interface MiddlewareApi {
  getState(): RootState;
  dispatch: Dispatch;
}

export type Dispatched = AnyAction | ThunkAction<unknown>;
export type Next = (action: Dispatched) => unknown;
export type Middleware = (api: MiddlewareApi) => (next: Next) => Next;

/** Sees the plain actions; the asynchronous ones pass on to the runner untouched. */
export const onActions =
  (handle: (action: AnyAction, next: Next, api: MiddlewareApi) => unknown): Middleware =>
  (api) =>
  (next) =>
  (action) =>
    typeof action === 'function' ? next(action) : handle(action, next, api);

/** Runs asynchronous actions; their result goes back to who dispatched them. */
export const runThunks: Middleware =
  ({ dispatch, getState }) =>
  (next) =>
  (action) =>
    typeof action === 'function' ? action(dispatch, getState) : next(action);
