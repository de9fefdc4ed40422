import type { AxiosAdapter, AxiosResponseHeaders, InternalAxiosRequestConfig } from 'axios';
import axios from 'axios';
import { perStore } from '@/core/store/holder';
import { noAnswer } from './errors';

const transport = perStore((): { adapter: AxiosAdapter } => ({ adapter: axios.getAdapter(axios.defaults.adapter) }));

/**
 * A hotel's log-in page, a proxy or a moved server answers in the back office's place, with any status. Only JSON is the
 * back office's word; after anything else nobody knows whether the request has reached it.
 */
function readBody(
  this: InternalAxiosRequestConfig,
  body: unknown,
  headers: AxiosResponseHeaders,
  status?: number,
): unknown {
  if (typeof body !== 'string' || this.responseType) return body;
  if (!body.trim()) return '';
  try {
    return JSON.parse(body);
  } catch {
    throw noAnswer(`Somebody else answered: ${status} ${headers.get('content-type') ?? ''}`, this);
  }
}

/** Every request to the back office leaves through this client. */
export const http = axios.create({
  adapter: (config) => transport().adapter(config),
  transformResponse: readBody,
});

/** A simulation answers this till's requests itself. */
export function setTransport(adapter: AxiosAdapter): void {
  transport().adapter = adapter;
}
