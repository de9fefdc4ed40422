import { service } from '@/core/services';
import type { RootState } from '@/core/store/state';
import { selectRowsRequiringAttention } from '@/features/kds/selectors';
import { selectIsPaymentUnderWay } from '@/features/payment/selectors';
import { selectIsShiftEndShown, selectShifts } from '@/features/shifts/selectors';
import type { PosUser, UserRights } from '@/features/users/types';
import { selectActiveWaiter, selectRights } from '@/features/waiter/selectors';
import { selectOrdersRequiringAttention } from '@/features/webOrders/selectors';

/** What the way through the till depends on beside login and settings. */
export interface NavigationFacts {
  activeWaiter: (state: RootState) => PosUser | null;
  /** Those of a manager who has stepped in, else the waiter's. */
  userRights: (state: RootState) => UserRights;
  shifts: (state: RootState) => readonly { vxUserId?: number | null; isPosShift?: boolean | null }[];
  isShiftEndDialogShown: (state: RootState) => boolean;
  isPosPauseEnabled: (state: RootState) => boolean;
  isOwnPosPaused: (state: RootState) => boolean;
  pausedPosCount: (state: RootState) => number;
  webOrdersRequiringAttention: (state: RootState) => number;
  kitchenOrdersRequiringAttention: (state: RootState) => number;
  /** Money is on its way, or a room is being charged. */
  isPaymentUnderWay: (state: RootState) => boolean;
  hasCardTerminal: (state: RootState) => boolean;
}

/** Each feature tells its own here. Without a feature its rules don't apply. */
export const facts: Partial<NavigationFacts> = {
  activeWaiter: selectActiveWaiter,
  userRights: selectRights,
  shifts: selectShifts,
  isShiftEndDialogShown: selectIsShiftEndShown,
  isOwnPosPaused: (state) => service('isOwnPosPaused')?.(state) ?? false,
  isPaymentUnderWay: selectIsPaymentUnderWay,
  webOrdersRequiringAttention: selectOrdersRequiringAttention,
  kitchenOrdersRequiringAttention: selectRowsRequiringAttention,
};
