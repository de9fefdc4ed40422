import type { RootState } from '@/core/store/state';
import { sumBonusPointsUsedForRows } from '@/features/discounts/rules/bonusPoints';
import { selectPointValues } from '@/features/discounts/selectors';
import { selectInvoiceRows } from '@/features/invoice/selectors';

/**
 * The back office takes points off a card when their bill ends. Until then those that pay for the client's other bills
 * are on the card, and can't be spent again.
 */
export function selectPointsSpentElsewhere(state: RootState, clientCardId: number, invoiceNo: number): number {
  const values = selectPointValues(state);
  let spent = 0;
  for (const other of state.invoices.headers.values()) {
    if (other.clientCardId !== clientCardId || other.invoiceNo === invoiceNo || other.canceled) continue;
    spent += sumBonusPointsUsedForRows(selectInvoiceRows(state, other.invoiceNo), values);
  }
  return spent;
}
