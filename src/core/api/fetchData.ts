import { getQueryStringFromObject } from '@/core/utils/lists';
import { communicate } from './communicate';
import type { ApiCall } from './types';

/** What a GET answers, without its wrapping. Query values go out as they are: encode what people typed. */
export async function fetchData<T>(url: string, query: Record<string, unknown> = {}, version?: string): Promise<T> {
  const answer = await communicate<T>({ url, version, getParams: getQueryStringFromObject(query) });
  return answer.data.data;
}

/** What a request with a body answers, without its wrapping. */
export async function sendData<T = unknown>(
  method: 'post' | 'put' | 'delete',
  url: string,
  data?: unknown,
  options?: ApiCall['options'],
): Promise<T> {
  const answer = await communicate<T>({ url, method, data, options });
  return answer.data.data;
}
