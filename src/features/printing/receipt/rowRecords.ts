import { ProductTypeId } from '@/core/constants/enums';
import type { RootState } from '@/core/store/state';
import { numberToFixed, precisionRound } from '@/core/utils/numbers';
import { getProductName } from '@/features/catalog/rules/productNames';
import { isDeletedForFiscal, isNoPrint } from '@/features/invoice/rules/rowStatus';
import { isMainRow } from '@/features/invoice/rules/rows';
import type { SumSettings } from '@/features/invoice/rules/sums';
import { getPriceWat, getRowSums, vatSum } from '@/features/invoice/rules/sums';
import { selectSumSettings } from '@/features/invoice/selectors';
import type { InvoiceRow } from '@/features/invoice/types';
import type { Keywords, RowKeywords } from '../layout/keywords';
import { GET_UNKNOWN_PRODUCT, nameOnRow, productKeywords } from './productKeywords';
import { getRowSpecialWishForPrinter } from './specialWish';

/** What the planned sum is with the tax that the region adds to it. */
function withLocalTax(plannedSum: number, row: InvoiceRow, settings: SumSettings): string {
  const { localTax, serviceCharge, precision } = settings;
  if (!localTax || row.productId === serviceCharge?.productId) return numberToFixed(plannedSum, precision);
  const tax = (getPriceWat(plannedSum, row.vat) * localTax) / 100;
  return numberToFixed(precisionRound(plannedSum + tax, precision));
}

function sumKeywords(row: InvoiceRow, settings: SumSettings): Keywords {
  const { precision } = settings;
  const { plannedPrice, vat } = row;
  const discountPrice = row.discountPrice ?? plannedPrice;
  const { plannedSum, finalSum } = getRowSums(row, precision);
  const vatInDiscountPrice = vatSum(row.discountPrice ?? 0, vat);
  return {
    '{rowPrice}': numberToFixed(finalSum, precision),
    '{rowWATsum}': numberToFixed(getPriceWat(finalSum, vat)),
    '{rowVATsum}': numberToFixed(vatSum(finalSum, vat)),
    '{rowChange}': numberToFixed(finalSum - plannedSum),
    '{disPrice}': numberToFixed(discountPrice),
    '{disUnitWAT}': numberToFixed(discountPrice - vatInDiscountPrice),
    '{disUnitVAT}': numberToFixed(vatInDiscountPrice),
    '{plannPrice}': numberToFixed(plannedPrice),
    '{plannPriceWAT}': numberToFixed(getPriceWat(plannedPrice, vat)),
    '{qntPlannPrice}': numberToFixed(plannedSum, precision),
    '{qntPlannPriceWAT}': numberToFixed(getPriceWat(plannedSum, vat)),
    '{qntPlannPriceLT}': withLocalTax(plannedSum, row, settings),
  };
}

/** The rows of a bill as its receipt lists them. Some stand on the bill and not on the paper. */
export function rowRecords(state: RootState, rows: readonly InvoiceRow[]): RowKeywords[] {
  const settings = selectSumSettings(state);
  const { products, useProductFullName } = state.products;
  const { serviceCharge } = settings;
  let rowNumber = 0;
  return rows.flatMap((row) => {
    const known = products[row.productId];
    const product = known ?? GET_UNKNOWN_PRODUCT();
    const isTax = !!serviceCharge?.showAsTax && row.productId === serviceCharge.productId;
    if (isTax || isNoPrint(row.rowStatus) || product.productTypeId === ProductTypeId.NoPrint) return [];
    const isMain = isMainRow(row);
    if (isMain) rowNumber += 1;
    return {
      ...productKeywords(product),
      ...sumKeywords(row, settings),
      '{rowNumber}': isMain ? String(rowNumber) : ' ',
      '{productName}': nameOnRow(getProductName(known, useProductFullName), row),
      '{rowQuant}': String(row.quantity),
      '{clientCode}': String(row.clientId ?? ''),
      '{rowFeature}': getRowSpecialWishForPrinter(row),
      vat: row.vat,
      productTypeId: product.productTypeId,
      // Nobody gets the ticket that was taken off a bill which may lose no row.
      quantity: isDeletedForFiscal(row.rowStatus) ? 0 : row.quantity,
    };
  });
}
