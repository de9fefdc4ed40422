import type { RootState } from '@/core/store/state';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { selectActiveWaiter } from '@/features/waiter/selectors';

interface HeldShift {
  shiftNo: number;
  vxUserId: number;
  isPosShift: boolean;
}

/** What the log reads of others; a till may lack any of them. */
export interface SeenState {
  shifts?: { shifts?: readonly HeldShift[] };
  invoices?: { headers?: Readonly<Record<number, Invoice>> };
  invoiceRows?: { list?: Readonly<Record<number, readonly InvoiceRow[]>> };
}

export const seen = (state: RootState): SeenState => state as SeenState;

export const activeUserId = (state: RootState): number | undefined => selectActiveWaiter(state)?.vxUserId;

const shiftWhere = (state: RootState, fits: (shift: HeldShift) => boolean): number =>
  seen(state).shifts?.shifts?.find(fits)?.shiftNo ?? 0;

export const openPosShift = (state: RootState): number => shiftWhere(state, (shift) => shift.isPosShift);

export const openUserShift = (state: RootState): number => {
  const user = activeUserId(state);
  return shiftWhere(state, (shift) => !shift.isPosShift && shift.vxUserId === user);
};

/** The first of the user's shifts, also one that the user opened for the whole till. */
export const firstShiftOfUser = (state: RootState): number => {
  const user = activeUserId(state);
  return shiftWhere(state, (shift) => shift.vxUserId === user);
};

export const loginCashpointId = (state: RootState): number => Number(state.auth.user?.cashpointId) || 0;

export const assignedCashpointId = (state: RootState): number => state.cashpoint.assigned?.cashpointId ?? 0;
