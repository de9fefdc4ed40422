/*
 * Reads shifts and their sales from the back office on request, and leaves the store as it is.
 */
import type { ThunkAction } from '@/core/store/thunk';
import { fetchPastShifts, fetchSaleReport, fetchShifts } from '../api';
import type { ShiftRecord, ShiftSaleReport, ShiftSearchQuery, ShiftSearchRow } from '../types';

/** What was sold in a shift; nothing when the back office can't say. */
export const getShiftReport =
  (shiftNo: number): ThunkAction<Promise<ShiftSaleReport | undefined>> =>
  () =>
    fetchSaleReport(shiftNo).catch((error) => {
      console.error(`The report of shift ${shiftNo} didn't come:`, error);
      return undefined;
    });

/**
 * Unlike the report above, a failed search rejects, so the caller has to handle it.
 */
export const searchShifts =
  (query: ShiftSearchQuery): ThunkAction<Promise<ShiftSearchRow[]>> =>
  () =>
    fetchPastShifts(query);

/**
 * Both the number and the kind must match, or the result is undefined, even if the answer holds
 * other shifts.
 */
export const getShiftByNo =
  (shiftNo: number, isPosShift: boolean): ThunkAction<Promise<ShiftRecord | undefined>> =>
  async () =>
    (await fetchShifts({ shiftNo })).find((shift) => shift.shiftNo === shiftNo && shift.isPosShift === isPosShift);
