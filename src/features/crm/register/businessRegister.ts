/*
 * Gets companies from two sources: the search asks the register directly through `http`, the
 * details come from the back office through `fetchData`. The `reg_code` of a search row is what
 * links the two steps. Neither step catches errors, so the caller has to deal with a rejection.
 */
import { fetchData } from '@/core/api/fetchData';
import { http } from '@/core/api/http';
import { envConfig } from '@/core/constants/environment';
import type { Search } from '../search/createClientSearch';

/** A company as the register's search names it. */
export interface RegisteredCompany {
  company_id: number;
  name: string;
  legal_address?: string | null;
  reg_code?: number | null;
  zip_code?: string | null;
}

/** What the back office knows of it from the register. */
export interface CompanyDetails {
  /**
   * The mapping prefers this to the search row's `name`, and falls back to that when it is null or
   * empty.
   */
  nimi?: string | null;
  ariregistriKood?: string | null;
  mmkrNr?: string | null;
  eBusinessRegisterAddress?: {
    asukohtEttevotjaAadressis?: string | null;
    adsNormaliseeritudTaisaadress?: string | null;
    indeksEttevotjaAadressis?: string | null;
    asukohaEhakTekstina?: string | null;
    riik?: string | null;
  } | null;
}

/**
 * The list comes either bare or under `data`; a null in either place ends as an empty list.
 */
type Answer = RegisteredCompany[] | { data?: RegisteredCompany[] | null } | null;

const LONGEST_WAIT = 10_000;

export const hasBusinessRegister = (): boolean => envConfig.BUSINESS_REGISTER !== '';

/** Asks the register itself, which knows neither the till nor its token. */
async function searchBusinessRegistryByName(name: string, signal?: AbortSignal): Promise<RegisteredCompany[]> {
  const { data } = await http.get<Answer>(`${envConfig.BUSINESS_REGISTER}/est/api/autocomplete`, {
    params: { q: name },
    headers: { Accept: 'application/json' },
    timeout: LONGEST_WAIT,
    signal,
  });
  return (Array.isArray(data) ? data : data?.data) ?? [];
}

/** All that it finds comes at once. */
export const searchRegister: Search<RegisteredCompany> = async (query, page, signal) =>
  page === 1 ? searchBusinessRegistryByName(query, signal) : [];

/**
 * Takes the first company of the answer. No answer, no list or an empty list all give null, which
 * the mapping accepts in place of details.
 */
export async function loadBusinessRegistryCompanyDetails(code: string): Promise<CompanyDetails | null> {
  const query = { CompanyCode: encodeURIComponent(code) };
  const answer = await fetchData<{ businesses?: CompanyDetails[] | null } | null>(
    'EBusinessRegister/CompanyDetails',
    query,
  );
  return answer?.businesses?.[0] ?? null;
}
