import type { ServiceCard } from '@/features/serviceCards/types';

export interface ClientLoyaltyDiscount {
  discountId: number;
  /** The lower number wins; one without comes last. */
  priority?: number | null;
  discountUseType?: number;
  isBirthdayDiscount?: boolean;
  clientCardId?: number | null;
}

export interface ClientCard {
  card: string | null;
  /** 0 or missing: no card. */
  clientCardId: number | null;
  firstName: string | null;
  lastName: string | null;
  balance: number;
  credit: number;
  starttime: string | null;
  endtime: string | null;
  validDay: number;
  useTime: boolean;
  info: string | null;
  infoMessage: string | null;
  cardUseType: number | null;
  phone: string | null;
  mail: string | null;
  birthDate: string | null;
  /** Days around the birthday in which its discounts hold. */
  birthValidBefore: number;
  birthValidAfter: number;
  identificationCode: string | null;
  notActive: boolean;
  clientLoyaltyDiscounts: ClientLoyaltyDiscount[] | null;
  termsAccepted: number;
  /** Visits paid for in advance. */
  serviceCards: ServiceCard[];
  lastServiceCardUse?: string | null;
  attributes: unknown[];
  sex: number;
  clientTypeId: number | null;
  bonusBalance: number;
  bonusPointsBalance: number;
  languageCode: string;
  address?: string | null;
  loyalPeriod?: string | null;
  periodSales?: number | null;
  periodVisitCount?: number | null;
  lastUse?: string | null;
  /** Of the card in the client's phone. */
  walletPassId?: number | null;
  /** The company that pays for the client. */
  transferClientId?: number | null;
  transferClient?: BusinessClient | null;
}

export interface BusinessClient {
  transferClientId: number;
  transferClientName?: string;
  transferClientBusinessCode?: string | null;
  /** The price class that the company buys at; 0 or missing: none. */
  salePriceGid?: number | null;
  discountId?: number | null;
  attributes?: { attributeCode: string; textValue?: string | null }[];
  address?: string | null;
  zip?: string | null;
  phone?: string | null;
  mail?: string | null;
  /** Days until a bill must be paid. */
  timeLimit?: number | null;
}

/** What a bill notes of its company. */
export interface CompanyOnBill extends BusinessClient {
  /** It came with this card, only to pay for it. */
  paysForCard?: number | null;
}

/** A company wherever a client is expected. */
export interface BusinessClientWrapper {
  clientCardId?: undefined;
  transferClientId: number;
  transferClient: BusinessClient;
}

export type SelectedClient = ClientCard | BusinessClientWrapper;

/** What a bill keeps of its client's card, for the time when another client is selected. */
export type ClientCardSnapshot = Pick<
  ClientCard,
  | 'clientLoyaltyDiscounts'
  | 'balance'
  | 'bonusBalance'
  | 'bonusPointsBalance'
  | 'firstName'
  | 'lastName'
  | 'card'
  | 'address'
  | 'phone'
  | 'mail'
  | 'loyalPeriod'
  | 'periodSales'
  | 'periodVisitCount'
> & { clientCardId: number } & Partial<Pick<ClientCard, 'birthDate' | 'birthValidBefore' | 'birthValidAfter'>>;

/** One field of a client form, as the back office wants it. */
export interface ClientFieldDefinition {
  /** The client's field; of an attribute its code. */
  prop: string;
  title: string;
  type: 'text' | 'textMax' | 'integer' | 'float' | 'boolean' | 'date' | 'multiSelect' | 'custom';
  isAttribute?: boolean;
  attributeId?: number;
  required?: boolean;
  readonly?: boolean;
  min?: number | null;
  max?: number | null;
  /** `name` is a country's own, whatever the user's language. */
  values?: { value: unknown; label: string; name?: string | null }[] | null;
  items?: ClientFieldDefinition[] | null;
  hint?: string | null;
}

export interface Country {
  id: number;
  label?: string;
  name?: string | null;
  countryCode?: string | null;
  countryCodeNum?: number | null;
}

export interface LanguageOption {
  value: string;
  label: string;
}

/** A discount that every new card gets. */
export interface DefaultDiscount extends ClientLoyaltyDiscount {
  discountName?: string;
}

export interface ClientCardsState {
  /** The client of the bill on the screen, as the back office has them. */
  selectedClient: SelectedClient | null;
  clientCardProfile: ClientFieldDefinition[];
  businessClientProfile: ClientFieldDefinition[];
  countries: Country[];
  languages: LanguageOption[];
  defaultDiscounts: DefaultDiscount[];
  isForusCRMEnabled: boolean;
}

declare module '@/core/store/actions' {
  interface Actions {
    'Clients/READ_CLIENT_CARD_SUCCESS': { data: SelectedClient };
    'Clients/CLEAR_CLIENT_CARDS': object;
    'Clients/GET_CARD_USE_TYPES': object;
    'Clients/GET_CARD_USE_TYPES_FAIL': object;
    LOAD_CLIENT_PROFILE_SUCCESS: { clientCardProfile: ClientFieldDefinition[] };
    LOAD_BUSINESS_CLIENT_PROFILE_SUCCESS: { businessClientProfile: ClientFieldDefinition[] };
    LOAD_LANGUAGES_SUCCESS: { languages: LanguageOption[] };
    LOAD_COUNTRIES_SUCCESS: { countries: Country[] };
    'Clients/LOAD_DEFAULT_DISCOUNTS': { defaultDiscounts: DefaultDiscount[] };
    /** Money was put on a card. */
    'Clients/CLIENT_CARD_BALANCE_LOADED': { clientCardId: number; amount?: number };
    LOAD_FORUS_CRM_STATUS_SUCCESS: { forusCRMStatus: boolean };
    LOAD_FORUS_CRM_STATUS_FAIL: object;
    /** Queues money for a card; `card` is the number by which people know it. */
    POST_CLIENT_CARD_INCREASE_BALANCE: { card?: string | null };
  }
}

declare module '@/core/store/state' {
  interface RootState {
    clientCards: ClientCardsState;
  }
}
