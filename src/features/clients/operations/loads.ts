import { fetchData } from '@/core/api/fetchData';
import { announcedLoad } from '@/core/data/announcedLoad';
import { incrementalLoad } from '@/core/data/incrementalLoad';
import type { ThunkAction } from '@/core/store/thunk';
import type { CardUseType } from '@/features/config/types';
import type { ClientFieldDefinition, Country, DefaultDiscount, LanguageOption } from '../types';

type Load = () => ThunkAction<Promise<void>>;

export const getCardUseTypes: Load = () =>
  announcedLoad('Clients/GET_CARD_USE_TYPES', 'Clients/GET_CARD_USE_TYPES_FAIL', async (dispatch) => {
    const data = (await fetchData<CardUseType[] | null>('ClientCards/CardUseTypes')) ?? [];
    dispatch({ type: 'Clients/GET_CARD_USE_TYPES_SUCCESS', data });
  });

async function fetchFields(form: string): Promise<ClientFieldDefinition[]> {
  const answer = await fetchData<{ fieldConfig?: ClientFieldDefinition[] | null } | null>(`Config/${form}`);
  return answer?.fieldConfig ?? [];
}

export const loadClientCardProfile: Load = () => async (dispatch) => {
  const clientCardProfile = await fetchFields('ClientCardFormConfiguration');
  dispatch({ type: 'LOAD_CLIENT_PROFILE_SUCCESS', clientCardProfile });
};

export const loadBusinessClientCardProfile: Load = () => async (dispatch) => {
  const businessClientProfile = await fetchFields('TransferClientFormConfiguration');
  dispatch({ type: 'LOAD_BUSINESS_CLIENT_PROFILE_SUCCESS', businessClientProfile });
};

export const loadLanguages: Load = () => async (dispatch) => {
  const languages = (await fetchData<LanguageOption[] | null>('Config/LanguageCodes')) ?? [];
  dispatch({ type: 'LOAD_LANGUAGES_SUCCESS', languages });
};

export const loadCountries = incrementalLoad<Country[]>('Config/Countries', [], (countries) => ({
  type: 'LOAD_COUNTRIES_SUCCESS',
  countries,
}));

/** They belong to no card yet. */
export const loadDefaultDiscounts: Load = () => async (dispatch) => {
  const discounts = await fetchData<(DefaultDiscount & { clientCardId?: number })[] | null>(
    'ClientCards/DefaultDiscounts',
  );
  const defaultDiscounts = (discounts ?? []).map(({ clientCardId: _, ...discount }) => discount);
  dispatch({ type: 'Clients/LOAD_DEFAULT_DISCOUNTS', defaultDiscounts });
};
