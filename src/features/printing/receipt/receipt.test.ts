/*
 * Checks the figures and texts that receipts are filled with, from VAT and discounts to card
 * balances and the code on the screen. The tests run the real thunks and builders against a small
 * hand-made state, which is built anew for each test because several of them change it in place. A
 * tiny dispatch stands in for the store's, and the prepare helper turns a list of tokens into a
 * layout for a temporary bill.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { ModuleId } from '@/core/constants/moduleIds';
import type { Store } from '@/core/store/holder';
import { holdStore } from '@/core/store/holder';
import type { RootState } from '@/core/store/state';
import type { ThunkAction } from '@/core/store/thunk';
import { initialInvoice, initialRow } from '@/features/invoice/rules/initialRecords';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import type { KeywordMap } from '../layout/keywords';
import { getCompanyInfoConf } from './companyInfo';
import { getInvoiceInfoConf } from './invoiceInfo';
import { getInvoiceInfoByKeywordsSequence } from './invoiceQr';
import { prepareReceipt } from './prepareReceipt';
import { calculateVatBlocks } from './vatBlocks';

const CARD = 70;
/**
 * Its discountId is the one the test card's loyalty discount points to, which makes that card a
 * bonus card.
 */
const BONUS = { discountId: 5, discountName: 'Bonus', discountType: 5, discountUseType: 2 };
/**
 * For product 9: one piece earns 3 points, and paying for one with points takes 40.
 */
const points = [
  { attributeCode: 'product_bonuspoint_collect', intValue: 3 },
  { attributeCode: 'product_bonuspoint_cost', intValue: 40 },
];

/**
 * discountPrice is set after the spread, so a row that names just a plannedPrice is one sold
 * without discount.
 */
const row = (fields: Partial<InvoiceRow>): InvoiceRow => ({
  ...initialRow(),
  quantity: 1,
  ...fields,
  discountPrice: fields.discountPrice ?? fields.plannedPrice ?? 0,
});
/**
 * Number 1 is also the key under which the test of split bills stores its rows.
 */
const invoice = (fields: Partial<Invoice> = {}): Invoice => ({ ...initialInvoice(), invoiceNo: 1, ...fields });

let state: RootState;

beforeEach(() => {
  // Holds just the parts of the state that these tests reach, hence the cast. Code that starts to
  // read another part needs it added here.
  state = {
    config: {
      posConfig: [],
      posConfigV2: {},
      salePricePrecision: 2,
      serviceCharge: null,
      companyInfo: [
        { keyword: 'companyName', textValue: 'Tern Ltd' },
        { keyword: 'phone', textValue: '555' },
      ],
      banksInfo: [],
    },
    cashpoint: { config: { posName: 'The Tern' }, cashPoints: [], salePoints: [] },
    products: { products: {}, productAttributes: { 9: points }, bonusPointsPromotions: {} },
    discounts: { discounts: [BONUS, { discountId: 7, discountName: 'Happy hour' }] },
    modules: { modules: [{ moduleId: ModuleId.digitalStampCard, active: true }] },
    clientCards: { selectedClient: null },
    webOrders: { webOrders: [], dineModes: [] },
    payment: { root: { paymentTypes: [] } },
    waiter: { activeWaiter: null },
    invoiceRows: { list: new Map() },
  } as unknown as RootState;
  // getState returns the variable's present value, so changes made inside a test are seen through
  // the held store as well.
  holdStore({ getState: () => state } as Store);
});

afterEach(() => holdStore(null));

/**
 * Passes itself on, so a thunk that dispatches another thunk works; a plain action object would
 * fail, as it can't be called.
 */
const dispatch = <R>(thunk: ThunkAction<R>): R => thunk(dispatch as never, () => state);
/**
 * Spreading the array gives a record with the keys 0, 1, 2, which tokensOf reads back in that
 * order.
 */
const prepare = (bill: Invoice, rows: InvoiceRow[], tokens: string[] = [], clientIds: number[] = []) =>
  dispatch(
    prepareReceipt(bill, rows, { layout: { receiptRows: { ...tokens } as never }, isTempBill: true, clientIds }),
  );

test('VAT is told rate by rate, to the cent', () => {
  // The 22 % rows come to 3.33 and 8, the discounted price: 11.33 × 22 / 122 is 2.04. For 9 %,
  // 2.50 × 9 / 109 is 0.21. The rates come back in rising order, though the rows aren't.
  const rows = [
    row({ vat: 22, plannedPrice: 1.11, quantity: 3 }),
    row({ vat: 9, plannedPrice: 2.5 }),
    row({ plannedPrice: 4 }),
    row({ vat: 22, plannedPrice: 10, discountPrice: 8 }),
  ];
  expect(calculateVatBlocks(rows).map(Object.values)).toEqual([
    ['0.0 %', '0.00'],
    ['9.0 %', '0.21'],
    ['22.0 %', '2.04'],
  ]);
});

// The columns are the layout's tokens, the bill's fields, then the feature and table that should
// print. The last case shows that text which looks like a token gets a space before it.
test.each<[string[], Partial<Invoice>, string, string]>([
  [['{tableID}'], { tableId: '12', feature: 'Window' }, 'Window', '12'],
  [['{tableID}'], { tableId: '', feature: 'Window' }, 'Window', 'Window'],
  [[], { tableId: '12', feature: 'Window' }, '12/Window', ''],
  [[], { tableId: null, feature: '{Beep}' }, ' {Beep}', ''],
])('a layout with %j says of %j', (tokens, fields, feature, table) => {
  const info = getInvoiceInfoConf(state, invoice(fields), [], [], tokens);
  expect([info['{feature}'], info['{tableID}']]).toEqual([feature, table]);
});

test('a subsidiary prints its own name, and the company’s telephone', () => {
  const firm = () => {
    const keywords = getCompanyInfoConf(state);
    return [keywords['{firmName}'], keywords['{firmPhone}']];
  };
  expect(firm()).toEqual(['Tern Ltd', '555']);
  // Changes the state in place; firm reads it anew, so the second call sees the subsidiary.
  Object.assign(state.cashpoint.config, { printLegal: true, subsidiaryName: 'Harbour Ltd' });
  expect(firm()).toEqual(['Harbour Ltd', '555']);
});

test('discounts are told by name, and those on returned goods come back', async () => {
  const won = (discountId: number, discountWin: number) => ({ discountId, discountWin, discountCard: '', cardType: 0 });
  const rows = [row({ discounts: [won(7, 1.005), won(99, 2)] }), row({ discounts: [won(99, -5)] })];
  const { discounts } = await prepare(invoice(), rows);
  expect(discounts).toEqual([
    { '{disName}': 'Happy hour', '{disSum}': '-1.01' },
    { '{disName}': 'Discount', '{disSum}': '3.00' },
  ]);
});

test('a bill for some of the guests says so', async () => {
  const rows = [row({ clientId: 1 }), row({ clientId: 2 })];
  state.invoiceRows.list = new Map([[1, rows]]);
  // One of the two stored rows is passed, so the block prints. With both rows it doesn't, although
  // guests are named.
  const ofSecond = await prepare(invoice(), rows.slice(1), [], [2]);
  expect([ofSecond.printClientBillBlock, ofSecond.clientIds]).toEqual([true, '2']);
  expect((await prepare(invoice(), rows, [], [1, 2])).printClientBillBlock).toBe(false);
});

test('a bonus card’s client reads what they had, spent and earned', async () => {
  const card = {
    clientCardId: CARD,
    firstName: 'Mari',
    bonusBalance: 5,
    bonusPointsBalance: 100,
    clientLoyaltyDiscounts: [{ discountId: 5, priority: 1 }],
  };
  state.clientCards.selectedClient = card as never;
  const payments = [{ paymentType: 10, paymentSum: 3 }] as Invoice['payments'];
  // The first row earns points for two pieces; the second is paid with points, which costs 40 and
  // earns none.
  const rows = [row({ bonus: 1.25, productId: 9, quantity: 2 }), row({ productId: 9, paidWithBonusPoints: true })];
  const told = (map: KeywordMap) =>
    (['{cardBalanceBefore}', '{bonusCollect}', '{cardBalance}', '{cardPointBalance}'] as const).map((key) => map[key]);

  const bill = invoice({ clientCardId: CARD, payments });
  // 5 stored plus 3 paid is 8 before; 5 plus 1.25 earned is 6.25 after. Without the block's token
  // the points stay at 100.
  expect(told(await prepare(bill, rows))).toEqual(['8.0000', '1.2500', '6.2500', '100.0000']);
  const withPoints = await prepare(bill, rows, ['{bonusPointBlock}']);
  // 3 points for each of 2 pieces make 6, and 100 + 6 - 40 is 66.
  expect([withPoints['{bonusPointCollect}'], withPoints['{cardPointBalance}']]).toEqual(['6.0000', '66.0000']);
  // For another card's bill the keywords are absent, not empty strings.
  expect(told(await prepare(invoice({ clientCardId: 71 }), rows))).toEqual(Array(4).fill(undefined));
});

// The first definition splits into six parts, three pairs, and the empty reference number becomes
// null. The second has three parts, a key without a value, so the whole answer is null.
test.each([
  ['no\\n{Invoice}\\nref\\n{ReferenceNo}\\nshop\\nTern', { no: '1', ref: null, shop: 'Tern' }],
  ['no\\n{Invoice}\\nref', null],
])('the code on the screen holds what %s asks for', async (definition, record) => {
  expect(await dispatch(getInvoiceInfoByKeywordsSequence(definition, invoice(), []))).toEqual(record);
});
