import { getQueryStringFromObject } from '@/core/utils/lists';
import { communicate } from './communicate';
import { hasBody } from './request';
import type { ApiCall } from './types';

/**
 * What a GET answers, without its wrapping: null where there is nothing. Query values go out as they are: encode what people
 * typed.
 */
export async function fetchData<T>(
  url: string,
  query: Record<string, unknown> = {},
  version?: string,
  options?: ApiCall['options'],
): Promise<T> {
  const answer = await communicate<T>({ url, version, getParams: getQueryStringFromObject(query), options });
  return answer.data.data;
}

/** The same for a question that needs a body. */
export async function askFor<T>(url: string, data: unknown): Promise<T | null> {
  const answer = await communicate<T | null>({ url, method: 'post', data, isQuestion: true });
  return answer.data.data ?? null;
}

type WritingMethod = 'post' | 'put' | 'delete';

/** What a request with a body answers, without its wrapping. */
export async function sendData<T>(
  method: WritingMethod,
  url: string,
  data?: unknown,
  options?: ApiCall['options'],
): Promise<T> {
  const answer = await communicate<T>({ url, method, data, options });
  return answer.data.data;
}

/** The same where the success of the call is the answer, and there may be no more to say. */
export async function sendForAny<T>(
  method: WritingMethod,
  url: string,
  data?: unknown,
  options?: ApiCall['options'],
): Promise<T | null> {
  const answer = await communicate<T | null>({ url, method, data, options, isStatusEnough: true });
  return hasBody(answer) ? (answer.data.data ?? null) : null;
}

/** A write of which only the status is read. False when the answer said nothing more: a proxy can do as much. */
export async function sendWrite(
  method: WritingMethod,
  url: string,
  data?: unknown,
  options?: ApiCall['options'],
): Promise<boolean> {
  return hasBody(await communicate({ url, method, data, options, isStatusEnough: true }));
}
