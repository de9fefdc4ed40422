import { expect, test } from 'vitest';
import { byActionWord } from './byActionWord';

const handle = byActionWord<number>({ insert: (count) => ({ type: 'CONNECTED_SOCKETS', count }) });
const PROBLEM = { type: 'Socket/Problem' };

test.each([
  ['the word in any letters', { action: 'InSerT', content: 3 }, { type: 'CONNECTED_SOCKETS', count: 3 }],
  ['0, which is a content', { action: 'insert', content: 0 }, { type: 'CONNECTED_SOCKETS', count: 0 }],
  ['an empty list', { action: 'insert', content: [] }, PROBLEM],
  ['no content', { action: 'insert' }, PROBLEM],
  ['an unknown word', { action: 'constructor', content: 3 }, PROBLEM],
  ['no word', { content: 3 }, null],
])('a message with %s', (_case, message, action) => {
  expect(handle(message)).toEqual(action);
});
