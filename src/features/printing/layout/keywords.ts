import type { BusinessClient, ClientCard } from '@/features/clients/types';
import type { BankInfo } from '@/features/config/types';
import type { GeneratedDiscountCode, InvoicePayment } from '@/features/invoice/types';
import type { ReceiptBlock } from '@/features/paymentTypes/types';
import type { OutputList, Token } from './tokens';

/** A list comes out element by element; null and undefined count as missing. */
export type KeywordValue = string | number | Readonly<OutputList> | null | undefined;

/** Values by the tokens that they replace. */
export interface Keywords {
  readonly [token: Token]: KeywordValue;
}

/** One product on the paper. */
export interface RowKeywords extends Keywords {
  mealCourse?: number | null;
  productTypeId?: number;
  quantity?: number;
}

export interface PrintedPayment extends InvoicePayment {
  /** The name of its payment type. */
  description?: string;
  hotelName?: string;
  /** Where it is told of, if not with the others of its type. */
  receiptBlock?: ReceiptBlock;
}

export type PrintedClient = Partial<ClientCard> & {
  isBonusCard?: boolean;
  transferClient?: BusinessClient | null;
};

export interface VoucherSale {
  productName: string;
  voucherNo?: string | null;
}

/** Each product of a ticket with all that was ordered of it, by course and by product. */
export type SumsByCourse = Readonly<Record<number, Readonly<Record<number, Keywords>>>>;

/** All that a layout can ask for: the values of its keywords, and the lists and marks that its blocks go by. */
export interface KeywordMap extends Keywords {
  readonly beepEnabled?: boolean;
  readonly isTempBill?: boolean;
  readonly isCancelReceipt?: boolean;
  readonly printClientBillBlock?: boolean;
  readonly printBonusPointBlock?: boolean;
  readonly showQueueNumbers?: boolean;
  readonly clientIds?: string;
  readonly paid?: number;
  readonly toPay?: number;
  readonly orderType?: number;
  readonly webOrderConf?: Keywords;
  readonly payments?: readonly PrintedPayment[];
  readonly clientCard?: PrintedClient | null;
  readonly vatBlocks?: readonly Keywords[];
  readonly discounts?: readonly Keywords[];
  readonly shiftData?: readonly Keywords[];
  readonly reportRows?: readonly Keywords[];
  readonly banksInfo?: readonly BankInfo[];
  readonly voucherSales?: readonly VoucherSale[] | null;
  readonly generatedDiscountCodes?: readonly GeneratedDiscountCode[] | null;
  readonly invToBeCancel?: number | null;
  readonly allPrintersRows?: readonly RowKeywords[];
  readonly sumRows?: { showSumBlock: boolean; rowsByCourse: SumsByCourse };
}

/** A token that is no keyword has no value, whatever the record may hold under that name. */
export const keywordValue = (keywords: Keywords, token: string): KeywordValue =>
  token.startsWith('{') && Object.hasOwn(keywords, token) ? (keywords[token as Token] ?? undefined) : undefined;

export const textOf = (value: KeywordValue): string => (Array.isArray(value) ? value.join('') : String(value ?? ''));
