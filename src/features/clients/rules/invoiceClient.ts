import type { Invoice } from '@/features/invoice/types';
import type { BusinessClientWrapper, ClientCard, ClientCardSnapshot, SelectedClient } from '../types';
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
  const card = selected as ClientCard | null;
  if (card?.clientCardId === clientCardId) return card;
  return clientCardSnapshot?.clientCardId === clientCardId ? clientCardFromSnapshot(clientCardSnapshot) : null;
}

/** The bill's client as the screens name them: a person, with the company that pays in brackets, or just the company. */
export function invoiceClientText(
  selected: SelectedClient | null,
  { clientName, transferClientId }: Pick<Invoice, 'clientName' | 'transferClientId'>,
): string {
  const company = (selected as BusinessClientWrapper | null)?.transferClient;
  const isPaying = !!transferClientId && company?.transferClientId === transferClientId;
  const companyName = (isPaying && company.transferClientName) || '';
  return clientName && companyName ? `${clientName} (${companyName})` : clientName || companyName;
}

/** The bill's client as its receipt names them and its prices follow them: a card, a company, or a card of a company. */
export function resolveClientCardForReceipt(selected: SelectedClient | null, header: Header): SelectedClient | null {
  const card = resolveClientCardForInvoice(selected, header);
  const business = selected as BusinessClientWrapper | null;
  if (!header.transferClientId || business?.transferClientId !== header.transferClientId || !business.transferClient) {
    return card;
  }
  const { transferClientId, transferClient } = business;
  return card ? { ...card, transferClientId, transferClient } : business;
}
