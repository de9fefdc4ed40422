import { expect, test } from 'vitest';
import { dequeue } from './queue';
import type { QueuedAction } from './types';

const request = { url: 'somewhere', method: 'post' };
const reload = { isDataReload: true };
const sale = { invoiceSubmit: true, invoiceNo: 7 };

test.each<[string, string, number, number | null, 'stays' | 'goes', object?]>([
  ['a sale without an answer', 'Invoice/ADD_TO_QUEUE', 50, null, 'stays'],
  ['a sale that the back office fails over', 'Invoice/ADD_TO_QUEUE', 50, 500, 'stays'],
  ['a sale that somebody else is just writing', 'Invoice/ADD_TO_QUEUE', 50, 409, 'stays'],
  ['money that went back to a card, the same', 'Payment/REVERSE_REQUEST', 0, 409, 'stays'],
  ['a void that comes too late', 'Invoice/VOID_INVOICE_REQUEST', 0, 409, 'goes'],
  ['a write that is there already', 'SET_INVOICE_ATTRIBUTES', 0, 409, 'goes'],
  ['a sale with an error in a good answer', 'Invoice/ADD_TO_QUEUE', 50, 200, 'stays', sale],
  ['money for a card that somebody else is using', 'POST_CLIENT_CARD_INCREASE_BALANCE', 0, 409, 'stays'],
  ['a request with an error in a good answer', 'POST_CLIENT_CARD_INCREASE_BALANCE', 2, 200, 'goes'],
  ['a bad request, the second time', 'SET_INVOICE_ATTRIBUTES', 1, 400, 'stays'],
  ['a bad request, the third time', 'SET_INVOICE_ATTRIBUTES', 2, 400, 'goes'],
  ['a kitchen order, the second time', 'SEND_TO_KDS_REQUEST', 1, 500, 'stays'],
  ['a kitchen order, the third time', 'SEND_TO_KDS_REQUEST', 2, 500, 'goes'],
  ['a kitchen order without an answer', 'SEND_TO_KDS_REQUEST', 9, null, 'stays'],
  ['a bill for another cashpoint, the fourth time', 'Invoice/SEND_INVOICE_TO_SHARED_SPACE_REQUEST', 3, 503, 'stays'],
  ['a bill for another cashpoint, the fifth time', 'Invoice/SEND_INVOICE_TO_SHARED_SPACE_REQUEST', 4, 503, 'goes'],
  ['a course, the fifth time', 'SEND_MEAL_COURSE', 4, 503, 'stays'],
  ['a course, the sixth time', 'SEND_MEAL_COURSE', 5, 503, 'goes'],
  ['a reload that was refused', 'DATA_RELOAD', 0, 500, 'goes', reload],
  ['a reload without an answer', 'DATA_RELOAD', 5, null, 'stays', reload],
])('%s: %s after %i failures, answered %s, %s', (_, type, retries, status, fate, effect = request) => {
  const entry = { type, retries, meta: { transaction: 4, offline: { effect } } } as unknown as QueuedAction;
  const other = { type, meta: { transaction: 5, offline: { effect } } } as unknown as QueuedAction;
  const payload = status ? { response: { status } } : new Error('Network Error');
  const meta = { completed: true, success: false, offlineAction: entry };
  const left = dequeue([entry, other], { type: 'Offline/DEFAULT_ROLLBACK', payload, meta });
  expect(left).toEqual(fate === 'goes' ? [other] : [other, { ...entry, retries: retries + 1 }]);
});
