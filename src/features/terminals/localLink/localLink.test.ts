/*
 * Checks two conversions that need no terminal: a finished payment's status into a refusal with
 * the text the cashier reads, and receipt rows into the tokens a receipt printer takes.
 */
import { expect, test } from 'vitest';
import { terminalText } from '../messages';
import { convertPayntPaxReceiptToEscPos } from './receipts';
import type { Status } from './status';
import { resultOf } from './status';

test.each<{ status: Status; says: string }>([
  { status: { transactionResponse: '51' }, says: 'The card was declined (Insufficient funds)' },
  { status: { transactionResponse: 'M3' }, says: 'support. (Terminal closed)' },
  { status: { transactionResponse: 'A9' }, says: 'process the payment (Invalid Amount' },
  { status: { transactionResponse: 'T3' }, says: '(Duplicate transaction)' },
  { status: { transactionResponse: 'Q9' }, says: '(Unknown error)' },
  { status: { transactionResponse: '00' }, says: 'Check the terminal.' },
  { status: { transApproved: true, voided: true }, says: 'Payment cancelled' },
])('a payment that ended with $status has charged nothing: "$says"', ({ status, says }) => {
  // The 10 is the sum asked for; a refusal carries no money, so it doesn't show up in the answer.
  const answer = resultOf({ id: 1, ...status }, 10);
  expect(answer).toMatchObject({ outcome: 'refused' });
  expect(answer.outcome === 'refused' && terminalText(answer.why)).toContain(says);
});

test('the terminal lays its receipts out for 32 columns', () => {
  // "Total" and "12.00" take 10 of 32 columns, which leaves 22 blanks between them. "VISA" is
  // centred behind (32 - 4) / 2 = 14. Forty letters get no blanks and aren't cut.
  const receipt = [['Total', '12.00', '0', 'S', 'B'], [], ['VISA', '1', 'C', ''], ['x'.repeat(40), '9', 'R', 'U']];
  expect(convertPayntPaxReceiptToEscPos(receipt)).toEqual([
    '{FontB}',
    `Total${' '.repeat(22)}12.00`,
    '{LF}',
    '{LF}',
    '{sFont}',
    `${' '.repeat(14)}VISA`,
    '{LF}',
    '{HFontU}',
    'x'.repeat(40),
    '{LF}',
    '{fCut}',
  ]);
});
