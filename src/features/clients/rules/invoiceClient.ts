import type { Invoice } from '@/features/invoice/types';
import type { BusinessClient, ClientCard, ClientCardSnapshot, SelectedClient } from '../types';
import { cardOfInvoice, isClientTransferClient } from './client';
import { NO_CARD } from './noCard';

type Header = Pick<Invoice, 'clientCardId' | 'transferClientId' | 'clientCardSnapshot'> & {
  own?: Pick<Invoice['own'], 'company'>;
};

/** What a bill remembers of its client's card. */
export function buildClientCardSnapshot(card: ClientCard): ClientCardSnapshot | null {
  if (!card.clientCardId) return null;
  return {
    clientCardId: card.clientCardId,
    clientLoyaltyDiscounts: card.clientLoyaltyDiscounts ?? null,
    balance: card.balance ?? 0,
    bonusBalance: card.bonusBalance ?? 0,
    bonusPointsBalance: card.bonusPointsBalance ?? 0,
    firstName: card.firstName ?? null,
    lastName: card.lastName ?? null,
    card: card.card ?? null,
    address: card.address ?? null,
    phone: card.phone ?? null,
    mail: card.mail ?? null,
    loyalPeriod: card.loyalPeriod ?? null,
    periodSales: card.periodSales ?? null,
    periodVisitCount: card.periodVisitCount ?? null,
    birthDate: card.birthDate ?? null,
    birthValidBefore: card.birthValidBefore ?? 0,
    birthValidAfter: card.birthValidAfter ?? 0,
  };
}

/** A card as far as a bill remembers it. */
const clientCardFromSnapshot = (snapshot: ClientCardSnapshot): ClientCard => ({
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

/**
 * The company of a bill, from what the bill notes of it or from the client who is selected. One that only pays for its
 * client has no prices of its own on the bill.
 */
export function companyOfInvoice(
  selected: SelectedClient | null,
  { transferClientId, own }: Pick<Header, 'transferClientId' | 'own'>,
): BusinessClient | null {
  if (!transferClientId) return null;
  if (own?.company?.transferClientId === transferClientId) return own.company;
  const company = selected?.transferClient;
  if (selected?.transferClientId !== transferClientId || !company) return null;
  return isClientTransferClient(selected) ? company : { ...company, salePriceGid: null };
}

/** Whether the selected client is the bill's: by the card where the bill has one, else by the company. */
export function isInvoiceClient(selected: SelectedClient | null, header: Header): boolean {
  if (header.clientCardId) return selected?.clientCardId === header.clientCardId;
  return !!header.transferClientId && selected?.transferClientId === header.transferClientId;
}

/** The bill's client as the screens name them: a person, with the company that pays in brackets, or just the company. */
export function invoiceClientText(
  selected: SelectedClient | null,
  header: Pick<Header, 'transferClientId' | 'own'> & Pick<Invoice, 'clientName'>,
): string {
  const { clientName } = header;
  const companyName = companyOfInvoice(selected, header)?.transferClientName ?? '';
  return clientName && companyName ? `${clientName} (${companyName})` : clientName || companyName;
}

/** The bill's client as its receipt names them and its prices follow them: a card, a company, or a card of a company. */
export function resolveClientCardForReceipt(selected: SelectedClient | null, header: Header): SelectedClient | null {
  const card = resolveClientCardForInvoice(selected, header);
  const transferClient = companyOfInvoice(selected, header);
  if (!transferClient) return card;
  const { transferClientId } = transferClient;
  return card ? { ...card, transferClientId, transferClient } : { transferClientId, transferClient };
}
