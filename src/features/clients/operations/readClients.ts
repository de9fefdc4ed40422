import { fetchData } from '@/core/api/fetchData';
import type { BusinessClient, ClientCard } from '../types';

/** What a card is looked up by. */
export interface ClientCardQuery {
  clientCardId?: number;
  cardNo?: string | null;
  identificationCode?: string | null;
  walletPassId?: number;
  walletPassBarcode?: string;
}

/** Readers say "-" for what a card lacks: whoever was once saved with that would be found. */
const isGiven = (value: unknown): boolean => !['', '-', 'undefined', 'null'].includes(`${value}`.trim());

/** Nothing when nobody has such a card. */
export async function requestClientCard(query: ClientCardQuery): Promise<ClientCard | null> {
  const given = Object.entries(query).filter(([, value]) => isGiven(value));
  if (given.length === 0) return null;
  const encoded = given.map(([name, value]) => [name, encodeURIComponent(`${value}`.trim())]);
  const card = await fetchData<ClientCard | null>('ClientCards/ClientCard', Object.fromEntries(encoded), 'v2');
  return card?.clientCardId ? card : null;
}

export async function requestTransferClient(transferClientId: number): Promise<BusinessClient | null> {
  const company = await fetchData<BusinessClient | null>(`TransferClients/${transferClientId}`);
  return company?.transferClientId ? company : null;
}
