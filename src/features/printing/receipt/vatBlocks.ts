import { DEFAULT_PRICE_DECIMALS } from '@/core/constants/formats';
import { numberToFixed } from '@/core/utils/numbers';
import { getVatLines } from '@/features/invoice/rules/sums';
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
  return getVatLines(rows, precision).map(([rate, sum]) => ({
    '{VATprecent}': `${numberToFixed(Number(rate), 1)} %`,
    '{VATsum}': numberToFixed(sum),
  }));
}
