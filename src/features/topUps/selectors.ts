import type { RootState } from '@/core/store/state';
import { isCRMEnabled } from '@/features/clients/selectors';
import { setting } from '@/features/config/settings';
import { selectRights } from '@/features/waiter/selectors';

/** Whoever works here may take money for a client's card at this till. */
export const selectMayTopUp = (state: RootState): boolean =>
  isCRMEnabled(state) && !!selectRights(state).CreditCardLoading && !setting(state, 'waiterMode');
