import type { ThunkAction } from '@/core/store/thunk';
import { startShiftSync } from '@/features/shifts/operations/syncUnsentShifts';
import type { ShiftRecord } from '@/features/shifts/types';

/** A client's card was loaded with money; `shift` is what that adds to the open shifts. */
export const confirmClientCardTopUpPayment =
  (shift: readonly ShiftRecord[]): ThunkAction<Promise<void>> =>
  async (dispatch) => {
    dispatch({ type: 'Payment/CONFIRM_CLIENT_CARD_TOP_UP', shift });
    dispatch(startShiftSync());
  };
