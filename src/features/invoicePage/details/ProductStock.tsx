/*
 * Shows the stock of a row's product, if the setting asks for it and the product is known and not
 * a service.
 */
import { useSelector } from '@/core/store/hooks';
import { selectProduct } from '@/features/catalog/selectors';
import { useSetting } from '@/features/config/useSetting';
import type { InvoiceRow } from '@/features/invoice/types';
import { StoreStockState } from '@/features/stock/StoreStockState';

/** What is left of the product in the stores. */
export function ProductStock({ row }: { row: InvoiceRow }) {
  const product = useSelector((state) => selectProduct(state, row.productId));
  // The setting is read first because it is a hook: behind the product test it would be skipped in
  // some renders.
  const isShown = useSetting('showStoreState') && product && !product.isService;
  return isShown ? (
    <StoreStockState key={product.productId} productId={product.productId} unit={product.mainUnit} />
  ) : null;
}
