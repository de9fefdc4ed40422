import type { Country } from '@/features/clients/types';
import { businessClientDefaultVisibility } from '../form/fieldLists';
import type { CompanyDetails, RegisteredCompany } from './businessRegister';

const ESTONIA_COUNTRY_CODE_NUM = 233;

export const estoniaIn = (countries: readonly Country[]): Country | undefined =>
  countries.find(({ countryCodeNum }) => countryCodeNum === ESTONIA_COUNTRY_CODE_NUM);

/** Of a text that the register has too long, what the client's field can hold. */
function fitting(prop: string, text: string): string {
  const longest = businessClientDefaultVisibility.find((field) => field.prop === prop)?.max ?? undefined;
  return text.trim().slice(0, longest);
}

/** A company from the register as the fields of a client. Without details the list of the search tells the most of it. */
export function mapBusinessRegistryCompanyToTransferClient(
  details: CompanyDetails | null,
  item: RegisteredCompany,
  countries: readonly Country[] = [],
): Record<string, string> {
  const address = details?.eBusinessRegisterAddress;
  const country =
    estoniaIn(countries) ?? countries.find(({ countryCode }) => countryCode && countryCode === address?.riik);
  const known: Record<string, string | null | undefined> = {
    transferClientName: details?.nimi || item.name || '',
    transferClientBusinessCode: details?.ariregistriKood || `${item.reg_code ?? ''}`,
    address: address?.asukohtEttevotjaAadressis || address?.adsNormaliseeritudTaisaadress || item.legal_address || '',
    zip: address?.indeksEttevotjaAadressis || item.zip_code || '',
    transferClientVatRegNo: details?.mmkrNr || undefined,
    transferClientCity: address?.asukohaEhakTekstina || undefined,
    ...(country?.countryCode
      ? { transferClientCountryCode: country.countryCode, transferClientCountry: country.name ?? '' }
      : {}),
  };
  return Object.fromEntries(
    Object.entries(known).flatMap(([prop, text]) => (typeof text === 'string' ? [[prop, fitting(prop, text)]] : [])),
  );
}
