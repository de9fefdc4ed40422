import { ProductTypeId } from '@/core/constants/enums';
import type { ModifierGroups, Products } from '@/features/catalog/stateTypes';
import type { PriceClass } from '@/features/discounts/types';
import {
  isDeletedForFiscal,
  isManuallyOverwrittenPrice,
  isPaid,
  isPrinted,
  isSplit,
  isTare,
} from '@/features/invoice/rules/rowStatus';
import { isMainRow, isUsedGiftCard } from '@/features/invoice/rules/rows';
import type { InvoiceRow } from '@/features/invoice/types';
import { vatIn } from './vat';

/** What the guest gives back or no longer wants costs what it did, and a price typed by hand holds. */
export const hasFixedPrice = (row: InvoiceRow): boolean =>
  isManuallyOverwrittenPrice(row.rowStatus) ||
  isDeletedForFiscal(row.rowStatus) ||
  !!row.originalDocRowId ||
  isUsedGiftCard(row);

/** What the guest was shown or has paid keeps its price, too. */
const canRepriceRow = (row: InvoiceRow): boolean =>
  !isPrinted(row.rowStatus) && !isSplit(row.rowStatus) && !isPaid(row.rowStatus) && !hasFixedPrice(row);

/** A company pays its own prices for all that isn't paid yet, whatever was printed or moved here before. */
const canRepriceForCompany = (row: InvoiceRow): boolean => !isPaid(row.rowStatus) && !hasFixedPrice(row);

export interface NewPriceClass {
  target: PriceClass;
  /** They are the prices of the company that the bill is for. */
  isForCompany?: boolean;
  /** Not every row wants it: some are still sold in a class that holds. */
  isWantedFor(row: InvoiceRow): boolean;
  products: Products;
  modifiers: ModifierGroups;
}

export interface Repricing {
  row: InvoiceRow;
  fields: Pick<InvoiceRow, 'plannedPrice' | 'discountPrice' | 'priceClass' | 'vat'>;
}

const priced = (row: InvoiceRow, price: number, { target, products }: NewPriceClass): Repricing => {
  const vat = vatIn(target, products[row.productId]);
  return { row, fields: { plannedPrice: price, discountPrice: price, priceClass: target.salePriceGid, vat } };
};

const canChange = (row: InvoiceRow, { isForCompany }: NewPriceClass): boolean =>
  isForCompany ? canRepriceForCompany(row) : canRepriceRow(row);

/** Side dishes that cost what the dish's price class says. */
function sidesOf(row: InvoiceRow, rows: readonly InvoiceRow[], to: NewPriceClass): Repricing[] {
  if (!row.hasSides) return [];
  return (row.modifiers ?? []).flatMap(({ headerId, invoiceRowId }) => {
    const side = invoiceRowId ? rows.find(({ rowId }) => rowId === invoiceRowId) : undefined;
    if (!side || !to.modifiers[headerId]?.useMainProdPriceList || !canChange(side, to)) return [];
    return priced(side, to.target.prices[side.productId] ?? 0, to);
  });
}

/** Which rows of a bill cost something else in another price class. */
export function repriceRows(rows: readonly InvoiceRow[], to: NewPriceClass): Repricing[] {
  return rows.flatMap((row) => {
    const price = to.target.prices[row.productId];
    const product = to.products[row.productId];
    const isOwn = isMainRow(row) || isTare(row.rowStatus);
    if (!isOwn || price === undefined || !canChange(row, to) || !to.isWantedFor(row)) return [];
    if (!product || product.productTypeId === ProductTypeId.NoPrint) return [];
    return [priced(row, price, to), ...sidesOf(row, rows, to)];
  });
}
