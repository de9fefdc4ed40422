/*
 * Builds requests from an ApiCall, sends them, and decides whether what came back counts as the
 * back office's answer. Doubtful results, such as a bare 404 to a question, cost a second request
 * that asks whether the office is there. Failures are thrown as axios errors, and one without a
 * response means that no answer came. Logging is left to the callers, which catch the error first.
 */
import type { AxiosRequestConfig } from 'axios';
import { isProduction } from '@/core/constants/environment';
import { addPosLog } from '@/core/log/appLogger';
import { addDeviceErrorLog } from '@/core/log/deviceLog';
import { maskSecrets } from '@/core/log/maskSecrets';
import { getApiBaseUrl } from './baseUrl';
import { apiError, errorCodeOf, failedInside, messageOf, noAnswer, statusOf } from './errors';
import { http } from './http';
import type { ApiAnswer, ApiCall } from './types';

const WITH_BODY = new Set(['post', 'put', 'delete']);
const CHECK_LIMIT = 10_000;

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
  // The call's options come last, so they win over whatever was set before them.
  return { method, headers, ...content, ...call.options };
}

/**
 * The client's readBody turns a blank body into an empty string, so that is the mark for no body.
 */
export const hasBody = (answer: ApiAnswer<unknown>): boolean => (answer.data as unknown) !== '';

const NO_CONTENT = 204;
const NOT_FOUND = 404;

/**
 * An explicit flag wins over the method: askFor sends a post that still counts as a question.
 */
const isQuestion = (call: ApiCall): boolean => call.isQuestion ?? !WITH_BODY.has((call.method ?? 'get').toLowerCase());

/**
 * Whether the back office itself says that there is no such thing. Somebody on the way may say that of everything; who
 * knows the version of its data is no stranger.
 */
async function isOfficeThere(call: ApiCall, token: string | null): Promise<boolean> {
  // This goes straight to the client, not through sendRequest, so a failed check can't start
  // another one.
  const check = { url: 'MaxRowVer', api: call.api, options: { timeout: CHECK_LIMIT, signal: call.options?.signal } };
  return http.request(requestOf(check, token)).then(
    ({ data }) => typeof data?.data === 'number',
    () => false,
  );
}

/** Resolves only with what the back office itself has said, and if that is no failure. */
export async function sendRequest<T>(call: ApiCall, token: string | null): Promise<ApiAnswer<T>> {
  const answer: ApiAnswer<T> = await http.request(requestOf(call, token)).catch(async (error) => {
    // A 404 to a write, or one with an error code, is passed on as it is.
    const isUnsure = statusOf(error) === NOT_FOUND && isQuestion(call) && !errorCodeOf(error);
    if (!isUnsure || (await isOfficeThere(call, token))) throw error;
    throw noAnswer('Somebody else finds nothing', error.config);
  });
  if (!hasBody(answer) && !call.isStatusEnough) {
    // The cheap conditions stand first, so the extra request is made just for a 204 to a question.
    // If the office is there, the caller gets null as data.
    const isNothingThere = answer.status === NO_CONTENT && isQuestion(call) && (await isOfficeThere(call, token));
    if (isNothingThere) return { ...answer, data: { data: null as T } };
    throw noAnswer(`${answer.status} without a body`, answer.config);
  }
  if (answer.data?.error) throw failedInside(answer);
  return answer;
}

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
