/*
 * Fills the keywords for the company and for the shop from the company info, the bank list and the
 * till's configuration. getPOSInfoConf builds on the result of getCompanyInfoConf, so a
 * subsidiary's name or address also reaches the shop's lines when the till has none of its own.
 */
import type { RootState } from '@/core/store/state';
import { selectCompanyInfo } from '@/features/config/selectors';
import { setting } from '@/features/config/settings';
import type { Keywords } from '../layout/keywords';

/** The company, or its subsidiary that runs this till. */
export function getCompanyInfoConf(state: RootState): Keywords {
  const company = selectCompanyInfo(state);
  const { banksInfo } = state.config;
  const till = state.cashpoint.config;
  const own = (keyword: string): string => company[keyword]?.textValue ?? '';
  // With printLegal on, a field the till lacks prints empty. It doesn't fall back to the
  // company's, which would mix two legal bodies on one receipt.
  const legal = (ofTill: string | null | undefined, keyword: string): string =>
    till.printLegal ? (ofTill ?? '') : own(keyword);
  return {
    '{firmName}': legal(till.subsidiaryName, 'companyName'),
    '{firmAddress}': legal(till.legalAddress, 'address'),
    '{firmRegCode}': legal(till.posRegCode, 'bussinessCode'),
    '{firmKMKR}': legal(till.vatNo, 'KMKNR'),
    '{firmPhone}': own('phone'),
    '{firmMail}': own('mail'),
    '{firmWWW}': own('www'),
    '{firmFax}': own('fax'),
    '{firmBank1}': banksInfo[0]?.bankName ?? '',
    '{firmAccount1}': banksInfo[0]?.iban ?? '',
    '{firmBank2}': banksInfo[1]?.bankName ?? '',
    '{firmAccount2}': banksInfo[1]?.iban ?? '',
  };
}

/** The shop as its guests know it; where it says nothing of itself the company stands. */
export function getPOSInfoConf(state: RootState): Keywords {
  const till = state.cashpoint.config;
  const company = getCompanyInfoConf(state);
  // The fallback is by ||, so an empty string in the till's configuration gives way to the
  // company's value just as null does.
  return {
    '{POSName}': till.posName || company['{firmName}'],
    '{POSAddress}': till.posAddress || company['{firmAddress}'],
    '{POSPhone}': till.posPhone || company['{firmPhone}'],
    '{POSMail}': till.posMail || company['{firmMail}'],
    '{POSWWW}': till.posWww || company['{firmWWW}'],
    '{POSFax}': till.posFax || company['{firmFax}'],
    '{SalePointID}': till.salepointId ?? '',
    '{receiptText1}': setting(state, 'receiptText1'),
    '{receiptText2}': setting(state, 'receiptText2'),
  };
}
