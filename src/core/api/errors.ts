import type { InternalAxiosRequestConfig } from 'axios';
import { AxiosError, isAxiosError, isCancel } from 'axios';
import type { ApiAnswer, ApiBody } from './types';

/** As if the line had broken. */
export const noAnswer = (message: string, config: InternalAxiosRequestConfig): AxiosError =>
  new AxiosError(message, AxiosError.ERR_BAD_RESPONSE, config);

/** The back office says in its answer what went wrong, though the status is one of success. */
export const failedInside = (answer: ApiAnswer<unknown>): AxiosError =>
  new AxiosError('The answer tells of an error', AxiosError.ERR_BAD_RESPONSE, answer.config, answer.request, answer);

/** The request's failure as the HTTP client tells it; nothing for an error of our own. */
export const apiError = (error: unknown): AxiosError<Partial<ApiBody<unknown>>> | undefined =>
  isAxiosError(error) ? error : undefined;

/** Nothing when no answer came: the back office may or may not have done what was asked. */
export const statusOf = (error: unknown): number | undefined => apiError(error)?.response?.status;

/** The name that the back office has for what went wrong. */
export const errorCodeOf = (error: unknown): string | undefined =>
  apiError(error)?.response?.data?.error?.messages?.[0]?.errorCode;

/** We ended the request ourselves. */
export const wasAborted = (error: unknown): boolean => isCancel(error);

/** The back office said no: nothing of it is stored. After any other failure it may have done what was asked. */
export const wasRefused = (error: unknown): boolean => {
  const status = statusOf(error);
  return status !== undefined && status >= 400 && status < 500;
};

/**
 * The same for what the back office does by itself: there, an error in an answer of success is a no as well. What it passes
 * on from a card terminal may be about a card that was charged.
 */
export const officeSaidNo = (error: unknown): boolean => (statusOf(error) ?? 500) < 500;

/** It has read what was sent and won't take it. The same stays as wrong the next time; anything else may be taken. */
export const wasTurnedDown = (error: unknown): boolean => [200, 400].includes(statusOf(error) ?? 0);

/** The same refusal by another number, as that decides whether it goes again. */
export function withStatus(error: unknown, status: number): unknown {
  const { message, config, request, response } = apiError(error) ?? {};
  return response
    ? new AxiosError(message, AxiosError.ERR_BAD_REQUEST, config, request, { ...response, status })
    : error;
}

export const messageOf = (error: unknown): string => (error instanceof Error ? error.message : String(error ?? ''));
