import { communicate } from '@/core/api/communicate';
import type { ApiAnswer } from '@/core/api/types';
import { listOf } from '@/core/data/records';
import { getQueryStringFromObject } from '@/core/utils/lists';
import type { PosConfigEntry } from '../types';

export const settings = listOf<PosConfigEntry>({ keyword: 'string' });

/**
 * Settings of one section of the back office's configuration. The path's names are joined by "%26%26": two ampersands
 * that the query would otherwise be split at.
 */
const loadConfigFromPathRequest = (path: string, ids: readonly string[]): Promise<ApiAnswer<PosConfigEntry[] | null>> =>
  communicate({ url: 'Config/FromPath', getParams: getQueryStringFromObject({ path, ids }) });

export async function fetchSection(path: string, ids: readonly string[]): Promise<PosConfigEntry[]> {
  const answer = await loadConfigFromPathRequest(path, ids);
  return settings(answer.data.data, path);
}
