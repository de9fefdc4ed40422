import { dequal } from 'dequal/lite';
import { createReducer, withFields } from '@/core/store/reducer';
import { deleteData, mergeUpdatedData } from '@/core/utils/lists';
import type { CardPayment } from '@/features/invoice/rules/purse';
import { afterPayment, roundBalance } from '@/features/invoice/rules/purse';
import { cardOf } from './rules/client';
import type { ClientCardsState } from './types';

const initial: ClientCardsState = {
  selectedClient: null,
  clientCardProfile: [],
  businessClientProfile: [],
  countries: [],
  languages: [],
  defaultDiscounts: [],
  isForusCRMEnabled: false,
};

/** For lists that always come in full: the same list stays the same record. */
const replace = (state: ClientCardsState, fields: Partial<ClientCardsState>): ClientCardsState =>
  Object.entries(fields).every(([name, value]) => dequal(state[name as keyof ClientCardsState], value))
    ? state
    : { ...state, ...fields };

function moveMoney(state: ClientCardsState, payment: CardPayment, sign: 1 | -1): ClientCardsState {
  const client = cardOf(state.selectedClient);
  return client ? withFields(state, { selectedClient: afterPayment(client, payment, sign) }) : state;
}

export const clientCardsReducer = createReducer<ClientCardsState>(initial, {
  'Clients/READ_CLIENT_CARD_SUCCESS': (state, { data }) => withFields(state, { selectedClient: data }),
  'Clients/CLEAR_CLIENT_CARDS': (state) => withFields(state, { selectedClient: null }),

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
  'Payment/CONFIRM': (state, { params }) => moveMoney(state, params, -1),
  'Payment/CANCEL': (state, { params: { payment } }) => (payment ? moveMoney(state, payment, 1) : state),
  'Clients/CLIENT_CARD_BALANCE_LOADED': (state, { clientCardId, amount = 0 }) => {
    const client = cardOf(state.selectedClient);
    if (client?.clientCardId !== clientCardId) return state;
    return withFields(state, {
      selectedClient: withFields(client, { balance: roundBalance(client.balance + amount) }),
    });
  },

  RELOAD_FULL_DATA: (state) => (state.countries.length > 0 ? { ...state, countries: [] } : state),
});
