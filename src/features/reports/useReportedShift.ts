/*
 * Works out which report tabs there are, which one is active and which shift it shows. Only the
 * user's wishes are kept as state, namely a kind of report and the identity of a shift; the rest
 * is derived on each render from the store, the rights and the past shift. A wish that no longer
 * fits therefore falls back by itself.
 */
import { useState } from 'react';
import { useSelector } from '@/core/store/hooks';
import { isSameShift } from '@/features/shifts/rules/sums';
import { selectShifts } from '@/features/shifts/selectors';
import type { ShiftRecord } from '@/features/shifts/types';
import { useCurrentUser } from '@/features/waiter/useCurrentUser';
import { getReportRoutes, isPosReport, seesAllUsers } from './rules/reportTabs';
import type { PastShift, ReportKind } from './types';

/**
 * Identity only, so that the record is looked up afresh and never kept as an outdated copy.
 */
type Chosen = Pick<ShiftRecord, 'shiftNo' | 'vxUserId'>;

interface ReportedShift {
  tabs: ReturnType<typeof getReportRoutes>;
  activeIndex: number;
  kind: ReportKind | undefined;
  showTab: (index: number) => void;
  /** As it is now: payments that come in meanwhile count. */
  shift: ShiftRecord | undefined;
  userShifts: readonly ShiftRecord[];
  choose: (shift: Chosen) => void;
}

/** Which report of which shift is on the screen; one from the past takes the place of the open ones. */
export function useReportedShift(past: PastShift | null): ReportedShift {
  const { userRights, currentUser } = useCurrentUser();
  const open = useSelector(selectShifts);
  const [wantedKind, setWantedKind] = useState<ReportKind | null>(null);
  const [chosen, setChosen] = useState<Chosen | null>(null);
  const isTheirs = ({ vxUserId }: ShiftRecord) => vxUserId === currentUser.vxUserId;
  const shifts = past ? [past.shift] : open;
  const ofWaiters = shifts.filter(({ isPosShift }) => !isPosShift);
  // A past shift isn't narrowed down to the user's own, even without the right to see all users.
  const userShifts = past || seesAllUsers(userRights) ? ofWaiters : ofWaiters.filter(isTheirs);
  const posShift = shifts.find(({ isPosShift }) => isPosShift);
  const tabs = getReportRoutes(userRights, userShifts.length > 0, posShift !== undefined);
  // A kind that isn't among the tabs gives -1, which becomes 0, the first tab. Without any tabs
  // the kind below is undefined.
  const activeIndex = Math.max(
    0,
    tabs.findIndex(({ key }) => key === wantedKind),
  );
  const kind = tabs[activeIndex]?.key;
  // The chosen shift comes first, then the user's own, then the first in the list. If the chosen
  // one disappears from the list, the next in this order takes over.
  const userShift =
    userShifts.find((shift) => chosen && isSameShift(shift, chosen)) ?? userShifts.find(isTheirs) ?? userShifts[0];
  return {
    tabs,
    activeIndex,
    kind,
    showTab: (index) => setWantedKind(tabs[index]?.key ?? null),
    shift: isPosReport(kind) ? posShift : userShift,
    userShifts,
    choose: setChosen,
  };
}
