import { dequal } from 'dequal/lite';

/**
 * For lists that the back office always sends in full: what is the same as before stays the same record, so that nobody
 * draws it again or writes it to the disk.
 */
export function keepEqual<V>(before: Readonly<Record<string, V>>, received: Readonly<Record<string, V>>) {
  let isSame = Object.keys(before).length === Object.keys(received).length;
  const kept = Object.entries(received).map(([key, value]): [string, V] => {
    const earlier = Object.hasOwn(before, key) ? before[key] : undefined;
    if (earlier !== undefined && dequal(earlier, value)) return [key, earlier];
    isSame = false;
    return [key, value];
  });
  return isSame ? before : Object.fromEntries(kept);
}
