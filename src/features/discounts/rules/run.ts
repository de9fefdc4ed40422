import { precisionRound } from '@/core/utils/numbers';
import type { WallClock } from '@/core/utils/wallClock';
import { wallClock } from '@/core/utils/wallClock';
import type { SelectedClient } from '@/features/clients/types';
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

/** One pricing of one bill, with everything that several rows or discounts ask for worked out once. */
export interface PricingRun extends PricingData {
  invoice: Invoice;
  /** The rows that take part, whether they may be discounted or not. */
  rows: readonly InvoiceRow[];
  addedAt(row: InvoiceRow): WallClock;
  /** All the bill's rows of a product. */
  productTotals(productId: number): Totals;
  once<T>(discount: Discount, what: string, work: () => T): T;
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
  return { quantity: Math.abs(precisionRound(quantity, 3)), money: Math.abs(precisionRound(money, 4)) };
}

export function totalsByProduct(rows: readonly InvoiceRow[]): Map<number, Totals> {
  const byProduct = new Map<number, InvoiceRow[]>();
  for (const row of rows) {
    const same = byProduct.get(row.productId);
    if (same) same.push(row);
    else byProduct.set(row.productId, [row]);
  }
  return new Map(Array.from(byProduct, ([productId, same]) => [productId, totalsOf(same)]));
}

export const NOTHING: Totals = { quantity: 0, money: 0 };

export function startRun(invoice: Invoice, invoiceRows: readonly InvoiceRow[], data: PricingData): PricingRun {
  const rows = invoiceRows.filter(
    (row) => row.productId !== data.serviceChargeProductId && row.paidWithBonusPoints !== true,
  );
  const times = new Map<number, WallClock>();
  const kept = new Map<Discount, Map<string, unknown>>();
  let products: Map<number, Totals> | undefined;
  return {
    ...data,
    invoice,
    rows,
    addedAt(row) {
      let time = times.get(row.rowId);
      if (!time) {
        time = wallClock(new Date(row.addedTime));
        times.set(row.rowId, time);
      }
      return time;
    },
    productTotals(productId) {
      products ??= totalsByProduct(rows);
      return products.get(productId) ?? NOTHING;
    },
    once<T>(discount: Discount, what: string, work: () => T): T {
      let results = kept.get(discount);
      if (!results) {
        results = new Map();
        kept.set(discount, results);
      }
      if (!results.has(what)) results.set(what, work());
      return results.get(what) as T;
    },
  };
}
