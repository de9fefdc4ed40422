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
  cardUseType: number;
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
}

export interface BusinessClient {
  transferClientId: number;
  transferClientName?: string;
  /** The price class that the company buys at; 0 or missing: none. */
  salePriceGid?: number | null;
  discountId?: number | null;
  attributes?: { attributeCode: string; textValue?: string | null }[];
}

/** A company wherever a client is expected: it has no `clientCardId`. */
export interface BusinessClientWrapper {
  transferClientId: number;
  transferClient: BusinessClient;
}

export type SelectedClient = ClientCard | BusinessClientWrapper;
