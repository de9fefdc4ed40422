import { ModuleId } from '@/core/constants/moduleIds';
import type { RootState } from '@/core/store/state';
import { isModuleActive } from '@/features/config/selectors';
import { setting } from '@/features/config/settings';
import { cardOf } from './rules/client';
import type { ClientCard } from './types';

/** The card of the client who is at the till; a company has none. */
export const selectCardAtTill = (state: RootState): ClientCard | null => cardOf(state.clientCards.selectedClient);

/** A till where clients and their cards are known. */
export const isCRMEnabled = (state: RootState): boolean =>
  isModuleActive(state, ModuleId.crm) && setting(state, 'enableClients');
