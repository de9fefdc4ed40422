/*
 * Finds configuration entries, parameters and modules, with a fallback in place of an error when
 * nothing fits. Names match whatever their case, and the first match wins.
 */
import { emptyObj } from '@/core/constants/empty';
import type { FeatureModule, PosConfigEntry } from '@/features/config/types';

export function getConfigCaseInsensitive(
  list: readonly PosConfigEntry[] | null | undefined,
  keyword: string | null | undefined,
): PosConfigEntry {
  if (!list || !keyword) return emptyObj;
  const wanted = keyword.toLowerCase();
  // An entry without a keyword is compared as '', which `wanted` can't be, as an empty keyword has
  // returned above.
  return list.find((entry) => (entry.keyword ?? '').toLowerCase() === wanted) ?? emptyObj;
}

export function getParameterCaseInsensitive<T = unknown>(
  record: Record<string, T> | null | undefined,
  name: string | null | undefined,
): T | undefined {
  if (!record || !name) return undefined;
  const wanted = name.toLowerCase();
  // Only the record's own keys are looked at, so a name such as "constructor" finds nothing
  // inherited.
  const key = Object.keys(record).find((candidate) => candidate.toLowerCase() === wanted);
  return key === undefined ? undefined : record[key];
}

export const getModule = (list: readonly FeatureModule[], moduleId: number): FeatureModule =>
  list.find((entry) => entry.moduleId === moduleId) ?? emptyObj;
