import type { Barcode, BarcodeShelves } from '../types';

/**
 * A chain has fifty thousand barcodes. In one record each change would copy them all, and each start join them again; so
 * they lie on some hundred shelves, and a change touches its own.
 */
const shelfOf = (code: string): string => code.slice(-2);

const ownEntry = <T>(record: Readonly<Record<string, T>>, key: string): T | undefined =>
  Object.hasOwn(record, key) ? record[key] : undefined;

export function findBarcode(shelves: BarcodeShelves, code: string): Barcode | undefined {
  const shelf = ownEntry(shelves, shelfOf(code));
  return shelf && ownEntry(shelf, code);
}

/** Every barcode with its text, for searches that look into them. */
export const allBarcodes = (shelves: BarcodeShelves): [code: string, barcode: Barcode][] =>
  Object.values(shelves).flatMap((shelf) => Object.entries(shelf));

export function withBarcodes(shelves: BarcodeShelves, loaded: Readonly<Record<string, Barcode>>): BarcodeShelves {
  const touched = new Map<string, Record<string, Barcode>>();
  for (const code of Object.keys(loaded)) {
    const name = shelfOf(code);
    let shelf = touched.get(name);
    if (!shelf) {
      // Without a prototype any text is a key like others, and filling it is faster.
      shelf = Object.assign(Object.create(null) as Record<string, Barcode>, ownEntry(shelves, name));
      touched.set(name, shelf);
    }
    shelf[code] = loaded[code] as Barcode;
  }
  return touched.size > 0 ? { ...shelves, ...Object.fromEntries(touched) } : shelves;
}

export function withoutBarcodes(shelves: BarcodeShelves, codes: readonly string[]): BarcodeShelves {
  const gone = new Set(codes.filter((code) => findBarcode(shelves, code)));
  if (gone.size === 0) return shelves;
  const touched = new Set(Array.from(gone, shelfOf));
  const kept = Object.entries(shelves).flatMap(([name, shelf]) => {
    if (!touched.has(name)) return [[name, shelf]];
    const entries = Object.entries(shelf).filter(([code]) => !gone.has(code));
    return entries.length > 0 ? [[name, Object.fromEntries(entries)]] : [];
  });
  return Object.fromEntries(kept);
}
