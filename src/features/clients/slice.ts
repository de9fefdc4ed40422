import { dequal } from 'dequal/lite';
import { DECIMALS_TO_ROUND } from '@/core/constants/formats';
import { createReducer, withFields } from '@/core/store/reducer';
import { deleteData, mergeUpdatedData } from '@/core/utils/lists';
import { precisionRound } from '@/core/utils/numbers';
import { paymentFacts } from '@/features/paymentTypes/facts';
import { isClientTransferClient } from './rules/client';
import type { ClientCardsState, SelectedClient } from './types';

const initial: ClientCardsState = {
  selectedClient: null,
  fetching: false,
  clientCardProfile: [],
  businessClientProfile: [],
  countries: [],
  languages: [],
  defaultDiscounts: [],
  clientHistoryPending: false,
  clientHistory: [],
  businessClientHistoryPending: false,
  businessClientHistory: [],
  clientTopPending: false,
  clientTop: [],
  businessClientTopPending: false,
  businessClientTop: [],
  readingCard: false,
  isForusCRMEnabled: false,
};

const set = (fields: Partial<ClientCardsState>) => (state: ClientCardsState) => withFields(state, fields);

/** For lists that always come in full: the same list stays the same record. */
const replace = (state: ClientCardsState, fields: Partial<ClientCardsState>): ClientCardsState =>
  Object.entries(fields).every(([name, value]) => dequal(state[name as keyof ClientCardsState], value))
    ? state
    : { ...state, ...fields };

const select = (state: ClientCardsState, { data }: { data: SelectedClient | null }) =>
  withFields(state, { selectedClient: data, fetching: false, readingCard: false });

const store = (state: ClientCardsState, { data }: { data: SelectedClient | null }) =>
  withFields(state, { selectedClient: data, fetching: false });

const deselect = (state: ClientCardsState, { keepCardData }: { keepCardData?: boolean }) =>
  withFields(state, {
    selectedClient: keepCardData ? state.selectedClient : null,
    fetching: false,
    readingCard: false,
  });

function addMoney(state: ClientCardsState, purse: 'balance' | 'bonusBalance', amount: number): ClientCardsState {
  const client = state.selectedClient;
  if (!client || isClientTransferClient(client)) return state;
  const held = precisionRound((client[purse] ?? 0) + amount, DECIMALS_TO_ROUND);
  return withFields(state, { selectedClient: withFields(client, { [purse]: held }) });
}

export const clientCardsReducer = createReducer<ClientCardsState>(initial, {
  'Clients/READ_CLIENT_CARD_REQUEST': (state, { isCardRead = true }) =>
    withFields(state, { fetching: true, readingCard: isCardRead }),
  'Clients/READ_CLIENT_CARD_SUCCESS': select,
  'Clients/READ_CLIENT_CARD_FAIL': deselect,
  'Clients/SELECT_CLIENT_CARD': (state, { selectedClient }) => withFields(state, { selectedClient }),
  'Clients/REMOVE_CLIENT_CARD': deselect,
  'Clients/CLEAR_CLIENT_CARDS': set({ selectedClient: null, fetching: false }),
  'Clients/ADD_CLIENT_CARD_TO_INVOICE': set({ fetching: false }),

  'Clients/CREATE_CLIENT_CARD_REQUEST': set({ fetching: true }),
  'Clients/CREATE_CLIENT_CARD_SUCCESS': store,
  'Clients/CREATE_CLIENT_CARD_FAIL': set({ fetching: false }),
  'Clients/UPDATE_CLIENT_CARD_REQUEST': set({ fetching: true }),
  'Clients/UPDATE_CLIENT_CARD_SUCCESS': store,
  'Clients/UPDATE_CLIENT_CARD_FAIL': set({ fetching: false }),
  'Clients/CREATE_BUSINESS_CLIENT_REQUEST': set({ fetching: true }),
  'Clients/CREATE_BUSINESS_CLIENT_SUCCESS': store,
  'Clients/CREATE_BUSINESS_CLIENT_FAIL': set({ fetching: false }),
  'Clients/UPDATE_BUSINESS_CLIENT_REQUEST': set({ fetching: true }),
  'Clients/UPDATE_BUSINESS_CLIENT_SUCCESS': store,
  'Clients/UPDATE_BUSINESS_CLIENT_FAIL': set({ fetching: false }),

  'Clients/LOAD_CLIENT_HISTORY_REQUEST': set({ clientHistoryPending: true }),
  'Clients/LOAD_CLIENT_HISTORY_SUCCESS': (state, { clientHistory }) =>
    withFields(state, { clientHistory, clientHistoryPending: false }),
  'Clients/LOAD_CLIENT_HISTORY_FAIL': set({ clientHistory: [], clientHistoryPending: false }),
  'Clients/LOAD_BUSINESS_CLIENT_HISTORY_REQUEST': set({ businessClientHistoryPending: true }),
  'Clients/LOAD_BUSINESS_CLIENT_HISTORY_SUCCESS': (state, { businessClientHistory }) =>
    withFields(state, { businessClientHistory, businessClientHistoryPending: false }),
  'Clients/LOAD_BUSINESS_CLIENT_HISTORY_FAIL': set({ businessClientHistory: [], businessClientHistoryPending: false }),
  'Clients/LOAD_CLIENT_TOP_REQUEST': set({ clientTopPending: true }),
  'Clients/LOAD_CLIENT_TOP_SUCCESS': (state, { clientTop }) =>
    withFields(state, { clientTop, clientTopPending: false }),
  'Clients/LOAD_CLIENT_TOP_FAIL': set({ clientTop: [], clientTopPending: false }),
  'Clients/LOAD_BUSINESS_CLIENT_TOP_REQUEST': set({ businessClientTopPending: true }),
  'Clients/LOAD_BUSINESS_CLIENT_TOP_SUCCESS': (state, { businessClientTop }) =>
    withFields(state, { businessClientTop, businessClientTopPending: false }),
  'Clients/LOAD_BUSINESS_CLIENT_TOP_FAIL': set({ businessClientTop: [], businessClientTopPending: false }),

  LOAD_CLIENT_PROFILE_SUCCESS: (state, { clientCardProfile }) => replace(state, { clientCardProfile }),
  LOAD_BUSINESS_CLIENT_PROFILE_SUCCESS: (state, { businessClientProfile }) => replace(state, { businessClientProfile }),
  LOAD_LANGUAGES_SUCCESS: (state, { languages }) => replace(state, { languages }),
  LOAD_COUNTRIES_SUCCESS: (state, { countries }) =>
    withFields(state, { countries: mergeUpdatedData(countries, state.countries, 'id', 'label') }),
  DELETE_COUNTRIES: (state, { data }) =>
    withFields(state, { countries: deleteData(state.countries, data ?? [], 'id') }),
  'Clients/LOAD_DEFAULT_DISCOUNTS': (state, { defaultDiscounts }) => replace(state, { defaultDiscounts }),
  LOAD_FORUS_CRM_STATUS_SUCCESS: (state, { forusCRMStatus }) =>
    withFields(state, { isForusCRMEnabled: forusCRMStatus }),

  /** The back office takes the money off the card; the screen shows it at once. */
  'Payment/CONFIRM': (state, { params: { paymentType, paymentSum } }) => {
    const { purse } = paymentFacts(paymentType);
    return purse ? addMoney(state, purse, -paymentSum) : state;
  },
  'Clients/CLIENT_CARD_BALANCE_LOADED': (state, { clientCardId, amount = 0 }) =>
    state.selectedClient?.clientCardId === clientCardId ? addMoney(state, 'balance', amount) : state,

  RELOAD_FULL_DATA: (state) => (state.countries.length > 0 ? { ...state, countries: [] } : state),
});
