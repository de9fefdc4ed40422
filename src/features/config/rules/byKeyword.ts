import type { ConfigByKeyword, PosConfigEntry } from '../types';

/** Entries without a keyword can't be asked for and fall away. */
export const byKeyword = (entries: readonly (PosConfigEntry | null)[] | null | undefined): ConfigByKeyword =>
  Object.fromEntries((entries ?? []).flatMap((entry) => (entry?.keyword ? [[entry.keyword, entry]] : [])));
