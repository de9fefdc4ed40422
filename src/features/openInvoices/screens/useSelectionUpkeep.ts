/*
 * Narrows a choice of bills for merging whenever the store changes under it. A selector works out
 * which chosen bills are still listed and mergeable, and an effect writes the shorter choice back
 * to the selection store, or ends the selection while the POS is paused.
 */
import { useEffect } from 'react';
import { useStore } from 'zustand';
import { emptyList } from '@/core/constants/empty';
import { useSelector } from '@/core/store/hooks';
import type { RootState } from '@/core/store/state';
import { isInvoiceMergeable } from '@/features/billing/regrouping/rules/mergeable';
import { selectCashpointId } from '@/features/cashpoint/selectors';
import { isOwnPosPaused } from '@/features/posPause/selectors';
import type { SelectionStore } from '../pageContext';
import { endSelection } from '../pageContext';
import { useOpenInvoicesStore } from '../preferences';
import { isInvoiceUnavailable } from '../rules/availability';
import { selectListedInvoices } from '../selectors';
import type { ListPreferences } from '../types';

function stillMergeable(state: RootState, preferences: ListPreferences, selected: readonly number[]): number[] {
  const cashpointId = selectCashpointId(state);
  const listed = new Map(selectListedInvoices(state, preferences).map((invoice) => [invoice.invoiceNo, invoice]));
  return selected.filter((invoiceNo) => {
    const invoice = listed.get(invoiceNo);
    return invoice && isInvoiceMergeable(state, invoice) && !isInvoiceUnavailable(invoice, cashpointId);
  });
}

/** A chosen bill may be paid, or opened elsewhere, before they are merged. */
export function useSelectionUpkeep(selection: SelectionStore): void {
  const preferences = useOpenInvoicesStore((all) => all);
  const selected = useStore(selection, (now) => now.selected);
  const isPaused = useSelector(isOwnPosPaused);
  // The filter makes a new array at each run, so the numbers are compared as text: [12, 15] stays
  // "12,15", and neither a new drawing nor the effect follows.
  const remaining = useSelector(
    (state): number[] => (selected.length > 0 ? stillMergeable(state, preferences, selected) : emptyList),
    (a, b) => a.join() === b.join(),
  );
  useEffect(() => {
    // Bills are only ever taken away here, so comparing lengths is enough, and once written the
    // lengths match and the effect rests.
    if (isPaused) endSelection(selection);
    else if (remaining.length < selected.length) selection.setState({ selected: remaining });
  }, [selection, selected, remaining, isPaused]);
}
