import { AxiosError, AxiosHeaders } from 'axios';
import { expect, it } from 'vitest';
import { mapActivationError } from './activationErrors';

const config = { headers: new AxiosHeaders() };

const refusal = (message: object) =>
  new AxiosError(
    'refused',
    'ERR_BAD_REQUEST',
    config,
    {},
    {
      status: 400,
      statusText: '',
      headers: {},
      config,
      data: { error: { messages: [message] } },
    },
  );

it.each([
  [refusal({ errorCode: 'CodeWasUSED', text: 'Sorry' }), { key: 'labels.auth.activationCodeUsed' }],
  [refusal({ text: 'This is an Invalid code' }), { key: 'labels.auth.activationCodeInvalid' }],
  [refusal({ errorCode: 'Expired', text: 'alreadyused' }), { key: 'labels.auth.activationCodeExpired' }],
  [refusal({ text: 'Alreadyused by another till' }), { key: 'labels.auth.activationCodeUsed' }],
  [refusal({ errorCode: 'X', text: 'Call your dealer' }), { text: 'Call your dealer' }],
  [refusal({}), { key: 'labels.auth.activationFailed' }],
  [new AxiosError('Network Error', 'ERR_NETWORK', config), { key: 'labels.auth.activationFailed' }],
])('tells why a code was refused (%#)', (error, reason) => {
  expect(mapActivationError(error)).toEqual(reason);
});
