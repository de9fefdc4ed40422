import { deleteData, mergeUpdatedData } from '@/core/utils/lists';

export type KeyedLists<T> = Readonly<Record<string, readonly T[]>>;

const isEmpty = (lists: object | null | undefined): boolean => !lists || Object.keys(lists).length === 0;

/** Lays changed lists over the stored ones of the same name; the others stay as they are. */
export function updateDataArray<T extends object>(
  changed: KeyedLists<T> = {},
  stored: KeyedLists<T> = {},
  keyField: keyof T,
  sortField: keyof T | null = null,
): KeyedLists<T> {
  if (isEmpty(changed)) return stored;
  if (isEmpty(stored)) return changed;
  const merged: Record<string, readonly T[]> = { ...stored };
  for (const [name, list] of Object.entries(changed)) {
    merged[name] = mergeUpdatedData(list, Object.hasOwn(stored, name) ? stored[name] : [], keyField, sortField);
  }
  return merged;
}

export function removeKeysFromDataArray<T extends object>(
  stored: KeyedLists<T> = {},
  ids: readonly unknown[] = [],
  keyField: keyof T,
): KeyedLists<T> {
  if (isEmpty(stored) || ids.length === 0) return stored;
  return Object.fromEntries(Object.entries(stored).map(([name, list]) => [name, deleteData(list, ids, keyField)]));
}
