import { isTokenValid } from '@/core/api/tokens';
import type { RootState } from '@/core/store/state';
import type { AuthState } from './types';

/** Asking changes nothing: whoever watches the time ends an expired login with `endExpiredLogin`. */
export const isLoggedIn = ({ user }: AuthState, now: number = Date.now()): boolean => isTokenValid(user?.refresh, now);

export const selectIsLoggedIn = (state: RootState): boolean => isLoggedIn(state.auth);
