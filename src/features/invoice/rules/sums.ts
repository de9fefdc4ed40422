import { DECIMALS_TO_ROUND, DECIMALS_TO_SHOW, DEFAULT_PRICE_DECIMALS } from '@/core/constants/formats';
import { precisionRound, roundMoney } from '@/core/utils/numbers';
import type { ServiceCharge } from '@/features/config/types';
import type { Invoice, RowContent } from '../types';

/** How this shop counts; read from the settings once, before summing. */
export interface SumSettings {
  /** Decimals of sale prices. */
  precision: number;
  serviceCharge: ServiceCharge | null;
  /** Percent on top of the prices without VAT; 0 or null: none. */
  localTax: number | null;
}

export interface RowSums {
  discountPrice: number;
  plannedSum: number;
  discountAmount: number;
  finalSum: number;
  rowSumWat: number;
  rowDiscountPriceTotal: number;
}

export interface InvoiceSums {
  /** What the rows cost, VAT included and local tax not. */
  invSumWithVat: number;
  invoiceSumWat: number;
  /** The total. */
  invoiceSum: number;
  localTax: number | null;
  invoiceRounding: number;
}

/** Cleans a product of binary noise before it is rounded to what is shown. */
const roundClean = (value: number, decimals: number): number => precisionRound(precisionRound(value, 6), decimals);

export const getPriceWat = (gross: number, vat: number): number => gross / ((100 + vat) / 100);

export const vatSum = (gross: number, vat: number): number => gross - getPriceWat(gross, vat);

export function getRowSums(
  {
    plannedPrice,
    discountPrice,
    quantity,
    vat,
  }: Pick<RowContent, 'plannedPrice' | 'discountPrice' | 'quantity' | 'vat'>,
  precision: number = DEFAULT_PRICE_DECIMALS,
): RowSums {
  const plannedSum = roundClean(plannedPrice * quantity, precision);
  const unitDiscount = precisionRound(plannedPrice - (discountPrice ?? plannedPrice), 6);
  const discountAmount = roundClean(unitDiscount * quantity, precision);
  const finalSum = precisionRound(plannedSum - discountAmount, precision);
  return {
    discountPrice: precisionRound(plannedPrice - precisionRound(unitDiscount, precision), precision),
    plannedSum,
    discountAmount,
    finalSum,
    rowSumWat: getPriceWat(finalSum, vat),
    rowDiscountPriceTotal: finalSum,
  };
}

/** What the guest pays for each unit of a row's price: local tax comes on top, though not on the service charge. */
export const costOfPrice = (
  { productId, vat }: Pick<RowContent, 'productId' | 'vat'>,
  { localTax, serviceCharge }: Pick<SumSettings, 'localTax' | 'serviceCharge'>,
): number => (localTax && productId !== serviceCharge?.productId ? 1 + getPriceWat(localTax, vat) / 100 : 1);

interface RowsTotal {
  gross: number;
  net: number;
  /** What local tax is taken on: the service charge isn't. */
  taxBase: number;
}

function addUp(rows: readonly RowContent[], { precision, serviceCharge }: SumSettings): RowsTotal {
  const total = { gross: 0, net: 0, taxBase: 0 };
  for (const row of rows) {
    const { finalSum, rowSumWat } = getRowSums(row, precision);
    total.gross += finalSum;
    total.net += rowSumWat;
    if (row.productId !== serviceCharge?.productId) total.taxBase += rowSumWat;
  }
  return total;
}

/** A closed bill was settled at a rounded total, which stays what the guest paid. */
function settledSum(invoice: Partial<Invoice> | undefined): { roundedSum: number; difference: number } | null {
  if (!invoice?.closed || !invoice.invoiceSum || !invoice.roundedSum) return null;
  return { roundedSum: invoice.roundedSum, difference: invoice.roundedSum - invoice.invoiceSum };
}

export function getInvoiceSums(
  rows: readonly RowContent[],
  settings: SumSettings,
  invoice?: Partial<Invoice>,
): InvoiceSums {
  const { gross, net, taxBase } = addUp(rows, settings);
  const settled = settledSum(invoice);
  const difference = settled?.difference ?? 0;
  const rowsSum = precisionRound(gross, settings.precision);
  const invoiceSumWat = roundClean(net, settings.precision);
  if (settings.localTax) {
    const localTax = roundClean((taxBase * settings.localTax) / 100, DECIMALS_TO_SHOW);
    // The settled sum holds the local tax already.
    const invoiceSum = settled?.roundedSum ?? roundMoney(rowsSum + localTax);
    const invoiceRounding = precisionRound(difference, DECIMALS_TO_ROUND);
    return { invSumWithVat: rowsSum, invoiceSumWat, invoiceSum, localTax, invoiceRounding };
  }
  const invoiceSum = settled?.roundedSum ?? rowsSum;
  const shown = roundMoney(invoiceSum);
  const invoiceRounding = precisionRound(shown - invoiceSum + difference, DECIMALS_TO_ROUND);
  return { invSumWithVat: invoiceSum, invoiceSumWat, invoiceSum, localTax: null, invoiceRounding };
}
