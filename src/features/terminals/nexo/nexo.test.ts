/*
 * Checks how terminal answers are unpacked, which words a refusal shows, and how a till's line is
 * split for the terminal's printer. The real translations are used, so a changed English text
 * fails these tests too.
 */
import { expect, test } from 'vitest';
import { parsePaymentOutcome, refusalOf } from './answers';
import { decodeAdyenSDKTransactionResponse, parseAdditionalResponse } from './packedTexts';
import { convertReceiptForAdyenApi } from './receipts';

/**
 * The base64url alphabet has "-" and "_" and no padding, so decoding must restore the usual signs.
 */
const pack = (value: object): string => Buffer.from(JSON.stringify(value)).toString('base64url');

test('what terminals say beside their result is read in all its wrappings', () => {
  // The plus signs become blanks before the escapes are decoded, so "%2B" survives as "+". A pair
  // without "=" or without a name is dropped, while an empty value stays.
  expect(parseAdditionalResponse('message=CARD+DECLINED%2B&empty=&lost&=x')).toEqual({
    message: 'CARD DECLINED+',
    empty: '',
  });
  // In UTF-8 the "?" ends a group of three bytes and its low six bits are 63, which is written
  // "_": the case tests the second alphabet along with a letter outside ASCII.
  expect(parseAdditionalResponse(pack({ message: 'Külm?>' }))).toEqual({ message: 'Külm?>' });
  expect(decodeAdyenSDKTransactionResponse(pack({ SaleToPOIResponse: {} }))).toEqual({ SaleToPOIResponse: {} });
  // The blank fits neither JSON nor base64.
  expect(decodeAdyenSDKTransactionResponse('no message')).toBeNull();
});

// In turn: a known bank code beats the reason, an unknown message gives way to the reason, and no
// details lead to the general text.
test.each([
  { more: 'acquirerResponseCode=NOT_ENOUGH_BALANCE&refusalReason=51', says: 'There is not enough money on the card' },
  { more: 'message=X1&refusalReason=Ask+your+bank', says: 'Ask your bank' },
  { more: '', says: 'The payment was declined' },
])('a refused card says "$says"', ({ more: AdditionalResponse, says }) => {
  const response = { Response: { Result: 'Failure' as const, ErrorCondition: 'Refusal', AdditionalResponse } };
  expect(parsePaymentOutcome({ response, serviceId: '1', asked: 10 })).toEqual({ outcome: 'refused', why: says });
});

test.each([
  { more: 'message=CARD_EXPIRED', says: 'The card has expired' },
  { more: 'message=No+card+was+read', says: 'No card was read' },
  { more: '', says: 'The terminal gave an unexpected answer. Check whether the card was charged.' },
])('a terminal that did nothing says "$says"', ({ more: AdditionalResponse, says }) => {
  const refusal = refusalOf({ Result: 'Failure', AdditionalResponse }, 'labels.hardware.adyenError.UnknownResponse');
  expect(refusal.message).toBe(says);
});

test('a line in two fonts reaches the printer of the terminal in two pieces', () => {
  // The opening font token makes no piece, as no text precedes it.
  const line = ['{FontB}', 'TOTAL', '{Font}', '10.00', '{LF}', 'never printed'];
  expect(convertReceiptForAdyenApi(line)).toEqual([
    { Text: 'TOTAL', CharacterStyle: 'Bold', Alignment: 'Left', EndOfLineFlag: false },
    { Text: '10.00', CharacterStyle: 'Normal', Alignment: 'Left', EndOfLineFlag: true },
  ]);
});
