import type { ConfigType } from 'dayjs';
import dayjs from 'dayjs';
import { ShiftSearchType } from '@/core/constants/enums';
import { DATE_FORMAT_FOR_API } from '@/core/constants/formats';
import type { ShiftSearchQuery, ShiftSearchRow } from '@/features/shifts/types';
import { translate } from '@/translations/translate';

const SHIFT_HISTORY_DEFAULT_DAYS = 7;

export interface ShiftHistoryFilters {
  periodStart: string;
  periodEnd: string;
  shiftNo: string;
  userId: number | null;
  onlyPosShifts: boolean;
}

const dayOf = (time: ConfigType): string => dayjs(time).format(DATE_FORMAT_FOR_API);

export const getDefaultShiftHistoryFilters = (now: ConfigType = dayjs()): ShiftHistoryFilters => ({
  periodStart: dayOf(dayjs(now).subtract(SHIFT_HISTORY_DEFAULT_DAYS, 'day')),
  periodEnd: dayOf(now),
  shiftNo: '',
  userId: null,
  onlyPosShifts: false,
});

/** The other end of the period moves along, rather than that nothing can be found. */
export function withPeriod(
  filters: ShiftHistoryFilters,
  end: 'periodStart' | 'periodEnd',
  time: ConfigType,
): ShiftHistoryFilters {
  const day = dayOf(time);
  const { periodStart, periodEnd } =
    end === 'periodStart' ? { ...filters, periodStart: day } : { ...filters, periodEnd: day };
  return periodStart > periodEnd
    ? { ...filters, periodStart: day, periodEnd: day }
    : { ...filters, periodStart, periodEnd };
}

interface Scope {
  canSeeAllUsers: boolean;
  currentUserId: number | null | undefined;
}

export function buildShiftSearchQuery(filters: ShiftHistoryFilters, scope: Scope): ShiftSearchQuery {
  const { periodStart, periodEnd, onlyPosShifts } = filters;
  const shiftNo = Number.parseInt(filters.shiftNo, 10);
  const userId = scope.canSeeAllUsers ? filters.userId : scope.currentUserId;
  return {
    periodStart,
    periodEnd,
    ...(shiftNo > 0 ? { shiftNo } : {}),
    ...(userId ? { userId } : {}),
    shiftType: onlyPosShifts ? ShiftSearchType.posShift : ShiftSearchType.all,
  };
}

export function getShiftHistoryRowTitle({ shiftNo, isPosShift, vxUserName }: ShiftSearchRow): string {
  const name = vxUserName?.trim() || translate('labels.shifts.unknownUser');
  const owner = isPosShift ? `${translate('labels.shifts.shiftReport.posShiftReport')} (${name})` : name;
  return `#${shiftNo} · ${owner}`;
}
