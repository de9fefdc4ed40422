import { groupBy } from '@/core/utils/lists';
import { precisionRound, roundQuantity } from '@/core/utils/numbers';
import type { WallClock } from '@/core/utils/wallClock';
import { wallClock } from '@/core/utils/wallClock';
import type { SelectedClient } from '@/features/clients/types';
import { isPrinted } from '@/features/invoice/rules/rowStatus';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import type { Discount, PriceClasses, ProductDiscounts } from '../types';

/** What the shop knows when it prices a bill. */
export interface PricingData {
  discounts: readonly Discount[];
  productDiscounts: ProductDiscounts;
  priceClasses: PriceClasses;
  /** The client on this bill: a card or a company. */
  client: SelectedClient | null;
  serviceChargeProductId: number | null;
  /** The user may change discounts on rows that the guest has seen on a temporary bill. */
  mayDiscountPrinted: boolean;
  now: Date;
}

export interface Totals {
  quantity: number;
  money: number;
}

export interface TimedRow {
  row: InvoiceRow;
  /** What holds at this time holds for the row: an order of happy hour keeps its price after it. */
  addedAt: WallClock;
}

/** All the bill's rows of one product: a threshold counts them all, whether they may be discounted or not. */
export interface BillProduct {
  productId: number;
  rows: readonly TimedRow[];
  /** Those of them that can get a discount. */
  takers: readonly TimedRow[];
  totals: Totals;
}

/** The rows that a discount covers: what it takes off the bill is shared out among them. */
export interface DiscountScope {
  rows: readonly InvoiceRow[];
  totals: Totals;
  /** For discounts that look at each product for itself. */
  byProduct: ReadonlyMap<number, Totals> | null;
}

/** One pricing of one bill. */
export interface PricingRun extends PricingData {
  invoice: Invoice;
  /** The rows that take part, by product. */
  products: readonly BillProduct[];
  /** Each worked out once, however many rows and discounts ask for it. */
  scopes: Map<Discount, DiscountScope>;
}

/**
 * Sums as thresholds see them: free of binary noise, and by their size, so that returning something costs the till
 * what selling it brought in.
 */
export function totalsOf(rows: readonly InvoiceRow[]): Totals {
  let quantity = 0;
  let money = 0;
  for (const row of rows) {
    quantity += row.quantity;
    money += row.quantity * row.plannedPrice;
  }
  return { quantity: Math.abs(roundQuantity(quantity)), money: Math.abs(precisionRound(money, 4)) };
}

/** A price that was typed stays, and so does that of a row that a guest has paid or been shown. */
export const canGetDiscounts = (row: InvoiceRow, mayDiscountPrinted: boolean): boolean =>
  row.discountEnabled === true &&
  row.quantity !== 0 &&
  row.plannedPrice !== 0 &&
  (mayDiscountPrinted || !isPrinted(row.rowStatus));

export function startRun(invoice: Invoice, invoiceRows: readonly InvoiceRow[], data: PricingData): PricingRun {
  const timed = invoiceRows
    .filter((row) => row.productId !== data.serviceChargeProductId && row.paidWithBonusPoints !== true)
    .map((row): TimedRow => ({ row, addedAt: wallClock(new Date(row.addedTime)) }));
  const products = Array.from(
    groupBy(timed, ({ row }) => row.productId),
    ([productId, rows]) => ({
      productId,
      rows,
      takers: rows.filter(({ row }) => canGetDiscounts(row, data.mayDiscountPrinted)),
      totals: totalsOf(rows.map(({ row }) => row)),
    }),
  );
  return { ...data, invoice, products, scopes: new Map() };
}
