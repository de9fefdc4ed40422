import type { ClientFieldDefinition } from '@/features/clients/types';

type Field = ClientFieldDefinition;

const text = (prop: string, title: string, max: number): Field => ({ prop, title, type: 'text', max });

/** What is asked of a person, unless the back office has a form of its own. */
export const clientCardDefaultVisibility: readonly Field[] = [
  text('firstName', 'Firstname', 40),
  text('lastName', 'Lastname', 40),
  text('mail', 'email', 50),
  text('phone', 'phone', 50),
  text('identificationCode', 'identificationCode', 25),
  text('card', 'CardNumber', 30),
];

/** The same of a company. */
export const businessClientDefaultVisibility: readonly Field[] = [
  text('transferClientName', 'companyName', 50),
  text('transferClientBusinessCode', 'businessCode', 50),
  text('transferClientVatRegNo', 'KMKNR', 30),
  text('address', 'address', 250),
  text('transferClientCity', 'city', 50),
  text('zip', 'zipCode', 10),
  { prop: 'transferClientCountryCode', title: 'edtCountryCode', type: 'multiSelect' },
  text('transferClientContactPerson', 'contactPerson', 50),
];

const own = (prop: string, type: Field['type'], readonly = false): Field => ({ prop, title: prop, type, readonly });
const purse = (prop: string, readonly = true): Field => ({ ...own(prop, 'float', readonly), min: -999_999_999_999 });

/** What a card can do, in place of the number of its kind. */
export const paymentsAllowedField = own('paymentsAllowed', 'boolean');
export const useBalanceAccountField = own('useBalanceAccount', 'boolean');
export const creditField = purse('credit', false);
export const balanceField = purse('balance');
export const bonusBalanceField = purse('bonusBalance');
export const bonusPointsBalanceField = purse('bonusPointsBalance');

export const termsField: Field = { prop: 'termsAccepted', title: 'termsAccepted', type: 'boolean', required: true };

/** All that those see who don't keep the register of clients. */
export const clientPublicFields: ReadonlySet<string> = new Set([
  'firstName',
  'lastName',
  'card',
  'transferClientName',
  'cardUseType',
  'validityPeriod',
]);
