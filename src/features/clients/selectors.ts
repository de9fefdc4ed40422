import { ModuleId } from '@/core/constants/moduleIds';
import type { RootState } from '@/core/store/state';
import { isModuleActive } from '@/features/config/selectors';
import { setting } from '@/features/config/settings';
import { selectRights } from '@/features/waiter/selectors';

/** A till where clients and their cards are known. */
export const isCRMEnabled = (state: RootState): boolean =>
  isModuleActive(state, ModuleId.crm) && setting(state, 'enableClients');

/** A card counts only once its client has agreed to the terms, unless the shop says otherwise. */
export const selectMustAcceptTerms = ({ config }: RootState): boolean =>
  config.loyalCustomerConfig.mustAcceptTerms?.booleanValue !== false;

/** Who doesn't keep the register of clients sees their names and cards alone. */
export const selectMaySeePersonalData = (state: RootState): boolean => !!selectRights(state).LoyaltyClientsRegistry;
