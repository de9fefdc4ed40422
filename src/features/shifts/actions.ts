export const ADD_SHIFT_TO_OUTBOX = 'Shift/ADD_SHIFT_TO_OUTBOX';
export const UPDATE_SHIFT = 'Shift/UPDATE_SHIFT';

export const posShiftEndSummaryClose = () => ({ type: 'CLOSE_POS_SHIFT_END_SUMMARY' }) as const;

export const saveLastPOSShiftCash = (lastPOSShiftEndCash: number) =>
  ({ type: 'Shift/SAVE_LAST_POS_SHIFT_CASH', lastPOSShiftEndCash }) as const;
