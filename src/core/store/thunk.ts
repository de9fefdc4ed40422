import type { Dispatch } from './actions';
import type { RootState } from './state';

export type ThunkAction<R = void> = (dispatch: Dispatch, getState: () => RootState) => R;
