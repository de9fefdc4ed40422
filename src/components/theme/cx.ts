import { cx as merge } from '@emotion/css';

const merged = new Map<string, string>();

/** Joins class names of `makeThemedStyles`: where two say something of the same property, the later one holds. */
export function cx(...classNames: (string | false | null | undefined)[]): string {
  const joined = classNames.filter(Boolean).join(' ');
  let name = merged.get(joined);
  if (name === undefined) {
    name = merge(joined);
    merged.set(joined, name);
  }
  return name;
}
