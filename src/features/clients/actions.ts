import { ClientCardUseType, ClientGender } from '@/core/constants/enums';
import type { ThunkAction } from '@/core/store/thunk';
import type { BusinessClient, BusinessClientWrapper, ClientCard, SelectedClient } from './types';

const NO_CARD: ClientCard = {
  card: null,
  clientCardId: 0,
  firstName: null,
  lastName: null,
  balance: 0,
  credit: 0,
  starttime: null,
  endtime: null,
  validDay: 0,
  useTime: false,
  info: null,
  infoMessage: null,
  cardUseType: ClientCardUseType.DiscountCard,
  phone: null,
  mail: null,
  birthDate: null,
  birthValidBefore: 0,
  birthValidAfter: 0,
  identificationCode: null,
  notActive: false,
  clientLoyaltyDiscounts: null,
  termsAccepted: 0,
  serviceCards: [],
  attributes: [],
  sex: ClientGender.unknown,
  clientTypeId: null,
  bonusBalance: 0,
  bonusPointsBalance: 0,
  languageCode: '',
};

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

export const selectClientCard =
  (selectedClient: SelectedClient = NO_CARD, searchWord = ''): ThunkAction =>
  (dispatch) => {
    dispatch({ type: 'Clients/SELECT_CLIENT_CARD', selectedClient, searchWord });
  };
