/*
 * Gathers the active waiter, the manager who has stepped in, the cashpoint and the sale point from
 * the store and hands them down as one context value. Parts below the provider read them without
 * selectors of their own.
 */
import type { ReactNode } from 'react';
import { createContext, useMemo } from 'react';
import { useSelector } from '@/core/store/hooks';
import { selectCashpointId } from '@/features/cashpoint/selectors';
import { selectActiveWaiter, selectSuperUser } from './selectors';
import type { Waiter } from './types';

export interface UserContextValue {
  user: Waiter | null;
  superUser: Waiter | null;
  /**
   * Outside a provider the default gives 0; inside one, the store's value is passed on, undefined
   * included.
   */
  cashpointId: number | undefined;
  salepointId?: number;
}

/** Who works where, for parts deep inside a screen. */
export const UserContext = createContext<UserContextValue>({ user: null, cashpointId: 0, superUser: null });

export function UserContextProvider({ children }: { children: ReactNode }) {
  const user = useSelector(selectActiveWaiter);
  const superUser = useSelector(selectSuperUser);
  const cashpointId = useSelector(selectCashpointId);
  const salepointId = useSelector((state) => state.cashpoint.config.salepointId);
  // The object stays the same until one of the four values changes, so consumers don't render
  // again just because the provider did.
  const value = useMemo(
    () => ({ user, superUser, cashpointId, salepointId }),
    [user, superUser, cashpointId, salepointId],
  );
  return <UserContext value={value}>{children}</UserContext>;
}
