import type { ShiftSearchType } from '@/core/constants/enums';

/** What a shift took by one kind of payment. */
export interface ShiftPayment {
  shiftNo: number;
  paymentTypeId: number | null;
  /** Below 0 for money given back. */
  saleAmount: number;
}

/**
 * The time between a waiter's, or the whole till's, first and last sale. In the same form the back office hears of each
 * change to it: then the sums hold only what the change adds.
 */
export interface ShiftRecord {
  /** 0 for a waiter's shift that was opened in an outage, until the next load of the shifts gives it a number. */
  shiftNo: number;
  currency: string;
  /** Whose shift it is; in a change, who made it. */
  vxUserId: number;
  userGid: number;
  cashpointId: number;
  salepointId: number;
  /** The till's own shift, around those of its waiters. */
  isPosShift: boolean;
  opened: string;
  closed: string | null;
  /** How many bills ended in it. */
  invoices: number;
  sale: number;
  /** Put into the drawer, the cash at the start included. */
  inputCash: number;
  outputCash: number;
  /** Counted at the end. */
  userCash: number;
  loadingWithCash?: number;
  loadingWithBankcard?: number;
  loadingWithX?: number;
  voidInvCount?: number;
  voidInvSum?: number;
  /** When it happened. By this and the number the back office knows a change that it is sent again. */
  actionTime: string;
  shiftPayments: ShiftPayment[];
}

/** As much of a shift as tells it from the others. */
export type ShiftKey = Pick<ShiftRecord, 'shiftNo'> & Partial<Pick<ShiftRecord, 'vxUserId'>>;

export interface CashChange {
  /** The amount as typed. */
  cash: string;
  vxUserId: number;
  /** What the back office is told. */
  shifts: readonly ShiftRecord[];
}

/** What past shifts are looked for by. */
export interface ShiftSearchQuery {
  /** Days: "2026-12-31". */
  periodStart: string;
  periodEnd: string;
  shiftNo?: number;
  userId?: number;
  shiftType: (typeof ShiftSearchType)[keyof typeof ShiftSearchType];
}

export interface ShiftSearchRow {
  shiftNo: number;
  isPosShift: boolean;
  vxUserName: string;
  opened: string | null;
  closed: string | null;
}

/** What was sold in a shift. */
export interface ShiftSaleReport {
  vxUserId: number;
  cashpointId: number;
  shiftNo: number;
  opened?: string | null;
  closed?: string | null;
  invoiceCount?: number;
  totalSum: number;
  soldItems: { productName: string; productQty: number; mainUnit?: string | null; salesSum: number }[];
}

export interface ShiftsState {
  /** The highest number that a shift of this cashpoint has had. */
  shiftCounter: number;
  /** The sums of the shift that has just ended are on the screen. */
  showShiftEndDialog: boolean;
  /** Those that are open. */
  shifts: readonly ShiftRecord[];
  lastClosedShift: Partial<ShiftRecord>;
  /** Changes that the back office hasn't confirmed, in their order. */
  shiftsToSend: readonly ShiftRecord[];
  /** What had to be in the drawer when the till's last shift ended. */
  lastPOSShiftEndCash: number | null;
  /** Numbers of shifts that the back office may not have heard of yet. */
  openings: readonly number[];
}

declare module '@/core/store/actions' {
  interface Actions {
    'Shift/INCREASE_SHIFT_COUNTER': object;
    OPEN_POS_SHIFT: { data: ShiftRecord };
    'Shift/LOAD_REQUEST': object;
    /** `numbered` are the numbers that shifts without one were given. */
    'Shift/LOAD_SUCCESS': { data: readonly ShiftRecord[]; numbered?: readonly number[] };
    'Shift/LOAD_FAIL': { error: 'error' };
    'Shift/POST_REQUEST': object;
    /** The shifts as the back office has them with the changes in `sent`. */
    'Shift/POST_SUCCESS': { data: readonly ShiftRecord[]; sent?: readonly ShiftRecord[] };
    'Shift/POST_FAIL': { error: 'error' };
    /** Takes those in `sent` out of the queue, or all up to that time. */
    CLEAR_SHIFTS: { actionTime: string; sent?: readonly ShiftRecord[] };
    'Shift/ADD_SHIFT_TO_OUTBOX': { payload: readonly ShiftRecord[] };
    'Shift/UPDATE_SHIFT': { payload: readonly ShiftRecord[] };
    SHIFT_CASH_IN: { data: CashChange };
    SHIFT_CASH_OUT: { data: CashChange };
    /** `preventLogout` keeps the waiter when the hub then tells of the shift's end. */
    CLOSE_POS_SHIFT: {
      data: ShiftRecord;
      lastShift: ShiftRecord;
      user: { firstName?: string; lastName?: string };
      preventLogout?: boolean;
    };
    CLOSE_POS_SHIFT_END_SUMMARY: object;
    'Shift/SAVE_LAST_POS_SHIFT_CASH': { lastPOSShiftEndCash: number };
    'Payment/CONFIRM_CLIENT_CARD_TOP_UP': { shift: readonly ShiftRecord[] };
    'Socket/SHIFT_UPDATE': { payload: readonly ShiftRecord[] };
    'Socket/SHIFT_DELETED': { payload: readonly ShiftKey[] };
  }
}

declare module '@/core/store/state' {
  interface RootState {
    shifts: ShiftsState;
  }
}
