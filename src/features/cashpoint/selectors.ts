import { CALL_CENTRE_POS_TYPE } from '@/core/constants/codes';
import type { RootState } from '@/core/store/state';

/** Nothing until this device works as a cashpoint. */
export const selectCashpointId = (state: RootState): number | undefined => state.cashpoint.assigned?.cashpointId;

export const selectIsCallCentre = (state: RootState): boolean =>
  state.cashpoint.assigned?.posType === CALL_CENTRE_POS_TYPE;
