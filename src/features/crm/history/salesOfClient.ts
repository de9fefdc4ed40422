import { askFor } from '@/core/api/fetchData';

/** A card's purchases, or those of a company. */
export type Buyer = { clientCardId: number } | { transferClientId: number };

/** Local times with their offset: a month begins when it begins in the shop. */
export interface Period {
  startDate: string;
  endDate: string;
}

export interface SoldRow {
  rowId: number;
  productName?: string | null;
  quantity: number;
  mainUnit?: string | null;
  finalPrice?: number;
}

export interface ClientSale {
  invoiceNo: number;
  closed: string;
  feature?: string | null;
  invoiceSum: number;
  rows?: SoldRow[] | null;
}

export interface ClientTopProduct {
  productId: number;
  productName: string;
  quantitySold: number;
  mainUnit?: string | null;
  amountSold: number;
}

export const loadClientHistory = async (buyer: Buyer, period: Period): Promise<ClientSale[]> =>
  (await askFor<ClientSale[]>('Sales/History', { ...period, ...buyer })) ?? [];

export const loadClientTop = async (buyer: Buyer, period: Period): Promise<ClientTopProduct[]> =>
  (await askFor<ClientTopProduct[]>('Sales/ProductSales', { ...period, ...buyer })) ?? [];
