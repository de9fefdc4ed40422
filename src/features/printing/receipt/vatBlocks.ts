import { DEFAULT_PRICE_DECIMALS } from '@/core/constants/formats';
import { numberToFixed, precisionRound } from '@/core/utils/numbers';
import { getRowSums, vatSum } from '@/features/invoice/rules/sums';
import type { InvoiceRow } from '@/features/invoice/types';

export interface VatBlock {
  '{VATprecent}': string;
  '{VATsum}': string;
  [token: `{${string}}`]: string;
}

/** How much VAT a bill holds, rate by rate. */
export function calculateVatBlocks(
  rows: readonly InvoiceRow[] = [],
  precision: number = DEFAULT_PRICE_DECIMALS,
): VatBlock[] {
  // Whole numbers come out of a record first, in their order.
  const byRate: Record<string, number> = {};
  for (const row of rows) {
    const rate = String(row.vat || 0);
    byRate[rate] = (byRate[rate] ?? 0) + vatSum(getRowSums(row, precision).finalSum, row.vat || 0);
  }
  return Object.entries(byRate).map(([rate, sum]) => ({
    '{VATprecent}': `${numberToFixed(Number(rate), 1)} %`,
    '{VATsum}': numberToFixed(precisionRound(sum, precision)),
  }));
}
