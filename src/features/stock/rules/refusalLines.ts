import type { ApiMessage } from '@/core/api/types';
import type { LocalisedText } from '@/core/utils/apiTexts';
import { getApiErrorMessage } from '@/core/utils/apiTexts';
import { groupBy } from '@/core/utils/lists';
import type { Products } from '@/features/catalog/stateTypes';
import type { WriteOffRow } from '../types';

export interface Refusal {
  code?: string;
  messages?: (ApiMessage & { propertyName?: string })[];
}

interface Reader {
  languageCode?: string | null;
  rows: readonly WriteOffRow[];
  products: Products;
}

/** The back office names products by their numbers: the names follow in brackets. */
function withNames(text: string, { rows, products }: Reader): string {
  const numbers = new Set(text.match(/\d+/g)?.map(Number));
  const names = rows.flatMap(({ productId }) =>
    numbers.has(productId) ? (products[productId]?.productName ?? []) : [],
  );
  return names.length > 0 ? `${text} (${names.join(', ')})` : text;
}

/** One line for each thing that was refused, in the user's language. */
export function buildWriteOffErrorLines({ messages = [] }: Refusal, reader: Reader): string[] {
  const groups = groupBy(
    messages.filter((message) => message?.text),
    ({ errorCode, propertyName }) => JSON.stringify([errorCode, propertyName]),
  );
  return [...groups.values()].flatMap((group) => {
    const text = getApiErrorMessage(group as LocalisedText[], reader.languageCode ?? 'en');
    if (!text) return [];
    return group[0]?.errorCode?.toLowerCase().includes('product') ? withNames(text, reader) : text;
  });
}
