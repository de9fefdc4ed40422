/**
 * For slices that hold many records by number, such as bills: copying a map of a thousand takes a twentieth of a
 * millisecond, a record with such keys four times as long. The same map comes back when nothing changes.
 */
export const mapWith = <K, V>(map: ReadonlyMap<K, V>, key: K, value: V): ReadonlyMap<K, V> =>
  map.get(key) === value ? map : new Map(map).set(key, value);

export function mapWithout<K, V>(map: ReadonlyMap<K, V>, keys: readonly K[]): ReadonlyMap<K, V> {
  const gone = keys.filter((key) => map.has(key));
  if (gone.length === 0) return map;
  const left = new Map(map);
  for (const key of gone) left.delete(key);
  return left;
}
