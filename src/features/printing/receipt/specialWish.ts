import type { InvoiceRow } from '@/features/invoice/types';
import type { OutputList } from '../layout/tokens';
import { LINE_FEED, printableLine } from '../layout/tokens';

type Wishing = Pick<InvoiceRow, 'specialWish'>;

/** A guest on the web may have written several lines as one wish. */
export const wishLines = ({ specialWish }: Wishing): string[] =>
  (specialWish ?? []).flatMap((wish) => wish?.split(/[\r\n]+/) ?? []).filter((line) => line.trim());

/** Each on a line of its own, with the mark that tells it from a dish; an empty text without any. */
export function getRowSpecialWishForPrinter(row: Wishing): OutputList | '' {
  const lines = wishLines(row);
  return lines.length === 0 ? '' : lines.flatMap((line) => [`- ${printableLine(line)}`, LINE_FEED]);
}
