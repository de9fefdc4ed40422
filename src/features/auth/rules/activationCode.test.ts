import { expect, test } from 'vitest';
import { eraseBefore, parseActivationCode, typeIntoSegment } from './activationCode';

test.each([
  ['twelve digits', ['', '', ''], 1, '111122223333', ['1111', '2222', '3333'], 2],
  ['a code with its signs', ['9', '', ''], 0, '1111-2222-3333', ['1111', '2222', '3333'], 2],
  ['eight digits into the first box', ['', '', ''], 0, '1111 2222', ['1111', '2222', ''], 2],
  ['six digits into the middle', ['9999', '', ''], 1, '222233', ['9999', '2222', '33'], 2],
  ['six digits into the first box', ['', '', '7777'], 0, '111122', ['1111', '22', '7777'], 1],
  ['nine digits into the last box', ['9999', '8888', ''], 2, '333344445', ['9999', '8888', '3333'], 2],
  ['a fifth digit', ['1111', '2222', ''], 0, '11115', ['1111', '5', ''], 1],
  ['a fifth digit in the last box', ['', '', '3333'], 2, '33335', ['', '', '3333'], 2],
  ['letters and signs', ['', '', ''], 0, 'a1 .b2', ['12', '', ''], 0],
  ['the fourth digit', ['111', '', ''], 0, '1112', ['1112', '', ''], 1],
])('%s', (_what, held, box, text, segments, focus) => {
  expect(typeIntoSegment(held, box, text)).toEqual({ segments, focus });
});

test('Backspace goes on to the box before an empty one', () => {
  expect(eraseBefore(['1111', '2222', ''], 2)).toEqual({ segments: ['1111', '222', ''], focus: 1 });
  expect(eraseBefore(['', '', ''], 0)).toBeNull();
  expect(eraseBefore(['1111', '2', ''], 1)).toBeNull();
});

test.each([
  ['https://start.example/?code=111122223333&shop=7', '1111 2222 3333'],
  ['Your code: 1111 - 2222 - 3333.', '1111 2222 3333'],
  ['4740012345678', undefined],
  ['1111-2222', undefined],
])('a scanned "%s"', (text, code) => {
  expect(parseActivationCode(text)?.join(' ')).toBe(code);
});
