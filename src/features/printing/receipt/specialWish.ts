import type { InvoiceRow } from '@/features/invoice/types';
import type { OutputList } from '../layout/tokens';
import { LINE_FEED, printableText } from '../layout/tokens';

/** Each wish on a line of its own; an empty text without any. */
export function getRowSpecialWishForPrinter({ specialWish }: Pick<InvoiceRow, 'specialWish'>): OutputList | '' {
  const wishes = (specialWish ?? []).filter((wish) => wish?.trim());
  return wishes.length === 0 ? '' : wishes.flatMap((wish) => [`- ${printableText(wish)}`, LINE_FEED]);
}
