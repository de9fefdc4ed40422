import type { RootState } from '@/core/store/state';

/** Nothing until this device works as a cashpoint. */
export const selectCashpointId = (state: RootState): number | undefined => state.cashpoint.assigned?.cashpointId;
