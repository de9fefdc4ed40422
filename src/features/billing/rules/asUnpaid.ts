import { ModuleId } from '@/core/constants/moduleIds';
import type { RootState } from '@/core/store/state';
import { isModuleActive } from '@/features/config/selectors';
import { isRowPaidWithBonusPoints } from '@/features/discounts/rules/bonusPoints';
import { clearPaid, isPaid } from '@/features/invoice/rules/rowStatus';
import { hasNumberedCard } from '@/features/invoice/rules/rows';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { takesDiscounts } from './takesDiscounts';

/** Nobody has paid for it on its bill: it may change again, and discounts with it. */
export const asUnpaid = (state: RootState, row: InvoiceRow): InvoiceRow => ({
  ...row,
  rowStatus: clearPaid(row.rowStatus),
  discountEnabled: takesDiscounts(state, row),
});

/**
 * A row as it leaves a bill without payments for another one. If it counts as paid all the same, another till was paid for
 * the old bill, and word of the money is still on its way: that doesn't pay for the new one. What was paid with points or
 * agreed on by a sale order stays as it is, and so does a gift card that has its number.
 */
export function asMovedUnpaid(state: RootState, source: Invoice, row: InvoiceRow): InvoiceRow {
  const isMeant =
    isRowPaidWithBonusPoints(row) ||
    isModuleActive(state, ModuleId.saleOrdersAndPrePayments) ||
    hasNumberedCard(source, row);
  return isPaid(row.rowStatus) && !isMeant ? asUnpaid(state, row) : row;
}
