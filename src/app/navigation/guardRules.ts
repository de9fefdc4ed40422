/** Where to go, and how. */
export interface Move {
  to: string;
  /** The place that is left can't be gone back to. */
  replace?: boolean;
  state?: unknown;
}

export interface Standing {
  isLoggedIn: boolean;
  cashpointId: number | undefined;
  activeWaiterId: number | null;
}

export interface ShiftFlags {
  isPosShiftOpen: boolean;
  isWaiterShiftOpen: boolean;
  /** The whole till has a shift of its own, around those of its waiters. */
  isPosShiftMode: boolean;
  isShiftEndDialogShown: boolean;
}

export interface ShiftStartCash {
  posShift: boolean;
  waiterShift: boolean;
}

export const BILLS = '/postLogin/bills';
const segmentsOf = (pathname: string): string[] => pathname.split('/').filter(Boolean);
export const isInvoicePath = (pathname: string): boolean => segmentsOf(pathname)[0] === 'invoice';

/** Each state of the device has one screen to begin with. */
export function startRoute({ isLoggedIn, cashpointId, activeWaiterId }: Standing): Move {
  if (!isLoggedIn) return { to: '/identityAuthentication', replace: true };
  if (!cashpointId) return { to: '/deviceActivation' };
  if (!activeWaiterId) return { to: '/users', replace: true };
  return { to: BILLS };
}

/** What was asked for from outside the screens; a request that nobody can follow now leads nowhere. */
export function requestedMove(redirectTo: string, routeState: unknown, isWaiterActive: boolean): Move | null {
  const wanted = redirectTo.toLowerCase();
  if (wanted === 'kds') return { to: isWaiterActive ? '/postLogin/kds' : '/kds', state: routeState };
  if (!isWaiterActive) return null;
  if (wanted === 'weborders') return { to: '/postLogin/webOrders', state: routeState };
  return redirectTo.includes('/webOrders/') ? { to: redirectTo, replace: true } : null;
}

const hasChanged = (now: ShiftFlags, before: ShiftFlags): boolean =>
  (Object.keys(now) as (keyof ShiftFlags)[]).some((flag) => now[flag] !== before[flag]);

/** Nobody sells without a shift: the waiter is led to the start of the one that is missing, and back when it is open. */
export function shiftGate(
  now: ShiftFlags,
  before: ShiftFlags,
  pathname: string,
  isMobile: boolean,
  startCash: ShiftStartCash,
): Move | null {
  const { isPosShiftOpen, isWaiterShiftOpen, isPosShiftMode, isShiftEndDialogShown } = now;
  const start = (isPosShift: boolean, withCash: boolean): Move => ({
    to: `/${isMobile ? 'actions' : 'postLogin'}/shiftStart`,
    state: { isShiftStart: true, isPosShift, zeroSumStart: !withCash },
  });
  if (isShiftEndDialogShown) return null;
  const isPosReady = isPosShiftOpen || !isPosShiftMode;
  if (pathname === BILLS || isInvoicePath(pathname) || hasChanged(now, before)) {
    if (!isPosReady) return start(true, startCash.posShift);
    if (!isWaiterShiftOpen) return start(false, startCash.waiterShift);
  }
  return isPosReady && isWaiterShiftOpen && segmentsOf(pathname)[1] === 'shiftStart' ? { to: BILLS } : null;
}
