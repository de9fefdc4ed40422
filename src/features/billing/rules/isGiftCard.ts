import { ProductTypeId } from '@/core/constants/enums';
import type { RootState } from '@/core/store/state';
import { selectProduct } from '@/features/catalog/selectors';
import type { InvoiceRow } from '@/features/invoice/types';

/** A gift card that pays, by its number or by its product. */
export const isGiftCard = (state: RootState, { voucherNo, quantity, productId }: InvoiceRow): boolean =>
  !!voucherNo || (quantity < 0 && selectProduct(state, productId)?.productTypeId === ProductTypeId.GiftCard);
