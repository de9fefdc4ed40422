import { emptyObj } from '@/core/constants/empty';

type Key = string | number;
type Keyed = Record<Key, unknown>;

/** A record without a prototype: keys come from outside, and "constructor" is a barcode like any other. */
const bareRecord = <T>(): Record<Key, T> => Object.create(null);

/** What is missing counts as nothing of its kind. Compared as it is, it would equal everything and upset the order of the rest. */
const valueBeside = (value: unknown, other: unknown): unknown => value ?? (typeof other === 'string' ? '' : 0);

/** For `sort`: the smaller comes first, whatever the language. */
export function compare(a: unknown, b: unknown): number {
  const left = valueBeside(a, b) as string;
  const right = valueBeside(b, a) as string;
  if (left === right) return 0;
  return left < right ? -1 : left > right ? 1 : 0;
}

export function sortBy<T extends object>(list: readonly T[], field: keyof T, caseSensitive = true): T[] {
  const rankOf = (item: T): unknown => {
    const value = item[field];
    return caseSensitive || typeof value !== 'string' ? value : value.toUpperCase();
  };
  return [...list].sort((a, b) => compare(rankOf(a), rankOf(b)));
}

export const sortBySelectionOrder = <T extends { selectionOrder?: number | null }>(list: readonly T[]): T[] =>
  sortBy(list, 'selectionOrder');

export const sortBySortOrder = <T extends { sortOrder?: number | null }>(list: readonly T[]): T[] =>
  sortBy(list, 'sortOrder');

/** The items by a key of each, the groups in the order in which their keys first come. */
export function groupBy<K, T>(items: readonly T[], keyOf: (item: T) => K): Map<K, T[]> {
  const groups = new Map<K, T[]>();
  for (const item of items) {
    const key = keyOf(item);
    const group = groups.get(key);
    if (group) group.push(item);
    else groups.set(key, [item]);
  }
  return groups;
}

export function objectFromList<T extends object>(list: readonly T[], keyField: keyof T): Record<Key, T> {
  const record = bareRecord<T>();
  for (const item of list) record[item[keyField] as Key] = item;
  return record;
}

type Merge<T> = (changed: T, stored: T | undefined) => T;

function mergeByKey<T extends object>(
  changed: readonly T[] | null | undefined,
  stored: readonly T[] | null | undefined,
  keyField: keyof T,
  sortField: keyof T | null | undefined,
  caseSensitive: boolean,
  merge: Merge<T>,
): T[] {
  if (!changed?.length) return (stored ?? []) as T[];
  if (!stored?.length) return changed as T[];
  const record = objectFromList(stored, keyField);
  for (const item of changed) record[item[keyField] as Key] = merge(item, record[item[keyField] as Key]);
  const merged = Object.values(record);
  return sortField ? sortBy(merged, sortField, caseSensitive) : merged;
}

/**
 * Lays a list from the back office over the stored one: the same key is replaced, new ones join. Whole-number keys come
 * out in ascending order, the others behind them as they came in.
 */
export function mergeUpdatedData<T extends object>(
  changed: readonly T[] | null | undefined,
  stored: readonly T[] | null | undefined,
  keyField: keyof T,
  sortField?: keyof T | null,
  caseSensitive = true,
): T[] {
  return mergeByKey(changed, stored, keyField, sortField, caseSensitive, (item) => item);
}

const isRecord = (value: unknown): value is Keyed =>
  typeof value === 'object' && value !== null && !Array.isArray(value) && !(value instanceof Date);

function mergeDeep<T>(changed: T, stored: unknown): T {
  if (!isRecord(changed) || !isRecord(stored)) return changed;
  const merged: Keyed = { ...stored };
  for (const key of Object.keys(changed)) {
    merged[key] = Object.hasOwn(stored, key) ? mergeDeep(changed[key], stored[key]) : changed[key];
  }
  return merged as T;
}

/** As `mergeUpdatedData`, but a changed item is laid over the stored one field by field, nested records too. */
export function mergeUpdatedDataDeep<T extends object>(
  changed: readonly T[] | null | undefined,
  stored: readonly T[] | null | undefined,
  keyField: keyof T,
  sortField?: keyof T | null,
  caseSensitive = true,
): T[] {
  return mergeByKey(changed, stored, keyField, sortField, caseSensitive, mergeDeep);
}

export function mergeUpdatedObject<T extends object>(changed: T | null | undefined, stored: T | null | undefined): T {
  if (!changed || Object.keys(changed).length === 0) return (stored ?? changed ?? emptyObj) as T;
  if (!stored || Object.keys(stored).length === 0) return changed;
  return { ...stored, ...changed };
}

export const mergeRightPartial = <A extends object, B extends object>(a: A, b: B): A & B => ({ ...a, ...b });

export function deleteData<T extends object>(list: readonly T[], ids: readonly unknown[], keyField: keyof T): T[] {
  const gone = new Set(ids);
  const kept = list.filter((item) => !gone.has(item[keyField]));
  return kept.length === list.length ? (list as T[]) : kept;
}

export function removeKeys<T extends object>(record: T | null | undefined, keys: readonly Key[] = []): T {
  if (!record) return emptyObj as T;
  const present = keys.filter((key) => Object.hasOwn(record, key));
  if (present.length === 0) return record;
  const kept = { ...record } as Keyed;
  for (const key of present) delete kept[key];
  return kept as T;
}

export function handleProductAttributesDelete<A extends { attributeId: number }>(
  attributes: Readonly<Record<Key, readonly A[]>> | null | undefined,
  keys: readonly { attributeId: number; productId: Key }[] | null | undefined,
): Readonly<Record<Key, readonly A[]>> {
  if (!attributes) return emptyObj;
  let result = attributes;
  for (const { attributeId, productId } of keys ?? []) {
    const list = Object.hasOwn(result, productId) ? result[productId] : undefined;
    if (!list?.some((attribute) => attribute.attributeId === attributeId)) continue;
    result = { ...result, [productId]: list.filter((attribute) => attribute.attributeId !== attributeId) };
  }
  return result;
}

/** Values are written as they are: callers encode what people typed. */
export function getQueryStringFromObject(record: Record<string, unknown>): string {
  const pairs = Object.entries(record).map(([key, value]) => `${key}=${value}`);
  return pairs.length ? `?${pairs.join('&')}` : '';
}
