import type { AxiosRequestConfig } from 'axios';
import { isProduction } from '@/core/constants/environment';
import { addPosLog } from '@/core/log/appLogger';
import { addDeviceErrorLog } from '@/core/log/deviceLog';
import { maskSecrets } from '@/core/log/maskSecrets';
import { getApiBaseUrl } from './baseUrl';
import { apiError, messageOf, statusOf } from './errors';
import { http } from './http';
import type { ApiAnswer, ApiCall } from './types';

const WITH_BODY = new Set(['post', 'put', 'delete']);

export function requestOf(call: ApiCall, token: string | null): AxiosRequestConfig {
  const method = (call.method ?? 'get').toLowerCase();
  const address = `${call.api ?? getApiBaseUrl()}${call.version ? `${call.version}/` : ''}${call.url}`;
  const headers = {
    Accept: 'application/json',
    'Content-Type': 'application/json',
    ...(token ? { Authorization: `Bearer ${token}` } : {}),
  };
  const content = WITH_BODY.has(method)
    ? { url: address, data: call.data ?? {} }
    : { url: address + (call.getParams ?? ''), responseType: call.responseType };
  return { method, headers, ...content, ...call.options };
}

export const sendRequest = <T>(call: ApiCall, token: string | null): Promise<ApiAnswer<T>> =>
  http.request(requestOf(call, token));

/** Support reads these lines, so they say everything but what opens a door. */
export function logFailure(call: ApiCall, error: unknown): void {
  if (call.disableLogging || !isProduction()) return;
  const failed = apiError(error);
  const record = {
    method: call.method ?? '',
    data: call.data ?? '',
    getData: call.getParams ?? '',
    response: failed?.response?.data ?? '',
    responseStatus: statusOf(error) ?? '',
    message: messageOf(error),
    code: failed?.code ?? '',
  };
  const text = JSON.stringify(maskSecrets(record));
  void addPosLog(`communicate received an API error (URL=${maskSecrets(call.url)}: ${JSON.stringify(text)}`);
  addDeviceErrorLog(call.url, 0, text);
}
