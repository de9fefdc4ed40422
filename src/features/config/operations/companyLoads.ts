/*
 * Loads the company's own data from the back office, each part by its own thunk: details, banks,
 * currency, loyalty settings and logo. The loads wrapped in announcedLoad give it the names of
 * their request and failure actions and dispatch the success themselves. The currency and logo
 * loads go without it, so a failed request rejects their promise.
 */
import { askFor, fetchData } from '@/core/api/fetchData';
import { announcedLoad } from '@/core/data/announcedLoad';
import { fetchRecords, listOf } from '@/core/data/records';
import type { ThunkAction } from '@/core/store/thunk';
import { byKeyword } from '../rules/byKeyword';
import type { BankInfo, ConfigByKeyword, Currency } from '../types';
import { fetchSection } from './sections';

const COMPANY_INFO = [
  'companyName',
  'bussinessCode',
  'address',
  'KMKNR',
  'www',
  'phone',
  'mail',
  'fax',
  'county',
  'edtCountryCode',
  'city',
  'zipCode',
];

const LOYALTY = ['termsURL', 'mustAcceptTerms', 'loyalCardType', 'loyalValidMonths', 'loyalFirstName', 'loyalLastName'];

export const loadCompanyInfo = (): ThunkAction<Promise<void>> =>
  announcedLoad('LOAD_COMPANY_INFO_REQUEST', 'LOAD_COMPANY_INFO_FAIL', async (dispatch) => {
    const companyInfo = await fetchSection('VX4000%26%26Company', COMPANY_INFO);
    dispatch({ type: 'LOAD_COMPANY_INFO_SUCCESS', companyInfo });
  });

export const loadBankInfo = (): ThunkAction<Promise<void>> =>
  announcedLoad('LOAD_BANK_INFO_REQUEST', 'LOAD_BANK_INFO_FAIL', async (dispatch) => {
    dispatch({ type: 'LOAD_BANK_INFO_SUCCESS', banksInfo: await fetchRecords('Bank', listOf<BankInfo>({})) });
  });

export const loadDefaultCurrency = (): ThunkAction<Promise<void>> => async (dispatch) => {
  dispatch({ type: 'Config/LOAD_CURRENCY_REQUEST' });
  const currency = await fetchData<Currency | null>('Config/DefaultCurrency');
  // An empty answer dispatches no success, so null never reaches the store as a currency.
  if (currency) dispatch({ type: 'Config/LOAD_CURRENCY_SUCCESS', currency });
};

/** People type the address of their terms without its scheme. */
function withFullTermsAddress(config: ConfigByKeyword): ConfigByKeyword {
  const { termsURL } = config;
  if (!termsURL?.textValue || /^https?:\/\//i.test(termsURL.textValue)) return config;
  // Copies both the config and the entry, so the loaded records aren't changed in place.
  return { ...config, termsURL: { ...termsURL, textValue: `https://${termsURL.textValue}` } };
}

export const loadLoyalCustomerConfig = (): ThunkAction<Promise<void>> =>
  announcedLoad('LOAD_LOYALTY_CONFIG_REQUEST', 'LOAD_LOYALTY_CONFIG_FAIL', async (dispatch) => {
    const entries = await fetchSection('VX4000%26%26loyalCustomer', LOYALTY);
    // The entries must be keyed first, because the terms are looked up under termsURL.
    dispatch({ type: 'LOAD_LOYALTY_CONFIG_SUCCESS', config: withFullTermsAddress(byKeyword(entries)) });
  });

export const loadCompanyLogo = (): ThunkAction<Promise<void>> => async (dispatch) => {
  // The path has plain ampersands here, unlike the paths given to fetchSection, which arrive
  // already encoded.
  const logo = await askFor<{ fileData?: string }>('Config/GetAsFile', {
    path: 'VX4000&&Company&&Logo',
  });
  // Without a file the logo is set to null, which also replaces one loaded earlier.
  dispatch({ type: 'Config/LOAD_COMPANY_LOGO', companyLogo: logo?.fileData ?? null });
};
