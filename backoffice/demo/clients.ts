/*
 * Makes up the people and firms that the demo knows: client cards, business clients, companies in
 * a register, and guests of a partner club. The function card fills in a whole record from an id
 * and a name, and each client states just what differs. Products are found by name in the catalog
 * while the module loads. The lists meet in clientSeed, keyed by their own ids.
 */
import type { BusinessClient, ClientCard } from '@/features/clients/types';
import { productNamed } from './catalog';
import type { Seed } from './seed';
import { keyed } from './seed';

/**
 * The id has to be present here, because the seed uses it as the key.
 */
type Card = ClientCard & { clientCardId: number };

/**
 * One array shared by the cards that do not bring their own discounts, so changing it in place
 * would change them all.
 */
const REGULAR = [
  { discountId: 6, priority: 2 },
  { discountId: 7, priority: 1 },
];

/**
 * Derives card number, phone and mail from the id and name: id 3 gives 5000000003 and 040 555
 * 1003. What about holds replaces a default whole; a list in it is not merged.
 */
function card(clientCardId: number, name: string, about: Partial<Card> = {}): Card {
  // Takes the first two words; a third would be dropped.
  const [firstName = '', lastName = ''] = name.split(' ');
  return {
    clientCardId,
    card: `5000${String(clientCardId).padStart(6, '0')}`,
    firstName,
    lastName,
    balance: 0,
    credit: 0,
    starttime: null,
    endtime: null,
    validDay: 0,
    useTime: false,
    info: null,
    infoMessage: null,
    cardUseType: 6,
    phone: `040 555 ${String(1000 + clientCardId)}`,
    mail: `${firstName}.${lastName}@mail.example`.toLowerCase(),
    birthDate: null,
    birthValidBefore: 3,
    birthValidAfter: 3,
    identificationCode: null,
    notActive: false,
    clientLoyaltyDiscounts: REGULAR,
    termsAccepted: 1,
    serviceCards: [],
    attributes: [],
    sex: 0,
    clientTypeId: null,
    bonusBalance: 0,
    bonusPointsBalance: 0,
    languageCode: 'ENG',
    ...about,
  };
}

/**
 * The service that both the sold cards and the card kinds lead to, kept in one place so that their
 * target stays the same.
 */
const sauna = {
  targetProductId: productNamed('Sauna visit').productId,
  targetProductName: 'Sauna visit',
  resourceLimits: [],
};

const saunaCards = [
  {
    ...sauna,
    cardId: 1,
    productId: productNamed('Ten sauna visits').productId,
    productName: 'Ten sauna visits',
    repeats: 7,
  },
];

/**
 * The month has no visits, since its limit is the 30 days that the catalog gives to its product.
 */
const serviceCardKinds = [
  { productId: productNamed('Ten sauna visits').productId, targetProductId: sauna.targetProductId, visits: 10 },
  { productId: productNamed('A month of sauna').productId, targetProductId: sauna.targetProductId },
];

/**
 * Cards without a cardUseType keep 6, the discount card; the names of 6 to 9 stand in the
 * configuration's fixed answers.
 */
const clientCards = [
  card(1, 'Ines Moreau', { birthDate: '1988-05-14' }),
  card(2, 'Jonas Berg', { cardUseType: 9, balance: 50, credit: 20, serviceCards: saunaCards }),
  card(3, 'Katri Salo', {
    cardUseType: 8,
    bonusBalance: 12.4,
    bonusPointsBalance: 70,
    walletPassId: 3003,
    clientLoyaltyDiscounts: [{ discountId: 8, priority: 1 }],
  }),
  card(4, 'Leo Marchetti', { info: 'Allergic to shellfish', infoMessage: 'Allergic to shellfish' }),
  card(5, 'Nadia Haddad', { languageCode: 'ARA' }),
  card(6, 'Oskar Nyman'),
  card(7, 'Priya Raman', { cardUseType: 7 }),
  card(8, 'Rasa Kalnina', { languageCode: 'LAV', termsAccepted: 0 }),
];

/**
 * One client has a price list and no discount, the other a discount and no price list, so both
 * cases can be seen.
 */
const businessClients: BusinessClient[] = [
  {
    transferClientId: 1,
    transferClientName: 'Northwater Architects',
    salePriceGid: 3,
    discountId: null,
    attributes: [],
  },
  {
    transferClientId: 2,
    transferClientName: 'Seaham Bay Rowing Club',
    salePriceGid: null,
    discountId: 6,
    attributes: [{ attributeCode: 'transferclient_referenceno', textValue: '10022' }],
  },
];

/**
 * Gives the same facts twice, flat and under details, with the code as a number and as text. The
 * company_id is the code less ten million: 14000101 becomes 4000101. A company without a VAT
 * number passes null.
 */
const company = (code: number, name: string, street: string, vat: string | null) => ({
  company_id: code - 10_000_000,
  name,
  legal_address: `Harju maakond, Tallinn, ${street}`,
  reg_code: code,
  zip_code: '10111',
  details: {
    nimi: name,
    ariregistriKood: `${code}`,
    mmkrNr: vat,
    eBusinessRegisterAddress: {
      asukohtEttevotjaAadressis: street,
      indeksEttevotjaAadressis: '10111',
      asukohaEhakTekstina: 'Tallinn',
      riik: 'EST',
    },
  },
});

/** What the national business register knows. */
const registeredCompanies = [
  company(14_000_101, 'Kuldne Kajakas OÜ', 'Sadama tn 12', 'EE102000101'),
  company(14_000_102, 'Kuldne Kalur AS', 'Kalasadama tn 4', null),
  company(14_000_103, 'Põhjatuule Puutöökoda OÜ', 'Tuule tn 8', 'EE102000103'),
  company(14_000_104, 'Rannapiiga Reisid OÜ', 'Ranna tee 21', null),
];

/** Guests who have the app of the harbour's own club. */
const partnerGuests = [
  { id: 1, label: 'Signe, boat 14', paymentReference: 'HARBOUR-1401', discountId: 10, discount: 15 },
  { id: 2, label: 'Emil, boat 22', paymentReference: 'HARBOUR-2202', discountId: 10, discount: 5 },
  { id: 3, label: 'Tove, berth for a night', paymentReference: 'HARBOUR-0903' },
];

/**
 * The pass binding refers to client card 3 by its id, so that card must stay. The payment
 * references of the partner guests begin with HARBOUR-, the prefix set in the configuration, and
 * the two must change together.
 */
export const clientSeed: Seed = {
  registeredCompanies: keyed(registeredCompanies, ({ company_id }) => company_id),
  partnerGuests: keyed(partnerGuests, ({ id }) => id),
  passBindings: [[1, { id: 1, clientCardId: 3, templateType: 1 }]],
  mailedPasses: [],
  serviceCardKinds: keyed(serviceCardKinds, ({ productId }) => productId),
  clientCards: keyed(clientCards, ({ clientCardId }) => clientCardId),
  businessClients: keyed(businessClients, ({ transferClientId }) => transferClientId),
};
