import type { Product, ProductGroup } from '@/features/catalog/types';
import type { RowContent } from '@/features/invoice/types';
import type { SalesSlot } from './frames';

/** Takes all that there is no slot of its own for. */
const HOTELLINX_OVERFLOW_SALES_CODE = '55555';

type SoldRow = Pick<RowContent, 'productId' | 'quantity' | 'discountPrice' | 'plannedPrice'>;

const totalOf = (slots: readonly SalesSlot[]): number => slots.reduce((sum, { amountCents }) => sum + amountCents, 0);

/** What was sold by the code that the hotel's books have for it, in the order in which the codes come on the bill. */
export function groupRowsByHotellinxCode(
  rows: readonly SoldRow[],
  products: Readonly<Record<number, Product>>,
  groups: readonly ProductGroup[],
): SalesSlot[] {
  const codes = new Map(groups.map(({ productGid, hotellinxCode }) => [productGid, (hotellinxCode ?? '').trim()]));
  const sums = new Map<string, number>();
  for (const { productId, quantity, discountPrice, plannedPrice } of rows) {
    const code = codes.get(products[productId]?.productGroupId ?? Number.NaN) ?? '';
    const cents = Math.round(100 * quantity * (discountPrice ?? plannedPrice));
    sums.set(code, (sums.get(code) ?? 0) + cents);
  }
  return [...sums].map(([code, amountCents]) => ({ code, amountCents }));
}

/** They come to what the room is charged: the largest takes what discounts of the whole bill and roundings leave. */
export function fitSalesSlots(groups: readonly SalesSlot[], slotCount: number, totalCents: number): SalesSlot[] {
  if (groups.length === 0) return [{ code: '', amountCents: totalCents }];
  const isTooMany = groups.length > slotCount;
  const own = isTooMany ? groups.slice(0, slotCount - 1) : groups;
  const rest = { code: HOTELLINX_OVERFLOW_SALES_CODE, amountCents: totalOf(groups.slice(own.length)) };
  const slots = isTooMany ? [...own, rest] : own;
  const largest = slots.reduce((best, slot) => (slot.amountCents > best.amountCents ? slot : best));
  const difference = totalCents - totalOf(slots);
  return slots.map((slot) => (slot === largest ? { ...slot, amountCents: slot.amountCents + difference } : slot));
}
