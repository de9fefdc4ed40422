/*
 * Checks which words errorText picks for four kinds of failure: no response, a response without a
 * usable message, one with a message, and a plain Error.
 */
import type { AxiosResponse, InternalAxiosRequestConfig } from 'axios';
import { AxiosError } from 'axios';
import { expect, test } from 'vitest';
import { errorText } from './errorText';

const config = {} as InternalAxiosRequestConfig;
/**
 * The response is cast from data alone, which suffices as long as errorText reads nothing else of
 * it.
 */
const answered = (data: unknown) =>
  new AxiosError('Request failed with status code 500', 'ERR_BAD_RESPONSE', config, null, { data } as AxiosResponse);

test.each([
  ['no answer', new AxiosError('Network Error', 'ERR_NETWORK', config), 'No network connection'],
  ['an answer without words', answered('<html>'), 'The back office answered with an error'],
  ['a refusal', answered({ error: { messages: [{ text: 'Invoice 5 is closed' }] } }), 'Invoice 5 is closed'],
  ['an error of our own', new Error('No terminal'), 'No terminal'],
])('tells the user of %s', (_, error, text) => {
  expect(errorText(error)).toBe(text);
});
