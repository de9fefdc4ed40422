/*
 * Loads the sale report for a shift number and tells whether an answer is still awaited. Each
 * answer is stored with the number it belongs to, and only a match is handed out.
 */
import { useEffect, useState } from 'react';
import { useDispatch } from '@/core/store/hooks';
import { showToaster } from '@/core/toaster/toaster';
import { getShiftReport } from '@/features/shifts/operations/pastShifts';
import type { ShiftSaleReport } from '@/features/shifts/types';

interface Answer {
  shiftNo: number;
  report: ShiftSaleReport | undefined;
}

/** What a shift has sold, by the back office. A shift that it doesn't know yet has no number, and no report. */
export function useSaleReport(shiftNo: number | null): { report: ShiftSaleReport | undefined; isLoading: boolean } {
  const dispatch = useDispatch();
  const [answer, setAnswer] = useState<Answer | null>(null);
  useEffect(() => {
    if (!shiftNo) return;
    // The cleanup clears this on a new number or on unmount, so a late answer neither replaces the
    // newer one nor raises a message.
    let isWanted = true;
    setAnswer(null);
    void dispatch(getShiftReport(shiftNo)).then((report) => {
      if (!isWanted) return;
      if (!report) showToaster('labels.shifts.shiftReport.shiftReportNotFound', { type: 'error' });
      setAnswer({ shiftNo, report });
    });
    return () => {
      isWanted = false;
    };
  }, [dispatch, shiftNo]);
  // Right after a change of number the old answer no longer matches, so that very render already
  // counts as loading.
  const isAnswered = answer?.shiftNo === shiftNo;
  return { report: isAnswered ? answer?.report : undefined, isLoading: !!shiftNo && !isAnswered };
}
