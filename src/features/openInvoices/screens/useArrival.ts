/*
 * Decides once, on coming to the screen, whether the user is led on to a bill. The state and
 * preferences are gathered into plain facts, a separate rule picks the move, and the effect
 * carries it out: a number opens that bill, 'new' begins one, null stays on the list.
 */
import { useEffect, useState } from 'react';
import { usePreviousLocation } from '@/core/navigation/previousLocation';
import { store } from '@/core/store/holder';
import type { RootState } from '@/core/store/state';
import { selectCashpointId } from '@/features/cashpoint/selectors';
import { setting } from '@/features/config/settings';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import { isOwnPosPaused } from '@/features/posPause/selectors';
import { selectMaySell } from '@/features/shifts/selectors';
import { selectActiveWaiter } from '@/features/waiter/selectors';
import { listPreferences } from '../preferences';
import { arrivalMove } from '../rules/arrival';
import { selectListedInvoices, selectMayLeaveOpen } from '../selectors';
import type { ListPreferences } from '../types';

function moveOf(state: RootState, preferences: ListPreferences, leftInvoiceNo: number | null) {
  const waiter = selectActiveWaiter(state);
  // Whoever has no shift yet is on their way to its start.
  if (!waiter || isOwnPosPaused(state) || !selectMaySell(state, waiter.vxUserId)) return null;
  return arrivalMove({
    listed: selectListedInvoices(state, preferences),
    vxUserId: waiter.vxUserId,
    cashpointId: selectCashpointId(state),
    leftInvoiceNo,
    nextInvoiceNo: state.counters.invoiceNo,
    mayLeaveOpen: selectMayLeaveOpen(state),
    opensNew: setting(state, 'openNewInvoice'),
    // Passed as a function, so rows are looked up only for the bills the rule asks about.
    hasRows: (invoiceNo) => selectInvoiceRows(state, invoiceNo).length > 0,
  });
}

/** Some shops lead a waiter straight on to a bill. Once for each coming to the screen. */
export function useArrival(openInvoice: (invoiceNo: number) => void, openNewInvoice: () => void): void {
  const { previousPathname, previousParams } = usePreviousLocation();
  // Fixed at the first render, so later navigation can't change it. Coming from '/invoice/12' with
  // the parameter '12' gives 12; text that isn't a number, or 0, gives null.
  const [leftInvoiceNo] = useState(() =>
    previousPathname.includes('/invoice/') ? Number.parseInt(previousParams.invoiceNo, 10) || null : null,
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: what changes later leads nobody away
  useEffect(() => {
    const move = moveOf(store.getState(), listPreferences(), leftInvoiceNo);
    if (move === 'new') openNewInvoice();
    else if (move !== null) openInvoice(move);
  }, []);
}
