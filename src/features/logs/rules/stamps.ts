import type { RootState } from '@/core/store/state';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { selectShifts, selectWaiterShiftNo } from '@/features/shifts/selectors';
import { selectActiveWaiter } from '@/features/waiter/selectors';

/** What the log reads of others; a till may lack any of them. */
export interface SeenState {
  invoices?: { headers?: Readonly<Record<number, Invoice>> };
  invoiceRows?: { list?: Readonly<Record<number, readonly InvoiceRow[]>> };
}

export const seen = (state: RootState): SeenState => state as SeenState;

export const activeUserId = (state: RootState): number | undefined => selectActiveWaiter(state)?.vxUserId;

export const openUserShift = (state: RootState): number => selectWaiterShiftNo(state, activeUserId(state));

/** The first of the user's shifts, also one that the user opened for the whole till. */
export const firstShiftOfUser = (state: RootState): number =>
  selectShifts(state).find(({ vxUserId }) => vxUserId === activeUserId(state))?.shiftNo ?? 0;

export const loginCashpointId = (state: RootState): number => Number(state.auth.user?.cashpointId) || 0;

export const assignedCashpointId = (state: RootState): number => state.cashpoint.assigned?.cashpointId ?? 0;
