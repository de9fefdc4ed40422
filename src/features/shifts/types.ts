/** The time between a waiter's, or the whole till's, first and last sale of a day. */
export interface Shift {
  shiftNo: number;
  vxUserId?: number | null;
  /** The till's own shift, around those of its waiters. */
  isPosShift?: boolean | null;
}

declare module '@/core/store/actions' {
  interface Actions {
    /** `preventLogout` keeps the waiter when the hub then tells of the shift's end. */
    CLOSE_POS_SHIFT: { data: Shift; preventLogout?: boolean };
    'Socket/SHIFT_DELETED': { payload: readonly Shift[] };
  }
}
