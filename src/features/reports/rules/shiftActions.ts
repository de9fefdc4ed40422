import type { RootState } from '@/core/store/state';
import { setting } from '@/features/config/settings';
import { isNumberedHere } from '@/features/counters/selectors';
import { selectOpenInvoices } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { selectPosShift, selectWaiterShift } from '@/features/shifts/selectors';
import { selectActiveWaiter, selectRights } from '@/features/waiter/selectors';
import type { PlainTranslationKey } from '@/translations/key';

/** What the entry "noPosShiftEndOpenInv" says of open bills when the till's shift ends. */
const OpenBills = { warn: 0, refuse: 1 } as const;

export interface ShiftActions {
  cashIn: boolean;
  cashOut: boolean;
  endOwn: boolean;
  /** Why the waiter's shift can't end now. */
  ownRefusal: PlainTranslationKey | null;
  endPos: boolean;
  posRefusal: PlainTranslationKey | null;
  hasOpenBills: boolean;
}

const OFFLINE = 'labels.offline.missingNetworkNotification';
const OPEN_BILLS = 'labels.shifts.canNotEndWaiterShift';

/** Every till numbers its own shifts: another one's bill may carry the same number. */
const isOfThisTill = (state: RootState, { invoiceNo, own }: Invoice): boolean =>
  isNumberedHere(state, invoiceNo) || own.edits > 0;

function hasOpenBills(state: RootState): boolean {
  const shiftNo = selectPosShift(state)?.shiftNo ?? 0;
  return selectOpenInvoices(state).some((bill) => bill.posShift === shiftNo && isOfThisTill(state, bill));
}

function posRefusal(state: RootState, isBlocked: boolean): PlainTranslationKey | null {
  const rule = setting(state, 'noPosShiftEndOpenInv');
  const isAllowed = rule === OpenBills.warn || (rule === OpenBills.refuse && !isBlocked);
  return isAllowed ? null : OPEN_BILLS;
}

/** What the waiter may do with the shifts now. */
export function shiftActions(state: RootState): ShiftActions {
  const rights = selectRights(state);
  const userId = selectActiveWaiter(state)?.vxUserId;
  const [own, pos] = [selectWaiterShift(state, userId), selectPosShift(state)];
  const isOffline = !state.offline.online;
  const isBlocked = hasOpenBills(state);
  const ownsOpenBill = selectOpenInvoices(state).some(({ vxUserId }) => vxUserId === userId);
  return {
    cashIn: !!(own || pos) && !!rights.CashInput,
    cashOut: !!(own || pos) && !!rights.CashOutput,
    endOwn: !!own && !!rights.UserShiftEnding,
    ownRefusal: isOffline ? OFFLINE : ownsOpenBill ? OPEN_BILLS : null,
    endPos: !!pos && !!rights.PosShiftEnd,
    posRefusal: isOffline ? OFFLINE : posRefusal(state, isBlocked),
    hasOpenBills: isBlocked,
  };
}
