/*
 * Builds the actions that set or clear the client at the till; a company is wrapped first, so that
 * it can travel in the same action type as a client card.
 */
import type { BusinessClient, BusinessClientWrapper, SelectedClient } from './types';

/** A company as the till holds it where a client is expected. */
export const convertTransferClientToClient = (transferClient: BusinessClient): BusinessClientWrapper => ({
  transferClientId: transferClient.transferClientId,
  transferClient,
});

export const addPrivateClientToStore = (data: SelectedClient) =>
  ({ type: 'Clients/READ_CLIENT_CARD_SUCCESS', data }) as const;

export const addTransferClientToStore = (transferClient: BusinessClient) =>
  addPrivateClientToStore(convertTransferClientToClient(transferClient));

export const resetClientCards = () => ({ type: 'Clients/CLEAR_CLIENT_CARDS' }) as const;
