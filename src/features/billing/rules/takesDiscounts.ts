import type { RootState } from '@/core/store/state';
import { isTare } from '@/features/invoice/rules/rowStatus';
import type { InvoiceRow } from '@/features/invoice/types';
import { hasFixedPrice } from '../ordering/rules/repricing';
import { isGiftCard } from './isGiftCard';

/** Whether discounts may lower a row that nobody has paid any more. The service charge follows the prices of the others. */
export const takesDiscounts = (state: RootState, row: InvoiceRow): boolean =>
  !hasFixedPrice(row) &&
  !isTare(row.rowStatus) &&
  !isGiftCard(state, row) &&
  row.productId !== state.config.serviceCharge?.productId;
