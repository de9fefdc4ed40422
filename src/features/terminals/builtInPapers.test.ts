/*
 * Checks on plain input, without a device or a store, that receipts take the shape a terminal
 * prints and that an error code becomes a text for the cashier. Both receipt converters get the
 * same token list, so their results can be compared.
 */
import { expect, test } from 'vitest';
import { translateError } from './ashburn/application';
import { parseReceiptToJsonString } from './nets/papers';
import { convertGoodReceiptArrayToString, cutReceiptRowToMaxLineChars } from './voicecom/papers';

const gap = (blanks: number): string => ' '.repeat(blanks);

// The paper is 32 characters wide. `Coffee`, 30 blanks and `4.50` make 40, so 8 blanks go and 22
// stay. The third line is 40 long too, but its gaps can give only 6, so the last 2 letters go.
test.each([
  ['one gap gives way', `Coffee${gap(30)}4.50`, `Coffee${gap(22)}4.50`],
  ['a gap keeps a blank', `2${gap(2)}xCheeseburger with fries${gap(6)}1.00`, `2 xCheeseburger with fries${gap(2)}1.00`],
  [
    'what is still too long loses its end',
    `${'a'.repeat(16)}${gap(5)}${'b'.repeat(8)}${gap(3)}${'c'.repeat(8)}`,
    `${'a'.repeat(16)} ${'b'.repeat(8)} ${'c'.repeat(6)}`,
  ],
  ['without gaps as well', 'd'.repeat(40), 'd'.repeat(32)],
])('a line fits onto the paper of the terminal: %s', (_how, line, fitting) => {
  expect(cutReceiptRowToMaxLineChars(line)).toBe(fitting);
});

test('terminals print the texts of a receipt, and of its commands what they know', () => {
  const receipt = ['{Font}', 'A', '{LF}', '{FCenter}', '{sFontB}', 'B', '{SPACE}', '1', '{LF}', 'C'];
  const rows = JSON.parse(parseReceiptToJsonString(receipt)).messageRows as { messageColumns: object[] }[];
  expect(rows.map(({ messageColumns }) => messageColumns[0])).toEqual([
    { message: 'A', fontSize: 21, alignment: 'LEFT', isBold: false },
    { message: 'B 1', fontSize: 18, alignment: 'CENTER', isBold: true },
  ]);
  // `C` has no `{LF}` after it, so it shows up in neither result.
  expect(convertGoodReceiptArrayToString(receipt)).toBe('A\nB 1\n');
});

test.each([
  ['INTERNAL_ERROR', 'no paper', /fault.*: no paper$/],
  ['UNEXP_ERROR', 'TIMEOUT', /did not answer in time/],
  ['SOMETHING', 'as it is', /^as it is$/],
])('the cashier reads what "%s" with "%s" means', (code, message, text) => {
  expect(translateError(code, message)).toMatch(text);
});
