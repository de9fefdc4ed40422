/*
 * Makes one output element of all that stands in a block: a prefix that names the kind of code,
 * then its content. The content is either the tokens joined or a JSON text of names and values.
 * Where it comes out empty the block adds no element, so no empty code is printed.
 */
import { addPosLog } from '@/core/log/appLogger';
import type { Keywords } from './keywords';
import { keywordValue, textOf } from './keywords';
import { BARCODE_PRINT_PREFIX, isBraced, QR_PRINT_PREFIX } from './tokens';

/**
 * Texts stay as they are and a keyword without a value adds nothing: 'A' and '{no}' with 7 give
 * 'A7'.
 */
const joined = (tokens: readonly string[], keywords: Keywords): string =>
  tokens.map((token) => (isBraced(token) ? textOf(keywordValue(keywords, token)) : token)).join('');

/** Names and values in turn; null where a keyword has no value, and null for an odd number of tokens. */
export function recordOfPairs(tokens: readonly string[], keywords: Keywords): Record<string, string | null> | null {
  if (tokens.length % 2 !== 0) return null;
  // A name that comes twice keeps its first place and takes the last value.
  const pairs = new Map<string, string | null>();
  for (let at = 0; at < tokens.length; at += 2) {
    const [name, value] = [tokens[at] as string, tokens[at + 1] as string];
    // Values end up as texts, so 7 becomes "7" and 0 stays "0"; only an empty one turns into null.
    // Names are never looked up.
    pairs.set(name, isBraced(value) ? textOf(keywordValue(keywords, value)) || null : value);
  }
  return Object.fromEntries(pairs);
}

function jsonText(tokens: readonly string[], keywords: Keywords): string {
  try {
    const record = recordOfPairs(tokens, keywords);
    return record ? JSON.stringify(record) : '';
  } catch {
    // A failure costs the receipt its code, not the rest of the paper.
    void addPosLog('Failed to create qrJSON.');
    return '';
  }
}

const symbol = (prefix: string, text: string): string[] => (text ? [prefix + text] : []);

/** The blocks that print what stands in them as one code. */
export const symbolBlocks = {
  qr: (tokens: readonly string[], keywords: Keywords) => symbol(QR_PRINT_PREFIX, joined(tokens, keywords)),
  qrJSON: (tokens: readonly string[], keywords: Keywords) => symbol(QR_PRINT_PREFIX, jsonText(tokens, keywords)),
  customBarcode128: (tokens: readonly string[], keywords: Keywords) =>
    symbol(BARCODE_PRINT_PREFIX, joined(tokens, keywords)),
};
