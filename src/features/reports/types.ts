import type { ShiftReportType } from '@/core/constants/enums';
import type { ShiftRecord } from '@/features/shifts/types';

export type ReportKind = (typeof ShiftReportType)[keyof typeof ShiftReportType];

/** A shift of the past, with the name that the back office has for its waiter. */
export interface PastShift {
  shift: ShiftRecord;
  userName: string;
}
