/*
 * Checks the mapping of a company to client fields, first from the search row alone, then with
 * details and a country.
 */
import { expect, test } from 'vitest';
import { mapBusinessRegistryCompanyToTransferClient } from './mapCompany';

const item = { company_id: 1, name: 'Kajakas', legal_address: ' Sadama 12 ', reg_code: 14_000_101, zip_code: '10111' };
const estonia = { id: 1, countryCode: 'EE', countryCodeNum: 233, name: 'Estonia' };

test('a company is filled in from what is known of it, and from nothing else', () => {
  // VAT number, city and country are unknown here and leave no field behind. The address loses its
  // outer spaces, and the numeric code becomes text.
  expect(mapBusinessRegistryCompanyToTransferClient(null, item)).toEqual({
    transferClientName: 'Kajakas',
    transferClientBusinessCode: '14000101',
    address: 'Sadama 12',
    zip: '10111',
  });
  // The address has 301 characters: trimming takes the leading space, then the field's limit cuts
  // 300 to 250.
  const details = {
    nimi: 'Kuldne Kajakas OÜ',
    mmkrNr: 'EE102000101',
    eBusinessRegisterAddress: { adsNormaliseeritudTaisaadress: ` ${'x'.repeat(300)}`, asukohaEhakTekstina: 'Tallinn' },
  };
  expect(mapBusinessRegistryCompanyToTransferClient(details, item, [estonia])).toMatchObject({
    transferClientName: 'Kuldne Kajakas OÜ',
    transferClientVatRegNo: 'EE102000101',
    address: 'x'.repeat(250),
    transferClientCity: 'Tallinn',
    transferClientCountryCode: 'EE',
    transferClientCountry: 'Estonia',
  });
});
