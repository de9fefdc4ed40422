/*
 * Turns a bill and its rows into the keywords for sums, place, times and guests. The sums are
 * worked out from the rows passed in, so a bill for some guests shows their share, while payments,
 * times and numbers come from the whole invoice. Most values are ready text; toPay, paid and the
 * lists go along raw for code that reckons with them or lays them out. The layout's tokens matter
 * here just for where the table is named.
 */
import dayjs from 'dayjs';
import { OrderType } from '@/core/constants/enums';
import { DECIMALS_TO_ROUND } from '@/core/constants/formats';
import type { RootState } from '@/core/store/state';
import { numberToFixed, roundMoney } from '@/core/utils/numbers';
import { getInvoicePaidAmount } from '@/features/invoice/rules/payments';
import type { SumSettings } from '@/features/invoice/rules/sums';
import { getInvoiceSums, getPriceWat, getRowSums } from '@/features/invoice/rules/sums';
import { selectSumSettings } from '@/features/invoice/selectors';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { selectDineMode } from '@/features/webOrders/selectors';
import type { KeywordMap, Keywords, VoucherSale } from '../layout/keywords';
import { printableLine, printableText, QR_PRINT_PREFIX } from '../layout/tokens';
import { RECEIPT_TIME } from './times';

/** What other features write on a bill for its receipt. */
export type PrintedInvoice = Invoice & { voucherSales?: VoucherSale[] | null; zatcaQr?: string | null };

/** What the bill would cost without discounts. */
function plannedTotals(rows: readonly InvoiceRow[], { precision, serviceCharge, localTax }: SumSettings) {
  let [total, withoutVat, ofServiceCharge] = [0, 0, 0];
  for (const row of rows) {
    const { plannedSum } = getRowSums(row, precision);
    total += plannedSum;
    // The service charge counts in the total but stays out of the base for the local tax.
    if (row.productId === serviceCharge?.productId) ofServiceCharge += plannedSum;
    else withoutVat += getPriceWat(plannedSum, row.vat);
  }
  // The local tax is a percentage: a base of 50 at 8 gives 4. The base is rounded before the tax
  // is taken and the tax is rounded again, so the order of the two affects the last cent.
  const tax = localTax ? roundMoney((roundMoney(withoutVat) * localTax) / 100) : 0;
  return { planned: roundMoney(total), plannedWithTax: roundMoney(total) + tax, ofServiceCharge };
}

const RULE = '-'.repeat(28);

/** Each guest's number below a line of its own. */
export const guestNumbers = (clientIds: readonly (number | null)[]): string =>
  clientIds.length === 0 ? '' : clientIds.map((id) => `${RULE}\n${id ?? ''}`).join('\n');

/** The table stands with the bill's note, unless the layout has a place of its own for it. */
function placeKeywords({ tableId, feature }: Invoice, tokens: readonly string[]): Keywords {
  // A layout with its own table token gets table "12" and feature "Window" apart. A bill without a
  // table then shows the feature in both places.
  if (tokens.includes('{tableID}')) {
    return { '{feature}': printableLine(feature), '{tableID}': printableLine(tableId || feature) };
  }
  // The filter drops an empty part together with its slash: "12" and "Window" give "12/Window",
  // while no table gives plain "Window".
  return { '{feature}': printableLine([tableId, feature].filter(Boolean).join('/')), '{tableID}': '' };
}

/**
 * The same figure is set before every code; nothing is converted.
 */
const inCurrencies = (sum: string): Keywords =>
  Object.fromEntries(['EUR', 'USD', 'AUD', 'GBP'].map((code) => [`{${code} CurrSum}`, `${sum} ${code}`]));

function sumKeywords(state: RootState, invoice: Invoice, rows: readonly InvoiceRow[]): KeywordMap {
  const settings = selectSumSettings(state);
  const sums = getInvoiceSums(rows, settings, invoice);
  const { planned, plannedWithTax, ofServiceCharge } = plannedTotals(rows, settings);
  const paid = getInvoicePaidAmount(invoice.payments);
  // The outer rounding clears what subtraction leaves in binary fractions: 10.1 - 10 is
  // 0.09999999999999964. The result is below zero when more was paid than the sum.
  const toPay = roundMoney(roundMoney(sums.invoiceSum) - paid);
  // prepareReceipt reads this text back with Number, so it must stay a plain decimal; a thousands
  // separator would make it NaN and no payment code would be fetched.
  const invoiceSum = numberToFixed(sums.invoiceSum);
  // The two discounts have opposite signs. With a plan of 10 and a sum of 8, no tax or rounding,
  // '{invDiscount}' is -2.00 and '{invDiscountLT}' is 2.00.
  return {
    ...inCurrencies(invoiceSum),
    '{invoiceSum}': invoiceSum,
    '{invPlanSum}': numberToFixed(planned),
    // A third decimal only where there is one: guests take "0.000" for a mistake.
    '{invRoundSum}': numberToFixed(sums.invoiceRounding, DECIMALS_TO_ROUND).replace(/0$/, ''),
    '{InvWATSum}': numberToFixed(sums.invoiceSumWat),
    '{invDiscount}': numberToFixed(sums.invSumWithVat - planned),
    '{toPay}': numberToFixed(toPay),
    '{LocalTaxAmount}': sums.localTax,
    '{invPlanSumLT}': numberToFixed(plannedWithTax),
    '{invDiscountLT}': numberToFixed(plannedWithTax - sums.invoiceSum),
    '{serviceChargeTotal}': numberToFixed(ofServiceCharge),
    toPay,
    paid,
  };
}

/** What a layout can say of a bill. `rows` may be those of some guests only, whose numbers are then given. */
export function getInvoiceInfoConf(
  state: RootState,
  invoice: PrintedInvoice,
  rows: readonly InvoiceRow[],
  clientIds: readonly number[] = [],
  tokens: readonly string[] = [],
): KeywordMap {
  const { opened, closed, zatcaQr } = invoice;
  // A missing opening time becomes undefined because dayjs takes that as now, while null would
  // give an invalid date. A bill still open has an empty closing time. A guest count of 0 or null
  // prints as 1, and an unknown dine mode counts as dining in.
  return {
    ...sumKeywords(state, invoice, rows),
    ...placeKeywords(invoice, tokens),
    '{Invoice}': invoice.invoiceNo,
    '{invoiceOpen}': dayjs(opened ?? undefined).format(RECEIPT_TIME),
    '{invoiceClose}': closed ? dayjs(closed).format(RECEIPT_TIME) : '',
    '{clientCode}': guestNumbers(clientIds),
    '{statClientCount}': String(invoice.clientCount || 1),
    '{ReferenceNo}': printableText(invoice.referenceNo),
    '{ZATCA_QRcode}': zatcaQr ? QR_PRINT_PREFIX + zatcaQr : '',
    clientIds: clientIds.join(', '),
    voucherSales: invoice.voucherSales,
    generatedDiscountCodes: invoice.generatedDiscountCodes,
    invToBeCancel: invoice.invToBeCancel,
    orderType: selectDineMode(state, invoice.invoiceDineMode)?.orderType ?? OrderType.DineIn,
  };
}
