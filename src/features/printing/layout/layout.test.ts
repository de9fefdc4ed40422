/*
 * Checks what ReceiptBuilder makes of a layout, and how printableText disarms typed words. The
 * build helper splits a layout at its bars, runs the builder with the ESC/POS commands and joins
 * the output with bars again, so an expected text shows where one element ends and the next
 * begins. The tables go from widths and keywords to blocks, and the bell has a test of its own. A
 * store with an empty till configuration is held around each test.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Store } from '@/core/store/holder';
import { holdStore } from '@/core/store/holder';
import { escPosCommands } from '../escpos/commands';
import type { KeywordMap, PrintedPayment, RowKeywords } from './keywords';
import { ReceiptBuilder } from './ReceiptBuilder';
import { printableText } from './tokens';

beforeEach(() => holdStore({ getState: () => ({ config: { posConfigV2: {} } }) } as unknown as Store));
afterEach(() => {
  holdStore(null);
  vi.useRealTimers();
});

/** A layout as one text, its tokens divided by bars. */
const build = (layout: string, map: KeywordMap = {}, rows: RowKeywords[] = [], keepWidthTokens = false): string =>
  new ReceiptBuilder(layout.split('|'), rows, map, escPosCommands, keepWidthTokens).build().join('|');

/**
 * Zero and null stand side by side because 0 is a value and prints, while null counts as missing.
 */
const name = { '{name}': 'Coffee', '{long}': 'A coffee for two', '{zero}': 0, '{none}': null };

// Widths count printed letters, not fonts. Coffee has six: in 10 it gets four blanks, and centred
// in 9 it has three to share, one for each side with the odd one dropped. In 8 only "A coffee"
// fits of the long text, and the space after it is lost as well. With a space and an x it makes
// eight, so a width of 9 adds one blank.
test.each([
  ['fills to the right of a text', '{<10}|{name}|{LF}', 'Coffee|    |{LF}'],
  ['fills to the left of a number', '{>07}|{zero}|{LF}', '      |0|{LF}'],
  ['centres, an odd blank falling away', '{<>9}|{name}', ' |Coffee| '],
  [
    'cuts what is too long, and keeps the fonts',
    '{<8}|{FontB}|{long}|{SPACE}|{Font}|{LF}',
    '{FontB}|A coffee|{Font}|{LF}',
  ],
  ['counts a space as a letter', '{<9}|{name}|{SPACE}|x', 'Coffee|{SPACE}|x| '],
  ['fills an empty place', '{>3}|{none}|{LF}', '   |{LF}'],
  ['forgets a width after one piece', '{<8}|{name}|{LF}|{name}', 'Coffee|  |{LF}|Coffee'],
  ['drops what nobody knows', '{unknown}|{Line100}|text|{Font}', 'text|{Font}'],
  ['takes a number for a value', '{zero}', '0'],
  ['takes only its own values for keywords', 'toString|{constructor}', 'toString'],
  ['prints no word of the till’s own', 'isTempBill', 'isTempBill'],
])('%s', (_, layout, output) => {
  // The map holds isTempBill in each case, so the last one proves that a word without braces is
  // printed as it stands and not looked up.
  expect(build(layout, { ...name, isTempBill: true })).toBe(output);
});

test('leaves the widths to whoever draws the paper', () => {
  // With the last argument true the width tokens stay in the output, and no text is padded or cut.
  expect(build('{<50}|{long}|{>50}|{name}|{LF}', name, [], true)).toBe('{<50}|A coffee for two|{>50}|Coffee|{LF}');
});

/**
 * Keys in braces are what a layout can print; mealCourse and the other bare fields only steer the
 * blocks. A row without a course comes after the numbered ones and gets no heading.
 */
const row = (product: string, mealCourse?: number, fields: Partial<RowKeywords> = {}): RowKeywords => ({
  '{product}': product,
  mealCourse,
  ...fields,
});
/**
 * The type decides the block, unless the fields name a receiptBlock.
 */
const payment = (paymentType: number, paymentSum: number, fields = {}) =>
  ({ paymentType, paymentSum, ...fields }) as PrintedPayment;

/** As a record holds what the back office sent without one. */
const WITHOUT_COURSE = { null: { 5: { '{sumQuant}': 4 } } };

// Each case gives the layout, the map, the rows and the output. Courses sort as numbers, so 2
// comes before 10, and rows of one course keep their order. A quantity of 2.5 makes three tickets;
// a product of type 0 or a negative quantity makes none. A price change of -0.004 rounds to
// nothing and leaves its block out.
test.each<[string, string, KeywordMap, RowKeywords[], string]>([
  [
    'rows by course, each with its heading',
    '{ROWS}|{mealCourse}|{product}|{firm}|{LF}|{/ROWS}',
    { '{firm}': '!' },
    [row('Cake', 10), row('Soup', 2), row('Bread'), row('Salad', 2)],
    '2. Course|{LF}|Soup|!|{LF}|Salad|!|{LF}|10. Course|{LF}|Cake|!|{LF}|Bread|!|{LF}',
  ],
  [
    'a ticket for each unit',
    '{ticketROWS}|{product}|{/ticketROWS}',
    {},
    [
      row('Zoo', 1, { productTypeId: 1, quantity: 2.5 }),
      row('Tea', 1, { productTypeId: 0, quantity: 1 }),
      row('Back', 1, { productTypeId: 1, quantity: -1 }),
    ],
    'Zoo|Zoo|Zoo',
  ],
  [
    'payments in the block of their kind, without the values around them, and bonus money in none',
    '{cashPay}|{cashIN}|{firm}|{/cashPay}|{bankPay}|{paymentSUM}|{/bankPay}|{customPay}|{customPayName}|{/customPay}|{customClPay}|{paymentSUM}|{/customClPay}',
    {
      '{firm}': '!',
      payments: [
        payment(1, 5, { cashIn: 10, cashOut: 5 }),
        payment(4, 2),
        payment(101, 3, { description: '{Beep}' }),
        payment(8, 4),
        payment(10, 12.4),
        payment(150, 3, { description: 'Gift', receiptBlock: 'giftoPay' }),
      ],
    },
    [],
    '10.00|2.00| {Beep}|4.00',
  ],
  [
    'a change of price only where it shows',
    '{rowChangeBlock}|top|{/rowChangeBlock}|{ROWS}|{rowChangeBlock}|{rowChange}|{/rowChangeBlock}|{/ROWS}',
    {},
    [row('a', 1, { '{rowChange}': '-0.004' }), row('b', 1, { '{rowChange}': '-2.00' })],
    '-2.00',
  ],
  [
    'the whole of an order by product',
    '{sumROWS}|{sumMealCourse}|{sumQuant}|{/sumROWS}',
    {
      sumRows: {
        showSumBlock: true,
        rowsByCourse: { 2: { 7: { '{sumQuant}': 3 }, 9: { '{sumQuant}': 1 } }, ...WITHOUT_COURSE },
      },
    },
    [],
    '2. Course|{LF}|3|1|4',
  ],
  ['no transfer without somebody to send it to', '{bankTrans}|x|{/bankTrans}', { payments: [payment(6, 1)] }, [], ''],
  ['a text that a block never ends', '{DEL}|x', {}, [], 'x'],
  [
    'what is left to pay',
    '{RemainingSum}|{toPay}|{/RemainingSum}',
    { paid: 5, toPay: 3, '{toPay}': '3.00' },
    [],
    '3.00',
  ],
  [
    'one code of names and values',
    '{qrJSON}|no|{no}|of|shop|x|{none}|{/qrJSON}',
    { '{no}': 7 },
    [],
    'QR_PRINT_{"no":"7","of":"shop","x":null}',
  ],
  ['no code of half a pair', '{qrJSON}|no|{/qrJSON}', {}, [], ''],
  [
    'one barcode of joined texts',
    '{customBarcode128}|A|{no}|{/customBarcode128}',
    { '{no}': 7 },
    [],
    'BARCODE_PRINT_A7',
  ],
])('a block prints %s', (_, layout, map, rows, output) => {
  // An empty expected text stands for no output at all, since joining an empty list gives an empty
  // text.
  expect(build(layout, map, rows)).toBe(output);
});

test('rings the drawer only when asked, and in a block always', () => {
  const layout = '{Beep}|x|{TAXinvoice}|{Beep}|{/TAXinvoice}|{Beep}';
  // The one bell left is that of the block; those before and after it wait for beepEnabled.
  expect(build(layout)).toBe('x|{Beep}');
  expect(build(layout, { beepEnabled: true })).toBe('{Beep}|x|{Beep}|{Beep}');
});

// A blank in front is enough to keep a text from being read as a command or a prefixed code.
// Braces further on, as in "no {nuts}", stay as typed, but "{*" is broken up wherever it stands.
// Of the control characters only the line feed survives.
test.each([
  ['{Beep}', ' {Beep}'],
  ['RAW_HEX_1B70001020', ' RAW_HEX_1B70001020'],
  ['QR_PRINT_x', ' QR_PRINT_x'],
  ['\u001bp\u0000table\r\n5\u009b', 'ptable\n5'],
  ['no {nuts}', 'no {nuts}'],
  ['Ann{*11C,BLD*}', 'Ann{ *11C,BLD*}'],
  [null, ''],
])('the guest’s words %j go on paper as words', (typed, printed) => {
  expect(printableText(typed)).toBe(printed);
});
