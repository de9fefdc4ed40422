import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { PrintCodePage } from '@/core/constants/enums';
import type { AnyAction } from '@/core/store/actions';
import type { Store } from '@/core/store/holder';
import { holdStore } from '@/core/store/holder';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { initialInvoice, initialRow } from '@/features/invoice/rules/initialRecords';
import type { GeneratedDiscountCode } from '@/features/invoice/types';
import type { ShiftRecord } from '@/features/shifts/types';
import { loadDictionary } from '@/translations/dictionaries';
import { codePageDrivers, convertTextToCodePage } from '../escpos/codePages';
import { defaultInvoiceReceiptLayout } from '../layout/defaults/invoice';
import { defaultKitchenReceiptLayout, mealCourseKitchenLayout } from '../layout/defaults/kitchen';
import type { OutputList } from '../layout/tokens';
import { isBraced } from '../layout/tokens';
import { tokensOf } from '../receipt/layouts';
import { printCardLoadingReceipt, printCashInOutReceipt, printQueueNumberReceipt } from './cashSlips';
import { printDiscountCodes } from './printDiscountCodes';
import { printShiftEndReceipt, printShiftPaymentReceipt, printShiftReportReceipt } from './shiftSlips';
import { printSplittedInvoices } from './splitBills';
import { printTerminalReceipt } from './terminalReceipt';

const ADA = { vxUserId: 11, firstName: 'Ada', lastName: 'Lindqvist' };
const [RECEIPTS, PICTURE_PRINTER, TERMINAL_PRINTER] = [14, 79, 31];

let state: RootState;
/** What went to the printers, line by line, without its commands. */
let papers: string[][];
let drawn: boolean[];
/** In which letters, and on which side, each begins on a printer that has just printed a guest's receipt. */
let begun: string[][];

function beginningOf(receipt: Readonly<OutputList>): string[] {
  let [letters, side] = ['{sFont}', '{FCenter}'];
  for (const piece of receipt) {
    if (!isBraced(piece) && piece.trim()) break;
    if (piece.includes('Font')) letters = piece;
    if (/^\{F(Left|Center|Right)\}$/.test(piece)) side = piece;
  }
  return [letters, side];
}

function dispatch(action: AnyAction | ThunkAction<unknown>): unknown {
  if (typeof action === 'function') return action(dispatch as never, () => state);
  if (action.type !== 'Printing/ADD_TO_PRINTER_QUEUE') return undefined;
  const text = action.receipt.map((piece) => (piece === '{LF}' ? '\n' : piece.replace(/^\{.*\}$/, ''))).join('');
  papers.push(text.split('\n').filter((line) => line.trim()));
  begun.push(beginningOf(action.receipt));
  drawn.push(action.receipt.includes('{<22}') && action.device.codePage === PrintCodePage.Arabic_WPC1256);
  return undefined;
}

const shopWith = (...models: number[]) => {
  const codePage = (deviceId: number) => (deviceId === PICTURE_PRINTER ? 'Arabic_WPC1256' : 'cp437');
  state.devices.list = models.map((deviceId) => ({ deviceId, port: 'TCP', codePage: codePage(deviceId) }));
};

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 11, 31, 23, 5) });
  papers = [];
  drawn = [];
  begun = [];
  state = {
    config: {
      posConfig: [],
      posConfigV2: {},
      companyInfo: [],
      banksInfo: [],
      serviceCharge: null,
      salePricePrecision: 2,
      defaultCurrency: { currencyCode: 'EUR' },
    },
    cashpoint: {
      config: { posName: 'The Tern', cashpointId: 1 },
      cashPoints: [{ cashpointId: 1, cashpointName: 'Bar' }],
      salePoints: [],
    },
    devices: { list: [] },
    user: { users: [ADA] },
    waiter: { activeWaiter: null },
    discounts: { discounts: [] },
    products: { products: {} },
    payment: { root: { paymentTypes: [] } },
    clientCards: { selectedClient: null },
    webOrders: { webOrders: [], dineModes: [] },
    invoices: { headers: new Map() },
    invoiceRows: { list: new Map() },
  } as unknown as RootState;
  state.receipts = {
    lastReceipt: null,
    list: [{ receiptType: 0, receiptRows: { 0: '{Invoice}', 1: ': ', 2: '{invoiceSum}', 3: '{LF}' } }],
  };
  shopWith(RECEIPTS);
  holdStore({ getState: () => state } as Store);
});

afterEach(() => {
  holdStore(null);
  vi.useRealTimers();
});

const shift = {
  shiftNo: 7,
  opened: '2026-12-31T10:00:00',
  closed: '2026-12-31T22:00:00',
  invoices: 12,
  sale: 340.5,
  userCash: 100,
  loadingWithBankcard: 20,
} as ShiftRecord;

const figures = {
  shift,
  waiter: ADA,
  inputCash: 50,
  outputShiftCash: 0,
  voidInvCount: 1,
  voidInvSum: 8,
  paymentsForPrinter: [{ '{action}': 'Cash', '{amount}': '60.50' }],
};

test('no paper takes over the letters or the side of the receipt before it', () => {
  dispatch(printCashInOutReceipt(true, 50, ADA, ''));
  dispatch(printShiftEndReceipt({ ...figures, correctSum: 110.5, difference: -10.5 }));
  dispatch(printTerminalReceipt('VISA 12.50'));
  dispatch(printDiscountCodes([{ discountCode: '4711' } as GeneratedDiscountCode]));
  dispatch(printQueueNumberReceipt('12', 1));
  const plain = ['{Font}', '{FLeft}'];
  expect(begun).toEqual([plain, plain, plain, plain, ['{HWFontB}', '{FLeft}']]);
  const builtIn = [defaultInvoiceReceiptLayout, defaultKitchenReceiptLayout, mealCourseKitchenLayout];
  expect(builtIn.map((layout) => beginningOf(tokensOf(layout))[1])).toEqual(Array(3).fill('{FLeft}'));
});

const RULE = '='.repeat(32);

const TAKINGS = [
  'Invoices                      12',
  'Turnover                  340.50',
  'Voided invoices                1',
  'Voided amount               8.00',
  'Cash in                    50.00',
  'Cash out                    0.00',
  'Top-ups by card            20.00',
];

test.each<[string, () => ThunkAction, string, string[]]>([
  [
    'End of shift',
    () => printShiftEndReceipt({ ...figures, correctSum: 110.5, difference: -10.5 }),
    '31.12.26 10:00 - 31.12.26 23:05',
    [
      'Cash                       60.50',
      'Expected cash             110.50',
      'Counted cash              100.00',
      'Difference                -10.50',
    ],
  ],
  [
    'Payment report',
    () => printShiftPaymentReceipt({ ...figures, moneyInDrawer: 110.5 }),
    '31.12.26 10:00 - 31.12.26 22:00',
    ['Cash in drawer            110.50', 'Cash                       60.50'],
  ],
])('the paper "%s" tells what the drawer should hold', (title, print, time, cash) => {
  dispatch(print());
  const head = [title, 'The Tern (1)', time, 'Waiter: Ada Lindqvist', 'Shift: 7'];
  expect(papers).toEqual([[...head, RULE, ...TAKINGS, ...cash, RULE]]);
});

test.each([
  ['EST', 'et', PrintCodePage.cp437],
  ['FIN', 'fi', PrintCodePage.cp437],
  ['RUS', 'ru', PrintCodePage.Cyrillic_PC866],
  ['LAV', 'lv', PrintCodePage.Baltic_WPC1257],
] as const)(
  'a shop set to %s finds the letters of its papers in its printers',
  async (textValue, language, codePage) => {
    await loadDictionary(language);
    state.config.posConfigV2 = { nationalLang: { textValue } };
    dispatch(printShiftEndReceipt({ ...figures, correctSum: 110.5, difference: -10.5 }));
    dispatch(printCashInOutReceipt(true, 50, ADA, ''));
    dispatch(printCardLoadingReceipt({ amount: 20, client: ADA, cardNo: '7', waiter: ADA }));
    expect(papers).toHaveLength(3);
    const bytes = convertTextToCodePage(papers.flat().join(), codePageDrivers.get(codePage)?.table, true);
    expect(bytes).not.toContain('?'.charCodeAt(0));
  },
);

test.each([
  ['ARA', true],
  ['ENG', false],
])('a printer for pictures gets the slips of a shop set to %s as pictures: %s', async (textValue, isDrawn) => {
  await loadDictionary('ar');
  state.config.posConfigV2 = { nationalLang: { textValue } };
  shopWith(PICTURE_PRINTER);
  dispatch(printShiftEndReceipt({ ...figures, correctSum: 110.5, difference: -10.5 }));
  expect(drawn).toEqual([isDrawn]);
});

test.each([
  [RECEIPTS, 'Beer                            0.30        3.00'],
  [TERMINAL_PRINTER, 'Beer                0.30      3.00'],
])('a sales report fits the paper of printer %i', (model, row) => {
  shopWith(model);
  const soldItems = [{ productName: 'Beer', productQty: 0.1 + 0.2, salesSum: 3 }];
  const report = { cashpointId: 1, vxUserId: 11, shiftNo: 7, opened: shift.opened, closed: null, invoiceCount: 12 };
  dispatch(printShiftReportReceipt({ ...report, totalSum: 3, soldItems }));
  const rule = '-'.repeat(row.length);
  expect(papers[0]?.slice(3, -1)).toEqual([
    'POS: Bar (1)',
    'Shift: 7',
    'Opened: 31.12.26 10:00',
    'Closed: -',
    'Invoices: 12',
    rule,
    row,
    rule,
  ]);
});

test.each([
  ['one paper', RECEIPTS, [['1: 10.00', '2: 20.00']]],
  ['two papers, where none can be cut,', TERMINAL_PRINTER, [['1: 10.00'], ['2: 20.00']]],
  ['two pictures', PICTURE_PRINTER, [['1: 10.00'], ['2: 20.00']]],
])('the bills of a split table come out as %s', async (_, model, expected) => {
  shopWith(model);
  const price = (invoiceNo: number) => ({ quantity: 10, plannedPrice: invoiceNo, discountPrice: invoiceNo });
  state.invoices.headers = new Map([1, 2].map((invoiceNo) => [invoiceNo, { ...initialInvoice(), invoiceNo }]));
  state.invoiceRows.list = new Map([1, 2].map((invoiceNo) => [invoiceNo, [{ ...initialRow(), ...price(invoiceNo) }]]));
  await dispatch(printSplittedInvoices([1, 2]));
  expect(papers).toEqual(expected);
});
