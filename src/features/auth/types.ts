import type { TokenClaims } from '@/core/api/types';
import type { PosUser } from '@/features/users/types';

/** The access token's claims with the refresh token's beside them. */
export interface LoginUser extends TokenClaims {
  refresh?: TokenClaims | null;
}

/** Whose sales this till holds while nobody is logged in. */
export interface LostBinding {
  companyCode: string | null;
  cashpointId: number | null;
}

export interface AuthState {
  user: LoginUser | null;
  /** Newest first. */
  waiterHistory: { waiter: PosUser; time: string }[];
  /** Set when a login ended that nobody asked to end, until a cashpoint is bound again. */
  lostBinding: LostBinding | null;
}

declare module '@/core/store/actions' {
  interface Actions {
    LOGIN_REQUEST: object;
    LOGIN_SUCCESS: { user: LoginUser };
    LOGIN_FAIL: object;
    /** The tokens were refused: the till waits for a new login and keeps all that it holds. */
    LOGIN_LOST: { binding: LostBinding | null };
  }
}

declare module '@/core/store/state' {
  interface RootState {
    auth: AuthState;
  }
}
