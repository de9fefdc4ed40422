import type { RootState } from '@/core/store/state';
import { selectInvoice } from '@/features/invoice/selectors';
import { dineModeName } from '@/features/tables/dineModeName';
import { translate } from '@/translations/translate';

/** Where the guests sit, or how they eat; nothing for those who eat in without a table. */
export function selectTableInfo(state: RootState, invoiceNo: number): string {
  const { tableId, invoiceDineMode } = selectInvoice(state, invoiceNo) ?? {};
  if (tableId) return `${translate('labels.table')} ${tableId}`;
  return invoiceDineMode ? dineModeName(state, invoiceDineMode) : '';
}

/** The bill's client, with the company in brackets behind a person. */
export function selectClientText(state: RootState, invoiceNo: number): string {
  const { clientName = '', transferClientId } = selectInvoice(state, invoiceNo) ?? {};
  const selected = state.clientCards.selectedClient;
  const company = selected && 'transferClient' in selected ? selected.transferClient : undefined;
  if (!transferClientId || company?.transferClientId !== transferClientId) return clientName;
  const companyName = company.transferClientName ?? '';
  return clientName && companyName ? `${clientName} (${companyName})` : clientName || companyName;
}
