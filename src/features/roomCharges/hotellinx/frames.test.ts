/*
 * Pins the fixed-width frames, the reading of answers, the transaction ids and the split of a sum
 * over sales codes. The functions under test get clock and chance as arguments, so their results
 * can be written down beforehand. Requests are varied from one `enquiry`, and answers come from
 * one builder whose defaults make a valid frame.
 */
import { expect, test } from 'vitest';
import type { PostingRequest } from './frames';
import {
  buildPostingRequest,
  createHotellinxTransactionId,
  formatHotellinxAmount,
  HOTELLINX_LAYOUT,
  parsePostingAnswer,
} from './frames';
import { fitSalesSlots, groupRowsByHotellinxCode } from './salesSlots';

const enquiry: PostingRequest = {
  type: 'PPER',
  posId: 'POS1',
  senderId: 3,
  restaurantId: '0001',
  receiverId: '0000',
  transactionId: '1234AB',
  retransmit: false,
  hotelCode: 5,
  room: '101',
  guestNo: 0,
  guestName: '',
  currency: 'EUR',
  amountCents: 0,
  slots: [],
};

const blanks = (width: number) => ' '.repeat(width);

test('an enquiry has all its fields at their places', () => {
  // Eleven amounts: the sum, then the ten slots of the local layout.
  const amounts = '      0.00'.repeat(11);
  const room = `101${blanks(27)}${blanks(4)}00${blanks(20)}EUR`;
  // In fields this begins 0003, 0001, 0000, 1234AB, 2000, 0, 005, 0; the room follows.
  const body = `0003000100001234AB200000050${room}${amounts}${blanks(50)}1      0.00${blanks(50)}`;
  // 339 is a header of 32 (length 8, type 4, `posId` 20) and a body of 307.
  expect(buildPostingRequest(enquiry, HOTELLINX_LAYOUT.local)).toBe(`     339PPERPOS1${blanks(16)}${body}`);
  // The cloud has ten slots more, and each takes 20 characters: an amount of 10, a blank code of 5
  // and its own code of 5. That makes 339 + 200.
  expect(buildPostingRequest(enquiry, HOTELLINX_LAYOUT.cloud)).toHaveLength(539);
});

test('what is too long, or has no byte of its own, moves no other field', () => {
  const filled = {
    ...enquiry,
    senderId: 12_345,
    room: 'R'.repeat(35),
    guestName: 'Łucja 🛏',
    retransmit: true,
    amountCents: 1999,
    slots: [{ code: '4711', amountCents: 1999 }],
  };
  const body = buildPostingRequest(filled, HOTELLINX_LAYOUT.local).slice(32);
  // Places count from 1 within the body, as in `NAMES`.
  const field = (place: number, width: number) => body.slice(place - 1, place - 1 + width);
  expect(body).toHaveLength(307);
  // The sender 12345 keeps its last four digits and the room its first 30 letters. The bed sign is
  // two UTF-16 units and so becomes two question marks, which keeps the name 20 wide.
  expect([field(1, 4), field(23, 1), field(28, 34), field(64, 20), field(87, 20), field(258, 5)]).toEqual([
    '2345',
    '1',
    `${'R'.repeat(30)}    `,
    `?ucja ??${blanks(12)}`,
    '     19.99     19.99',
    '4711 ',
  ]);
  // 12345678901.23 is too wide for ten places and loses its front digits.
  expect(formatHotellinxAmount(1_234_567_890_123)).toBe('5678901.23');
});

/**
 * 12 characters, the id, the status and 41 blanks fill 63 places, so the names start at 64. With
 * ten names, currency and amount the body has 276 characters, and the header of 32 makes 308.
 */
const answer = ({ status = '2000', names = ['Ines Holm', 'Otto Holm'], id = '1234AB', length = 308 } = {}): string => {
  const list = Array.from({ length: 10 }, (_, place) => (names[place] ?? '').padEnd(20)).join('');
  const body = `000300010000${id}${status}${blanks(41)}${list}EUR     45.50`;
  return `${String(length).padStart(8)}PPER${blanks(20)}${body}`;
};

const guests = [
  { guestNo: 1, name: 'Ines Holm' },
  { guestNo: 2, name: 'Otto Holm' },
];

test.each([
  ['guests of a room', answer(), { ok: true, answer: { statusCode: '2000', guests, amount: '45.50' } }],
  ['guests behind an empty name', answer({ names: ['', 'Otto'] }), { ok: true, answer: { guests: [] } }],
  [
    'a refusal in the hotel’s own words',
    answer({ status: '2005', names: ['Closed for the night'] }),
    { ok: true, answer: { statusCode: '2005', guests: [], errorText: 'Closed for the night' } },
  ],
  ['a frame that says to be longer', answer({ length: 309 }), { ok: false, reason: 'brokenFrame' }],
  ['what was meant for another question', answer({ id: '1234ab' }), { ok: false, reason: 'wrongTransactionId' }],
])('an answer with %s', (_what, frame, read) => {
  expect(parsePostingAnswer(frame, '1234AB')).toMatchObject(read);
});

test.each([
  [2_001_234_567, true, '234567'],
  [42, true, '000042'],
  [42, false, '07090Z'],
])('the transaction of invoice %d, where it goes by that: %s', (invoiceNo, isByInvoice, id) => {
  // The two draws pick the first and the last of the 34 characters, 0 and Z.
  const chances = [0, 0.999];
  // Months count from 0, so this is the last of December; only minute 07 and second 09 go into the
  // id.
  const now = new Date(2026, 11, 31, 14, 7, 9);
  expect(createHotellinxTransactionId(now, () => chances.shift() ?? 0, invoiceNo, isByInvoice)).toBe(id);
});

test('what was sold is told by the codes of the hotel’s books, and comes to what the room is charged', () => {
  const products = { 1: { productGroupId: 10 }, 2: { productGroupId: 20 }, 3: { productGroupId: 30 } } as never;
  const groups = [
    { productGid: 10, productGroupName: 'Food', hotellinxCode: ' F1 ' },
    { productGid: 20, productGroupName: 'Drinks', hotellinxCode: 'D1' },
  ];
  const row = (productId: number, quantity: number, discountPrice: number) => ({
    productId,
    quantity,
    discountPrice,
    plannedPrice: 99,
  });
  // Group 30 has no code and product 9 isn't in the catalogue, so both fall under the blank one.
  // The price of 0 must hold: if it gave way to the planned 99, that code would have 10000 cents
  // instead of 100.
  const sold = groupRowsByHotellinxCode([row(1, 2, 5), row(2, 1, 5), row(3, 1, 0), row(9, 1, 1)], products, groups);
  expect(sold).toEqual([
    { code: 'F1', amountCents: 1000 },
    { code: 'D1', amountCents: 500 },
    { code: '', amountCents: 100 },
  ]);
  const amounts = (slotCount: number, total: number) =>
    fitSalesSlots(sold, slotCount, total).map(({ code, amountCents }) => `${code} ${amountCents}`);
  // The rows come to 1600, so the largest group gives up the 50 that are missing at 1550.
  expect(amounts(10, 1550)).toEqual(['F1 950', 'D1 500', ' 100']);
  // With two slots only F1 keeps its own; D1 and the blank code share the overflow, 500 + 100.
  expect(amounts(2, 1600)).toEqual(['F1 1000', '55555 600']);
  expect(fitSalesSlots([], 10, 700)).toEqual([{ code: '', amountCents: 700 }]);
});
