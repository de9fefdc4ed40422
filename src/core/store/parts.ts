/**
 * How a long field is cut into entries on the disk, so that a change writes what it touches and no more. Equal parts are
 * known by identity.
 */
export interface Parts<V> {
  /** Names each part that differs; one that is gone has no content. */
  compare(before: V | undefined, after: V, changed: (name: string, content?: unknown) => void): void;
  /** Makes of one part what `join` is given of it. */
  take?(kept: unknown): unknown;
  join(parts: ReadonlyMap<string, unknown>): V;
}

type Fields = Record<string, unknown>;
const ownValue = (record: Fields, key: string): unknown => (Object.hasOwn(record, key) ? record[key] : undefined);

type Keyed = readonly (readonly [key: string, value: unknown])[];

/**
 * The keys that came, went or got another value. Reading all keys at once and each value once is what keeps this under
 * a fifth of a millisecond for a thousand bills.
 */
function changedKeys(before: Fields, after: Fields): string[] {
  const changed: string[] = [];
  let known = 0;
  for (const key of Object.keys(after)) {
    const earlier = ownValue(before, key);
    if (earlier !== undefined) known += 1;
    if (earlier !== after[key]) changed.push(key);
  }
  const earlierKeys = Object.keys(before);
  if (earlierKeys.length > known) changed.push(...earlierKeys.filter((key) => !Object.hasOwn(after, key)));
  return changed;
}

/** For records that change one by one, such as bills: an entry each. */
export const oneByOne: Parts<object> = {
  compare(before = {}, after, changed) {
    for (const key of changedKeys(before as Fields, after as Fields)) changed(key, ownValue(after as Fields, key));
  },
  join: (parts) => Object.fromEntries(parts),
};

/** The same for maps by number, whose values the disk holds in a form of its own. */
export const mapByNumber = <V>(
  toDisk: (value: V) => unknown,
  fromDisk: (kept: unknown) => V,
): Parts<ReadonlyMap<number, V>> => ({
  compare(before = new Map(), after, changed) {
    for (const [key, value] of after) if (before.get(key) !== value) changed(String(key), toDisk(value));
    for (const key of before.keys()) if (!after.has(key)) changed(String(key));
  },
  take: fromDisk,
  join: (parts) => new Map([...parts].map(([key, value]) => [Number(key), value as V])),
});

const BLOCKS = 64;

/** Spreads any keys evenly, and each key always comes to the same block. */
function blockOf(key: string): string {
  let sum = 0;
  for (let at = 0; at < key.length; at += 1) sum = (sum * 31 + key.charCodeAt(at)) % 1_000_003;
  return String(sum % BLOCKS);
}

/** For long records that come in loads, such as products by id: a few hundred to an entry. */
export const recordInBlocks: Parts<object> = {
  compare(before = {}, after, changed) {
    const touched = new Map<string, [string, unknown][]>();
    for (const key of changedKeys(before as Fields, after as Fields)) touched.set(blockOf(key), []);
    if (touched.size === 0) return;
    for (const [key, value] of Object.entries(after)) touched.get(blockOf(key))?.push([key, value]);
    for (const [name, content] of touched) changed(name, content.length > 0 ? content : undefined);
  },
  join: (parts) => Object.fromEntries([...(parts.values() as Iterable<Keyed>)].flat()),
};

const LIST_BLOCK = 500;

/** For long lists that grow at their end. */
export const listInBlocks: Parts<readonly unknown[]> = {
  compare(before = [], after, changed) {
    for (let from = 0; from < Math.max(before.length, after.length); from += LIST_BLOCK) {
      const name = String(from / LIST_BLOCK);
      const until = Math.min(from + LIST_BLOCK, Math.max(before.length, after.length));
      if (from >= after.length) changed(name);
      else if (!sameItems(before, after, from, until)) changed(name, after.slice(from, until));
    }
  },
  join: (parts) => [...parts.keys()].sort((a, b) => Number(a) - Number(b)).flatMap((name) => parts.get(name) ?? []),
};

function sameItems(before: readonly unknown[], after: readonly unknown[], from: number, until: number): boolean {
  for (let at = from; at < until; at += 1) if (before[at] !== after[at]) return false;
  return true;
}

const ORDER = 'order';

/** For queues, which lose items at any place: an entry an item, by a number of its own, and their order. */
export const queueByNumber = <T>(numberOf: (item: T) => number): Parts<readonly T[]> => ({
  compare(before = [], after, changed) {
    const gone = new Map(before.map((item) => [numberOf(item), item]));
    for (const item of after) {
      const number = numberOf(item);
      if (gone.get(number) !== item) changed(String(number), item);
      gone.delete(number);
    }
    for (const number of gone.keys()) changed(String(number));
    changed(ORDER, after.map(numberOf));
  },
  /** What the order doesn't name was queued all the same: it goes behind the others. */
  join(parts) {
    const order = (parts.get(ORDER) ?? []) as number[];
    const rest = [...parts.keys()].filter((name) => name !== ORDER).map(Number);
    const numbers = new Set([...order, ...rest.sort((a, b) => a - b)]);
    return [...numbers].flatMap((number) => (parts.get(String(number)) as T | undefined) ?? []);
  },
});
