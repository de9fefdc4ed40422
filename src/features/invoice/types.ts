import type { ClientCardSnapshot } from '@/features/clients/types';
import type { RowDiscount } from '@/features/discounts/types';
import type { InvoiceMarks, RowMarks } from './rules/marks';

/** One payment of a bill; `rowId` is its id, and the field names are those on the wire. */
export interface InvoicePayment {
  rowId: number;
  invoiceNo: number;
  paymentType: number;
  paymentSum: number;
  cashIn: number;
  cashOut: number;
  vxUserId: number;
  posId: number;
  additionalInfo: string;
  invoiceRowsCount: number;
  clientCardId: number | null;
  clientName: string;
  card: string;
  cardName: string;
  transferClientId: number | null;
  paymentTypeDto?: { paying: boolean; tip: boolean };
  paymentTime?: string;
  hotelId?: number;
  room?: string;
  stan?: string;
  terminalTransactionId?: string;
  paymentDevice?: number | null;
  /** Paid on the web: marked so by the back office. */
  fromWeb?: boolean;
}

export interface DiscountCodeUsage {
  rowId: number;
  discountCode: string;
  discountId: number;
}

export interface GeneratedDiscountCode {
  discountCode: string;
  discountRuleDescription?: string;
  discountPeriod?: { validFrom?: string | null; validUntil?: string | null };
}

/** What ties the bill to something outside, such as the reservation that it belongs to. */
export interface InvoiceExtraInfo {
  mozrest?: { reservationId?: string | number | null; checkNumber?: string };
  /**
   * Of the web order whose bill it is: the till that wants to accept it, the one that has brought it to the kitchen, and the
   * later orders that have come onto it.
   */
  webOrder?: { claimedIn?: number; acceptedIn?: number; joinedOrders?: readonly number[] };
  [name: string]: unknown;
}

export interface SalesPerson {
  vxUserId: number;
  name: string;
}

export interface SoldGiftCard {
  productName: string;
  voucherNo: string;
}

/** The head of a bill, as the back office and all tills know it. */
export interface InvoiceContent {
  invoiceNo: number;
  invoiceSum: number;
  paid: number;
  currency: string;
  /** The table's name, not its id; empty or null without a table. */
  tableId: string | null;
  feature: string;
  opened: string | null;
  closed: string | null;
  /** The cashpoints that show it now, each id followed by a comma. */
  currentlyOpenedInPos: string;
  invoiceDineMode: number;
  payments: InvoicePayment[];
  manualDiscounts: number[];
  discount1: number;
  editableDiscountValue: number | null;
  sendToEmail: boolean;
  clientEmail: string;
  clientCardId: number | null;
  transferClientId: number | null;
  clientName: string;
  /** The waiter who holds the bill, and the one who made it. */
  vxUserId: number;
  creatorId: number;
  canceled: boolean;
  clientCount: number;
  shift: number;
  posShift: number;
  referenceNo: string;
  /** 1 while the guest pays in an app of his own: nothing may change the sum. */
  invoiceLockMode: number;
  lastUpdateTime: string;
  isShared: number | null;
  customInfo1: string;
  customInfo2: string;
  statistics: Record<string, unknown>;

  invoiceMode?: number;
  discountCodeUsages?: DiscountCodeUsage[];
  generatedDiscountCodes?: GeneratedDiscountCode[];
  /** The code by which a partner's guest is known. */
  externalCrmId?: string | null;
  roundedSum?: number | null;
  clientCardSnapshot?: ClientCardSnapshot | null;
  /** Who is credited with the sale. */
  salesPerson?: SalesPerson | null;
  /** Gift cards of the bill, as its receipt prints them. */
  voucherSales?: SoldGiftCard[] | null;
  /** The signature of the Saudi tax office. */
  zatcaQr?: string | null;
  extraInfoJson?: InvoiceExtraInfo | null;
  /** The sale order that it was made from. */
  fromOrder?: number | null;
  invToBeCancel?: number | null;
  featureFilled?: boolean;
  statisticsFilled?: boolean;
  invoiceToPdf?: boolean;
}

export interface Invoice extends InvoiceContent {
  /** What only this till notes of it. */
  own: InvoiceMarks;
}

/** Ties a row to one chosen side dish (with its row) or wish. */
export interface RowModifier {
  headerId: number;
  rowId: number;
  productId: number | null;
  noteText?: string | null;
  invoiceRowId: number | null;
  quantity: number | null;
}

/** One product on a bill. */
export interface RowContent {
  rowId: number;
  invoiceNo: number;
  productId: number;
  /** Typed for this row, or sent with an order from the web. */
  productName?: string | null;
  quantity: number;
  plannedPrice: number;
  discountPrice: number;
  /** The guest's number on the bill. */
  clientId: number;
  specialWish: string[] | null;
  mealCourse: number;
  vat: number;
  /** How much of the quantity the kitchen hasn't heard of. */
  toLogicPrinter: number;
  /** Bits: see rules/rowStatus. */
  rowStatus: number;
  addedTime: string;
  lastUpdateTime: string;
  discountEnabled: boolean;
  bonus: number;
  bonusDiscount: number;
  voucherNo: string;
  modifiers: RowModifier[];
  /** The row that a side dish or a deposit hangs on. */
  masterRowId?: number | null;
  editableDiscountValue: number;
  vxUserId: number;
  priceClass: number;

  discounts?: RowDiscount[];
  manualDiscounts?: number[];
  hasSides?: boolean;
  originalDocRowId?: number | null;
  paidWithBonusPoints?: boolean;
  serviceUse?: number | null;
  /** Visits that are sold: on whose card, of which product, and from when on. */
  serviceCard?: string | null;
  serviceCardId?: number | null;
  serviceCardProductId?: number | null;
  serviceCardDays?: number | null;
  serviceStartDate?: string | null;
  minQuantity?: number | null;
  canChange?: number;
  /** Why it was taken off, or made less, after the kitchen had it. */
  deleteComment?: string;
  /** Its id on the bill that it was split off; of a row that takes back another one, the id of that. */
  oldRowId?: number;
}

export interface InvoiceRow extends RowContent {
  own: RowMarks;
}

export interface InvoiceFeature {
  featureId: number;
  feature: string;
}

/** A ready-made wish; `rowId` is its own id. */
export interface SpecialWish {
  rowId: number;
  name: string;
}

/** A bill as the back office or its hub tells it. */
export type ServerInvoice = Partial<InvoiceContent> & Pick<Invoice, 'invoiceNo'> & { invoiceRows?: RowContent[] };
