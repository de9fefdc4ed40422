import type { RootState } from '@/core/store/state';
import { invoiceClientText } from '@/features/clients/rules/invoiceClient';
import { selectInvoice } from '@/features/invoice/selectors';
import { dineModeName } from '@/features/tables/dineModeName';
import { translate } from '@/translations/translate';

/** Where the guests sit, or how they eat; nothing for those who eat in without a table. */
export function selectTableInfo(state: RootState, invoiceNo: number): string {
  const { tableId, invoiceDineMode } = selectInvoice(state, invoiceNo) ?? {};
  if (tableId) return translate('labels.numbered.table', { number: tableId });
  return invoiceDineMode ? dineModeName(state, invoiceDineMode) : '';
}

export function selectClientText(state: RootState, invoiceNo: number): string {
  const invoice = selectInvoice(state, invoiceNo);
  return invoice ? invoiceClientText(state.clientCards.selectedClient, invoice) : '';
}
