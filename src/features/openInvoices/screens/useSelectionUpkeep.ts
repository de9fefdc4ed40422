import { useEffect } from 'react';
import { useStore } from 'zustand';
import { useSelector } from '@/core/store/hooks';
import { selectCashpointId } from '@/features/cashpoint/selectors';
import { isInvoiceMergeable } from '@/features/invoice/regrouping/rules/mergeable';
import type { SelectionStore } from '../pageContext';
import { endSelection } from '../pageContext';
import { useOpenInvoicesStore } from '../preferences';
import { isInvoiceUnavailable } from '../rules/availability';
import { selectIsPaused, selectListedInvoices } from '../selectors';

/** A chosen bill may be paid, or opened elsewhere, before they are merged. */
export function useSelectionUpkeep(selection: SelectionStore): void {
  const preferences = useOpenInvoicesStore((all) => all);
  const selected = useStore(selection, (now) => now.selected);
  const isPaused = useSelector(selectIsPaused);
  const remaining = useSelector((state) => {
    if (selected.length === 0) return '';
    const cashpointId = selectCashpointId(state);
    const mergeable = selectListedInvoices(state, preferences).filter(
      (invoice) => isInvoiceMergeable(invoice) && !isInvoiceUnavailable(invoice, cashpointId),
    );
    const numbers = new Set(mergeable.map(({ invoiceNo }) => invoiceNo));
    return selected.filter((invoiceNo) => numbers.has(invoiceNo)).join();
  });
  useEffect(() => {
    if (isPaused) endSelection(selection);
    else if (remaining !== selected.join())
      selection.setState({ selected: remaining.split(',').flatMap((text) => Number(text) || []) });
  }, [selection, selected, remaining, isPaused]);
}
