/*
 * Loads the lists that client forms and cards need, and puts each into the store with its own
 * action. The thunks follow one path: fetch, read the answer through a listOf reader, then
 * dispatch the result. The profile loads share fetchFields, and the countries leave the fetching
 * to incrementalLoad.
 */
import { fetchData } from '@/core/api/fetchData';
import { announcedLoad } from '@/core/data/announcedLoad';
import { incrementalLoad } from '@/core/data/incrementalLoad';
import { fetchRecords, listOf } from '@/core/data/records';
import type { ThunkAction } from '@/core/store/thunk';
import type { CardUseType } from '@/features/config/types';
import type { ClientFieldDefinition, Country, DefaultDiscount, LanguageOption } from '../types';

/**
 * Calling a load only makes the thunk; the request starts when that is dispatched.
 */
type Load = () => ThunkAction<Promise<void>>;

export const getCardUseTypes: Load = () =>
  announcedLoad('Clients/GET_CARD_USE_TYPES', 'Clients/GET_CARD_USE_TYPES_FAIL', async (dispatch) => {
    const data = await fetchRecords('ClientCards/CardUseTypes', listOf<CardUseType>({ id: 'number', name: 'string' }));
    dispatch({ type: 'Clients/GET_CARD_USE_TYPES_SUCCESS', data });
  });

const readFields = listOf<ClientFieldDefinition>({ prop: 'string', title: 'string' });

/**
 * The answer may be null or come without fieldConfig, in which case the reader gets undefined. The
 * form's name goes along with it.
 */
async function fetchFields(form: string): Promise<ClientFieldDefinition[]> {
  const answer = await fetchData<{ fieldConfig?: unknown } | null>(`Config/${form}`);
  return readFields(answer?.fieldConfig, form);
}

/**
 * There is no catch here: a failed request rejects to the caller before the dispatch, so the
 * profile in the store stays as it was.
 */
export const loadClientCardProfile: Load = () => async (dispatch) => {
  const clientCardProfile = await fetchFields('ClientCardFormConfiguration');
  dispatch({ type: 'LOAD_CLIENT_PROFILE_SUCCESS', clientCardProfile });
};

export const loadBusinessClientCardProfile: Load = () => async (dispatch) => {
  const businessClientProfile = await fetchFields('TransferClientFormConfiguration');
  dispatch({ type: 'LOAD_BUSINESS_CLIENT_PROFILE_SUCCESS', businessClientProfile });
};

export const loadLanguages: Load = () => async (dispatch) => {
  const languages = await fetchRecords(
    'Config/LanguageCodes',
    listOf<LanguageOption>({ value: 'string', label: 'string' }),
  );
  dispatch({ type: 'LOAD_LANGUAGES_SUCCESS', languages });
};

/**
 * This one is built once, when the module loads, from the address, the reader and the function
 * that turns countries into an action.
 */
export const loadCountries = incrementalLoad('Config/Countries', listOf<Country>({ id: 'number' }), (countries) => ({
  type: 'LOAD_COUNTRIES_SUCCESS',
  countries,
}));

/** They belong to no card yet. */
export const loadDefaultDiscounts: Load = () => async (dispatch) => {
  const discounts = await fetchRecords(
    'ClientCards/DefaultDiscounts',
    listOf<DefaultDiscount & { clientCardId?: number }>({ discountId: 'number' }),
  );
  // The answer may carry a clientCardId. It is dropped from each discount, while the other fields
  // are kept.
  const defaultDiscounts = discounts.map(({ clientCardId: _, ...discount }) => discount);
  dispatch({ type: 'Clients/LOAD_DEFAULT_DISCOUNTS', defaultDiscounts });
};
