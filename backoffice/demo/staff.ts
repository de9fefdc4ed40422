/*
 * Creates the demo's user groups and users. Rights are lists of names that build on one another,
 * and rights turns such a list into the flags that a group stores. The people are listed with
 * readable passwords, and the step that makes users replaces these with a hash and its salt, so
 * staffSeed carries no password as such. A person refers to a group by its number, and to
 * salepoints by theirs.
 */
import { passwordHash } from '../routes/access';
import type { Seed } from './seed';
import { keyed } from './seed';

/**
 * The same salepoint ids as in places.ts, written out again, so both places have to change
 * together.
 */
const RESTAURANT = 1;
const SHOP = 2;

/**
 * The base of the other two lists: a name added here goes to trainees, waiters and managers alike.
 */
const everyone = [
  'Login',
  'CashPayment',
  'EmvBankcardPayment',
  'FindClientByName',
  'Orders',
  'TempBill',
  'UserShiftEnding',
  'SpecialWish',
  'DeleteOnlyLastRow',
  'DecreaseQuantityOnlyOnLastRow',
  '130',
];

/** They correct an order until it is sent; then a manager has to. */
const waiter = [
  ...everyone,
  'InvoiceFeature',
  'SplitInvoice',
  'InvoiceMerge',
  'DeleteAllRows',
  'ChangeAllRows',
  'AddOrChangeClient',
  'CashInput',
  'CashOutput',
  'CashierShiftByPayments',
  'OpenDrawer',
  'PickUpSharedInvoices',
];

/**
 * Managers have all that waiters have. A right given to waiters needs no second entry here.
 */
const manager = [
  ...waiter,
  'SuperUserMode',
  'AllUsersReports',
  'BillEditingAfterTempBill',
  'CanChangeHardware',
  'ChangeClientDiscount',
  'CreditCardLoading',
  'CreditInvoice',
  'Discount',
  'DiscountsAfterTempBill',
  'LoyaltyClientsRegistry',
  'MinusSell',
  'NewPrice',
  'PosShiftEnd',
  'PricelistChange',
  'SaleReport',
  '158',
  '182',
  '197',
  '198',
  '201',
];

/**
 * Only granted rights appear in the result, each as true; one that isn't granted is absent rather
 * than false. The trainees' OpenDrawer is the exception, set to false by hand.
 */
const rights = (names: string[]) => Object.fromEntries(names.map((name) => [name, true]));

const userGroups = [
  { userGroupId: 1, userGroupName: 'Waiters', posRights: rights(waiter) },
  { userGroupId: 2, userGroupName: 'Managers', posRights: rights(manager) },
  { userGroupId: 3, userGroupName: 'Trainees', posRights: { ...rights(everyone), OpenDrawer: false } },
  { userGroupId: 4, userGroupName: 'Web orders', posRights: {} },
];

/**
 * How a person is written down here, not how one is stored: the step below renames, hashes or
 * translates most of it.
 */
interface Person {
  id: number;
  name: string;
  group: number;
  password: string;
  card: string;
  salepointIds: number[];
  /**
   * Without one the user gets English.
   */
  languageCode?: string;
  isHidden?: boolean;
  /**
   * Such a person stays among the users, but with isActive false.
   */
  hasLeft?: boolean;
}

/**
 * For them the till speaks another language than English. They may do everything, so that all of it can be read.
 * The printers know no letters but those of the Baltic.
 */
const speakers = [
  { name: 'Liis Saar', languageCode: 'et' },
  { name: 'Irina Sokolova', languageCode: 'ru' },
  { name: 'Aino Mäkelä', languageCode: 'fi' },
  { name: 'Ilze Bērziņa', languageCode: 'lv' },
  { name: 'Layla Haddad', languageCode: 'ar' },
];

/** The first are those whom somebody new would try. */
export const people: Person[] = [
  { id: 11, name: 'Ada Lindqvist', group: 1, password: '1111', card: '1000000011', salepointIds: [RESTAURANT] },
  { id: 12, name: 'Bruno Okafor', group: 1, password: '2222', card: '1000000012', salepointIds: [RESTAURANT] },
  { id: 13, name: 'Chloe Tamm', group: 3, password: '3333', card: '1000000013', salepointIds: [RESTAURANT, SHOP] },
  { id: 14, name: 'Davit Petrosyan', group: 1, password: '4444', card: '1000000014', salepointIds: [SHOP] },
  { id: 21, name: 'Marta Keller', group: 2, password: '9999', card: '1000000021', salepointIds: [RESTAURANT, SHOP] },
  ...speakers.map((speaker, index) => ({
    ...speaker,
    id: 22 + index,
    group: 2,
    password: '1234',
    card: `${1000000022 + index}`,
    salepointIds: [RESTAURANT, SHOP],
  })),
  {
    id: 31,
    name: 'Remote Support',
    group: 2,
    password: 'support',
    card: '1000000031',
    salepointIds: [RESTAURANT, SHOP],
    isHidden: true,
  },
  { id: 41, name: 'Web Orders', group: 4, password: 'nobody', card: '', salepointIds: [RESTAURANT, SHOP] },
  { id: 51, name: 'Edgar Vance', group: 1, password: '5555', card: '', salepointIds: [RESTAURANT], hasLeft: true },
];

/**
 * Has to be the id of Web Orders in the list above, whose group has no rights at all.
 */
export const STAND_ALONE_USER = 41;

/**
 * The third speaker, at index 2, gets id 24 and card 1000000024 and is hashed with salt-24.
 * Speakers take the ids from 22 on, so there is room for nine before 31, which is in use.
 */
const users = people.map(({ id, name, group, password, card, salepointIds, ...person }) => {
  // Only the first two words of a name are kept; a third would be lost.
  const [firstName = '', lastName = ''] = name.split(' ');
  // The salt follows from the id, so it is the same at each start, and the speakers, who share a
  // password, still have different salts. The row must store the very salt that went into the
  // hash, or the password can't be checked.
  const salt = `salt-${id}`;
  return {
    vxUserId: id,
    firstName,
    lastName,
    userGid: group,
    card,
    hash: passwordHash(password, salt),
    salt,
    languageCode: person.languageCode ?? 'en',
    isActive: !person.hasLeft,
    // The kind of hidden administrator that looks after the tills.
    userMode: person.isHidden ? 2 : 0,
    salepointIds,
  };
});

export const staffSeed: Seed = {
  users: keyed(users, ({ vxUserId }) => vxUserId),
  userGroups: keyed(userGroups, ({ userGroupId }) => userGroupId),
};
