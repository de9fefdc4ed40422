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

function byShelf<T>(entries: Iterable<T>, codeOf: (entry: T) => string): Map<string, T[]> {
  const shelves = new Map<string, T[]>();
  for (const entry of entries) {
    const name = shelfOf(codeOf(entry));
    const shelf = shelves.get(name);
    if (shelf) shelf.push(entry);
    else shelves.set(name, [entry]);
  }
  return shelves;
}

export function withBarcodes(shelves: BarcodeShelves, loaded: Readonly<Record<string, Barcode>>): BarcodeShelves {
  const arrived = byShelf(Object.entries(loaded), ([code]) => code);
  if (arrived.size === 0) return shelves;
  const changed = Array.from(arrived, ([name, entries]) => [
    name,
    { ...ownEntry(shelves, name), ...Object.fromEntries(entries) },
  ]);
  return { ...shelves, ...Object.fromEntries(changed) };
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
