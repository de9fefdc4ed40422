export interface ClientLoyaltyDiscount {
  discountId: number;
  /** The lower number wins. */
  priority: number;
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
  serviceCards: unknown[];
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
  /** The company that pays for the client. */
  transferClientId?: number | null;
  transferClient?: BusinessClient | null;
}

export interface BusinessClient {
  transferClientId: number;
  transferClientName?: string;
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
  values?: { value: unknown; label: string }[] | null;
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
  discountUseType?: number;
  isBirthdayDiscount?: boolean;
}

export interface ClientSale {
  invoiceNo: number;
  closed: string;
  feature?: string | null;
  invoiceSum: number;
  /** Its rows. */
  data: unknown[];
}

export interface ClientTopProduct {
  productId: number;
  productName: string;
  quantitySold: number;
  mainUnit?: string | null;
  amountSold: number;
}

export interface ClientCardsState {
  selectedClient: SelectedClient | null;
  /** A client is being read, made or changed. */
  fetching: boolean;
  clientCardProfile: ClientFieldDefinition[];
  businessClientProfile: ClientFieldDefinition[];
  countries: Country[];
  languages: LanguageOption[];
  defaultDiscounts: DefaultDiscount[];
  clientHistoryPending: boolean;
  clientHistory: ClientSale[];
  businessClientHistoryPending: boolean;
  businessClientHistory: ClientSale[];
  clientTopPending: boolean;
  clientTop: ClientTopProduct[];
  businessClientTopPending: boolean;
  businessClientTop: ClientTopProduct[];
  /** A card lies on a reader or in a terminal. */
  readingCard: boolean;
  isForusCRMEnabled: boolean;
}

interface Deselecting {
  /** The client stays selected all the same. */
  keepCardData?: boolean;
}

declare module '@/core/store/actions' {
  interface Actions {
    'Clients/GET_REQUEST': object;
    'Clients/GET_SUCCESS': object;
    'Clients/GET_FAIL': object;
    'Clients/GET_TRANSFER_CLIENTS_REQUEST': object;
    'Clients/GET_TRANSFER_CLIENTS_SUCCESS': object;
    'Clients/GET_TRANSFER_CLIENTS_FAIL': object;
    'Clients/READ_CLIENT_CARD_REQUEST': { isCardRead?: boolean };
    'Clients/READ_CLIENT_CARD_SUCCESS': { data: SelectedClient };
    'Clients/READ_CLIENT_CARD_FAIL': Deselecting;
    'Clients/SELECT_CLIENT_CARD': { selectedClient: SelectedClient; searchWord?: string };
    'Clients/REMOVE_CLIENT_CARD': Deselecting;
    'Clients/CLEAR_CLIENT_CARDS': object;
    'Clients/ADD_CLIENT_CARD_TO_INVOICE': object;
    'Clients/GET_CARD_USE_TYPES': object;
    'Clients/GET_CARD_USE_TYPES_FAIL': object;
    'Clients/CREATE_CLIENT_CARD_REQUEST': object;
    'Clients/CREATE_CLIENT_CARD_SUCCESS': { data: ClientCard };
    'Clients/CREATE_CLIENT_CARD_FAIL': object;
    'Clients/UPDATE_CLIENT_CARD_REQUEST': object;
    'Clients/UPDATE_CLIENT_CARD_SUCCESS': { data: ClientCard | null };
    'Clients/UPDATE_CLIENT_CARD_FAIL': object;
    'Clients/CREATE_BUSINESS_CLIENT_REQUEST': object;
    'Clients/CREATE_BUSINESS_CLIENT_SUCCESS': { data: BusinessClientWrapper };
    'Clients/CREATE_BUSINESS_CLIENT_FAIL': object;
    'Clients/UPDATE_BUSINESS_CLIENT_REQUEST': object;
    'Clients/UPDATE_BUSINESS_CLIENT_SUCCESS': { data: BusinessClientWrapper };
    'Clients/UPDATE_BUSINESS_CLIENT_FAIL': object;
    'Clients/LOAD_CLIENT_HISTORY_REQUEST': object;
    'Clients/LOAD_CLIENT_HISTORY_SUCCESS': { clientHistory: ClientSale[] };
    'Clients/LOAD_CLIENT_HISTORY_FAIL': object;
    'Clients/LOAD_BUSINESS_CLIENT_HISTORY_REQUEST': object;
    'Clients/LOAD_BUSINESS_CLIENT_HISTORY_SUCCESS': { businessClientHistory: ClientSale[] };
    'Clients/LOAD_BUSINESS_CLIENT_HISTORY_FAIL': object;
    'Clients/LOAD_CLIENT_TOP_REQUEST': object;
    'Clients/LOAD_CLIENT_TOP_SUCCESS': { clientTop: ClientTopProduct[] };
    'Clients/LOAD_CLIENT_TOP_FAIL': object;
    'Clients/LOAD_BUSINESS_CLIENT_TOP_REQUEST': object;
    'Clients/LOAD_BUSINESS_CLIENT_TOP_SUCCESS': { businessClientTop: ClientTopProduct[] };
    'Clients/LOAD_BUSINESS_CLIENT_TOP_FAIL': object;
    LOAD_CLIENT_PROFILE_SUCCESS: { clientCardProfile: ClientFieldDefinition[] };
    LOAD_BUSINESS_CLIENT_PROFILE_SUCCESS: { businessClientProfile: ClientFieldDefinition[] };
    LOAD_LANGUAGES_SUCCESS: { languages: LanguageOption[] };
    LOAD_COUNTRIES_SUCCESS: { countries: Country[] };
    'Clients/LOAD_DEFAULT_DISCOUNTS': { defaultDiscounts: DefaultDiscount[] };
    /** Money was put on a card. */
    'Clients/CLIENT_CARD_BALANCE_LOADED': { clientCardId: number; amount?: number };
    LOAD_FORUS_CRM_STATUS_SUCCESS: { forusCRMStatus: boolean };
    LOAD_FORUS_CRM_STATUS_FAIL: object;
    POST_CLIENT_CARD_INCREASE_BALANCE: object;
  }
}

declare module '@/core/store/state' {
  interface RootState {
    clientCards: ClientCardsState;
  }
}
