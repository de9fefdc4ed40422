import { communicate } from '@/core/api/communicate';
import { SearchClientType } from '@/core/constants/enums';
import { getQueryStringFromObject } from '@/core/utils/lists';
import { isClientTransferClient } from '@/features/clients/rules/client';
import type { BusinessClient, ClientCard } from '@/features/clients/types';
import { withoutShift } from '@/features/devices/readers/keys';
import type { Search } from './createClientSearch';
import { CLIENTCARDS_PER_PAGE } from './createClientSearch';

/** Somebody who was found: a person, or a company. */
export type FoundClient = ClientCard | BusinessClient;

export const isCompany = (client: FoundClient): client is BusinessClient =>
  isClientTransferClient(client as ClientCard);

/** A card and a company may have the same number. */
export const keyOfClient = (client: FoundClient): string =>
  isCompany(client) ? `company ${client.transferClientId}` : `card ${client.clientCardId}`;

/** `getQueryStringFromObject` leaves texts as they are. */
const paged = (query: string, page: number, more = {}): string =>
  getQueryStringFromObject({
    searchWord: encodeURIComponent(query),
    resultsPerPage: CLIENTCARDS_PER_PAGE,
    pageNumber: page,
    ...more,
  });

const searchCards = <Found extends FoundClient>(clientType: number): Search<Found> => {
  const search: Search<Found> = async (query, page, signal) => {
    const getParams = paged(query, page, { clientType });
    const url = 'ClientCards/PagedClientCard';
    const answer = await communicate<{ clientCards?: Found[] } | null>({ url, getParams, options: { signal } });
    const found = answer.data.data?.clientCards ?? [];
    // As when a card is looked up: it may have been saved either way.
    const plain = withoutShift(query);
    return found.length > 0 || plain === query ? found : search(plain, page, signal);
  };
  return search;
};

/** People and companies by any part of a name, phone, mail, card or personal code. */
export const searchAllClients = searchCards<FoundClient>(SearchClientType.all);

export const searchClientCards = searchCards<ClientCard>(SearchClientType.private);

export const searchCompanies: Search<BusinessClient> = async (query, page, signal) => {
  const getParams = paged(query, page);
  const answer = await communicate<BusinessClient[] | null>({ url: 'TransferClients', getParams, options: { signal } });
  return answer.data.data ?? [];
};
