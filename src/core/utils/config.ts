import { emptyObj } from '@/core/constants/empty';
import type { FeatureModule, PosConfigEntry } from '@/features/config/types';

const foundIn = new WeakMap<readonly PosConfigEntry[], Map<string, PosConfigEntry>>();

/** Asked for every product that is drawn, so each list remembers what was found in it. */
export function getPosConfig(list: readonly PosConfigEntry[], keyword: string): PosConfigEntry {
  let found = foundIn.get(list);
  if (!found) {
    found = new Map();
    foundIn.set(list, found);
  }
  const known = found.get(keyword);
  if (known) return known;
  const entry = list.find((candidate) => candidate.keyword === keyword) ?? emptyObj;
  found.set(keyword, entry);
  return entry;
}

export function getConfigCaseInsensitive(
  list: readonly PosConfigEntry[] | null | undefined,
  keyword: string | null | undefined,
): PosConfigEntry {
  if (!list || !keyword) return emptyObj;
  const wanted = keyword.toLowerCase();
  return list.find((entry) => (entry.keyword ?? '').toLowerCase() === wanted) ?? emptyObj;
}

export function getParameterCaseInsensitive<T = unknown>(
  record: Record<string, T> | null | undefined,
  name: string | null | undefined,
): T | undefined {
  if (!record || !name) return undefined;
  const wanted = name.toLowerCase();
  const key = Object.keys(record).find((candidate) => candidate.toLowerCase() === wanted);
  return key === undefined ? undefined : record[key];
}

export const getModule = (list: readonly FeatureModule[], moduleId: number): FeatureModule =>
  list.find((entry) => entry.moduleId === moduleId) ?? emptyObj;
