/*
 * Finds the gift cards on a bill, after withoutTakenOff has gone over its rows. One check tells
 * whether a voucher is sold at all, and the other lists each card that has to get a number.
 */
import { ProductTypeId } from '@/core/constants/enums';
import type { Product, Voucher } from '@/features/catalog/types';
import { withoutTakenOff } from '@/features/invoice/rules/rows';
import type { InvoiceRow } from '@/features/invoice/types';

type Products = Readonly<Record<number, Product | undefined>>;

/**
 * Wider than the list below: a voucherId on the product is enough, whatever its type.
 */
export const invoiceHasVoucherSale = (rows: readonly InvoiceRow[], products: Products): boolean =>
  withoutTakenOff(rows).some(({ quantity, productId }) => quantity > 0 && !!products[productId]?.voucherId);

export interface VoucherToSell {
  row: InvoiceRow;
  product: Product;
  voucher: Voucher;
  /** The row, and which of its cards. */
  key: string;
}

/** One entry for each gift card on the bill that needs a number. */
export function getVouchersThatNeedSelling(
  rows: readonly InvoiceRow[],
  products: Products,
  vouchers: readonly Voucher[],
): VoucherToSell[] {
  return withoutTakenOff(rows).flatMap((row) => {
    const product = products[row.productId];
    const voucher = vouchers.find(({ voucherId }) => voucherId === product?.voucherId);
    if (!product || !voucher || product.productTypeId !== ProductTypeId.GiftCard) return [];
    // A quantity of 2.7 gives two entries, and a returned row below 0 gives none.
    const count = Math.max(0, Math.floor(row.quantity));
    return Array.from({ length: count }, (_, index) => ({ row, product, voucher, key: `${row.rowId}_${index}` }));
  });
}
