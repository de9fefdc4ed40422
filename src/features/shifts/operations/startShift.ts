import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { actionTime } from '@/core/utils/timeStamps';
import { selectCashpointId } from '@/features/cashpoint/selectors';
import { selectCurrencyCode } from '@/features/config/selectors';
import { printCashInOutReceipt } from '@/features/printing/operations/cashSlips';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import type { Waiter } from '@/features/waiter/types';
import type { ShiftRecord } from '../types';
import { openShift } from './openShift';

export interface ShiftStart {
  /** The till's own shift; else that of whoever is logged in. */
  isPosShift: boolean;
  /** In the drawer. */
  cash: number;
  /** Somebody has counted it: a slip says so. */
  isCounted?: boolean;
}

function openingRecord(state: RootState, waiter: Waiter, { isPosShift, cash }: ShiftStart): ShiftRecord {
  const now = actionTime();
  // A waiter's shift that begins in an outage gets its number from the back office.
  const isNumbered = isPosShift || state.offline.online;
  return {
    shiftNo: isNumbered ? state.shifts.shiftCounter + 1 : 0,
    currency: selectCurrencyCode(state),
    vxUserId: waiter.vxUserId,
    userGid: waiter.userGid ?? 0,
    cashpointId: selectCashpointId(state) ?? 0,
    salepointId: state.cashpoint.config.salepointId ?? 0,
    isPosShift,
    opened: now,
    closed: null,
    invoices: 0,
    sale: 0,
    inputCash: cash,
    outputCash: 0,
    userCash: 0,
    actionTime: now,
    shiftPayments: [],
  };
}

/** Begins the shift of the till or of the waiter with the cash that is in the drawer. */
export const startShift =
  (start: ShiftStart, onStarted?: () => void): ThunkAction =>
  (dispatch, getState) => {
    const state = getState();
    const waiter = selectActiveWaiter(state);
    if (!waiter) return;
    const onOpened = (): void => {
      if (start.isCounted) dispatch(printCashInOutReceipt(true, start.cash, waiter, ''));
      onStarted?.();
    };
    dispatch(openShift(openingRecord(state, waiter, start), !state.offline.online, onOpened));
  };
