/*
 * Finds kitchen printers through the links in `productPrinters`: those whose `productGroupId`
 * equals the product's give the ids to keep. The result has the order of `kitchenPrinters`, and a
 * printer linked twice is still listed once.
 */
import type { Product, ProductPrinter } from '@/features/catalog/types';
import type { KitchenPrinterNet } from '@/features/config/types';

/** The kitchen printers that a product is cooked, poured or packed by. */
export function getRelevantKitchenPrinters<P extends Pick<KitchenPrinterNet, 'kitchenPrinterId'>>(
  product: Pick<Product, 'productGroupId'> | null | undefined,
  productPrinters: readonly ProductPrinter[] = [],
  kitchenPrinters: readonly P[] = [],
): P[] {
  if (!product) return [];
  const ids = new Set(
    productPrinters.flatMap(({ productGroupId, kitchenPrinterId }) =>
      productGroupId === product.productGroupId ? [kitchenPrinterId] : [],
    ),
  );
  return kitchenPrinters.filter(({ kitchenPrinterId }) => ids.has(kitchenPrinterId));
}
