import type { AdData } from '../types';

/** Deleted media come as plain ids or as records that hold one. */
export function isAdGone(ad: AdData | null, keys: readonly unknown[] | null | undefined): boolean {
  if (!ad) return false;
  return (keys ?? []).some((key) => {
    const id = typeof key === 'object' && key !== null ? (key as { relationId?: unknown }).relationId : key;
    return id === ad.relationId;
  });
}
