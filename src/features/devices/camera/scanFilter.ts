import type { SeenCode } from '@/core/platform/barcodeCamera';

/** The code is still in sight: nobody scans the same thing twice so fast. */
const SAME_AFTER = 3000;
/** The camera moves on to the next one. */
const NEXT_AFTER = 1000;

/** A camera sees a code many times a second. Gives each one once, or nothing. */
export function createScanFilter(): (seen: SeenCode, isUpcAsEan: boolean) => string | null {
  let last = { code: '', at: Number.NEGATIVE_INFINITY };
  return ({ data, raw, type }, isUpcAsEan) => {
    if (!data) return null;
    const text = raw ?? data;
    const code = isUpcAsEan && type === 'upc_a' ? `0${text}` : text;
    const since = Date.now() - last.at;
    if (since < (code === last.code ? SAME_AFTER : NEXT_AFTER)) return null;
    last = { code, at: Date.now() };
    return code;
  };
}
