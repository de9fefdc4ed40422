import type { Invoice } from '@/features/invoice/types';
import type { ClientCard, ClientCardSnapshot, SelectedClient } from '../types';
import { cardOfInvoice } from './client';
import { NO_CARD } from './noCard';

type Header = Pick<Invoice, 'clientCardId' | 'transferClientId' | 'clientCardSnapshot'>;

/** A card as far as a bill remembers it. */
export const clientCardFromSnapshot = (snapshot: ClientCardSnapshot): ClientCard => ({
  ...NO_CARD,
  cardUseType: null,
  ...snapshot,
});

/** The card of a bill: the selected one when it is the bill's, else what the bill remembers of it. */
export function resolveClientCardForInvoice(selected: SelectedClient | null, header: Header): ClientCard | null {
  const { clientCardId, clientCardSnapshot } = header;
  if (!clientCardId) return null;
  const card = cardOfInvoice(selected, header);
  if (card) return card;
  return clientCardSnapshot?.clientCardId === clientCardId ? clientCardFromSnapshot(clientCardSnapshot) : null;
}

/** The bill's client as the screens name them: a person, with the company that pays in brackets, or just the company. */
export function invoiceClientText(
  selected: SelectedClient | null,
  { clientName, transferClientId }: Pick<Invoice, 'clientName' | 'transferClientId'>,
): string {
  const company = selected?.transferClient;
  const isPaying = !!transferClientId && company?.transferClientId === transferClientId;
  const companyName = (isPaying && company.transferClientName) || '';
  return clientName && companyName ? `${clientName} (${companyName})` : clientName || companyName;
}

/** The bill's client as its receipt names them and its prices follow them: a card, a company, or a card of a company. */
export function resolveClientCardForReceipt(selected: SelectedClient | null, header: Header): SelectedClient | null {
  const card = resolveClientCardForInvoice(selected, header);
  const { transferClientId, transferClient } = selected ?? {};
  if (!transferClientId || transferClientId !== header.transferClientId || !transferClient) return card;
  return card ? { ...card, transferClientId, transferClient } : { transferClientId, transferClient };
}
