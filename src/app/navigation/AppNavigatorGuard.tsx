import { useEffect, useRef } from 'react';
import { useLocation, useNavigate } from 'react-router';
import { useBackHandler } from '@/components/hooks/useBackHandler';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { redirect } from '@/core/navigation/redirect';
import { service } from '@/core/services';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { selectIsRestoring } from '@/core/store/persistence';
import type { RootState } from '@/core/store/state';
import { showToaster } from '@/core/toaster/toaster';
import { selectIsLoggedIn } from '@/features/auth/selectors';
import { selectCashpointId } from '@/features/cashpoint/selectors';
import { setting } from '@/features/config/settings';
import { selectIsCharging } from '@/features/payment/selectors';
import { isOwnPosPaused } from '@/features/posPause/selectors';
import { selectMaySell } from '@/features/shifts/selectors';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import type { Move, ShiftStartCash } from './guardRules';
import { BILLS, isInvoicePath, requestedMove, shiftGate, startRoute } from './guardRules';
import { useShiftFlags } from './shiftFlags';

const selectWaiterId = (state: RootState): number | null => selectActiveWaiter(state)?.vxUserId ?? null;

/**
 * Until the shift is open its start, or the sums of the last one, can't be left for orders that would count in none; nor can
 * a bill whose guest is being charged: others would find it free, and unpaid.
 */
const selectMayFollow = (state: RootState): boolean => {
  const waiterId = selectWaiterId(state);
  return !selectIsCharging(state) && (waiterId === null || selectMaySell(state, waiterId));
};

const keepPage = (): boolean => true;

/** Whoever is led away from a bill leaves it as if they had gone by themselves: the others must find it free. */
function useMove(): (move: Move | null) => void {
  const navigate = useNavigate();
  return (move) => {
    if (!move) return;
    const leave = service('leaveInvoicePage');
    leave?.(move.to);
    void navigate(move.to, { replace: move.replace || leave !== undefined, state: move.state });
  };
}

function useRedirectRequests(): void {
  const dispatch = useDispatch();
  const move = useMove();
  const { redirectTo, routeState } = useSelector((state) => state.navigation);
  const isLoggedIn = useSelector(selectIsLoggedIn);
  const isWaiterActive = useSelector(selectWaiterId) !== null;
  const mayFollow = useSelector(selectMayFollow);
  // biome-ignore lint/correctness/useExhaustiveDependencies: only a new request is followed, not an old one after a login
  useEffect(() => {
    if (!redirectTo) return;
    if (isLoggedIn && mayFollow) move(requestedMove(redirectTo, routeState, isWaiterActive));
    dispatch(redirect(null));
  }, [redirectTo]);
}

function useStartRoute(): void {
  const move = useMove();
  const isRestored = useSelector((state) => state.session.rehydrated || selectIsRestoring(state));
  const isLoggedIn = useSelector(selectIsLoggedIn);
  const cashpointId = useSelector(selectCashpointId);
  const activeWaiterId = useSelector(selectWaiterId);
  // Ids, not records: each data load brings the waiter as a new record, and must leave a bill open.
  // biome-ignore lint/correctness/useExhaustiveDependencies: moving on is no reason to be sent back to the start
  useEffect(() => {
    if (isRestored) move(startRoute({ isLoggedIn, cashpointId, activeWaiterId }));
  }, [isRestored, isLoggedIn, cashpointId, activeWaiterId]);
}

function usePosPauseBlock(): void {
  const move = useMove();
  const { pathname } = useLocation();
  const isBlocked = useSelector(
    (state) => isOwnPosPaused(state) && selectWaiterId(state) !== null && !selectIsCharging(state),
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: `move` is another function at each drawing
  useEffect(() => {
    if (!isBlocked || !isInvoicePath(pathname)) return;
    showToaster('labels.posPause.invoicesBlocked', { type: 'error' });
    move({ to: BILLS, replace: true });
  }, [isBlocked, pathname]);
}

const selectStartCash = (state: RootState): ShiftStartCash => ({
  posShift: setting(state, 'enablePOSShiftStartCash'),
  waiterShift: setting(state, 'enableShiftStartCash'),
});
const isSameCash = (a: ShiftStartCash, b: ShiftStartCash): boolean =>
  a.posShift === b.posShift && a.waiterShift === b.waiterShift;

function useShiftGate(): void {
  const move = useMove();
  const { pathname } = useLocation();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const isAtWork = useSelector(
    (state) => selectIsLoggedIn(state) && selectCashpointId(state) !== undefined && selectWaiterId(state) !== null,
  );
  const isCharging = useSelector(selectIsCharging);
  const startCash = useSelector(selectStartCash, isSameCash);
  const flags = useShiftFlags();
  const before = useRef(flags);
  // biome-ignore lint/correctness/useExhaustiveDependencies: shifts and places lead somewhere, the rest only says where
  useEffect(() => {
    if (!isAtWork || isCharging) return;
    move(shiftGate(flags, before.current, pathname, isMobile, startCash));
    before.current = flags;
  }, [isAtWork, isCharging, flags, pathname]);
}

/** Leads everybody to the screen that the state of the device asks for. */
export function AppNavigatorGuard() {
  useBackHandler(keepPage);
  useRedirectRequests();
  useStartRoute();
  usePosPauseBlock();
  useShiftGate();
  return null;
}
