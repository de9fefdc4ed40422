import { createReducer, withFields } from '@/core/store/reducer';
import type { NavigationState } from './types';

export const REDIRECT = 'Navigation/REDIRECT';

const initial: NavigationState = { redirectTo: null, routeState: null };

export const navigationReducer = createReducer(initial, {
  [REDIRECT]: (state, { to, state: routeState }) => withFields(state, { redirectTo: to, routeState }),
});

/** Asks for another screen from code that stands outside the screens, such as a pressed notification. */
export const redirect = (to: string | null = null, state: unknown = null) => ({ type: REDIRECT, to, state }) as const;
