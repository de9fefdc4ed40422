import { afterEach, beforeEach, expect, test } from 'vitest';
import { ModifierType } from '@/core/constants/enums';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { addRow, addRowWithSides } from '@/features/billing/ordering/operations/addRow';
import { changeSides } from '@/features/billing/ordering/operations/changeSides';
import { chooseWishes, removeWish } from '@/features/billing/ordering/operations/changeWishes';
import { asOffered, OWN_WISH, wishesOf, wishText } from '@/features/billing/ordering/rules/wishes';
import { TYPED_NOTE } from '@/features/catalog/rules/modifierItems';
import type { ChosenModifier, ModifierGroup, SelectedModifiers } from '@/features/catalog/types';
import { editInvoiceRow } from '@/features/invoice/actions';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import type { InvoiceRow, RowModifier } from '@/features/invoice/types';
import { WebOrderDeliveryStatus } from '@/features/webOrders/rules/orderStates';
import type { WebOrder } from '@/features/webOrders/types';
import { orderedRow } from '../testing/orderedRow';
import type { Shop } from '../testing/smallShop';
import { BEER, BURGER, CHEESE, closeShop, HAM, openShop } from '../testing/smallShop';

let shop: Shop;
let bill: number;
let dish: InvoiceRow;

const rows = () => selectInvoiceRows(shop.till.getState(), bill);
const dishNow = () => rows().find(({ rowId }) => rowId === dish.rowId) as InvoiceRow;
const order = (productId: number, fields: Partial<InvoiceRow> = {}) => {
  const rowId = shop.till.dispatch(addRow(orderedRow(bill, productId, fields), { ignoreTare: true }));
  return rows().find((row) => row.rowId === rowId) as InvoiceRow;
};

beforeEach(async () => {
  shop = openShop();
  bill = await shop.till.dispatch(addInvoice('5', 11));
  dish = order(BURGER, { quantity: 3, toLogicPrinter: 0 });
});
afterEach(closeShop);

/** The item that offers a product has the product's number. */
const group = (id: number, multiSelect: boolean, ...productIds: number[]): ModifierGroup => ({
  id,
  type: ModifierType.extras,
  groupName: '',
  multiSelect,
  modifierRows: [],
  data: productIds.map((productId) => ({ id: productId, modifierId: id, productId, price: 2 })),
});

const ANY = 1;
const ONE = 2;
const groups = [group(ANY, true, CHEESE, HAM), group(ONE, false, CHEESE, HAM)];
const chosen = (modifierId: number, productId: number, quantity = 1): ChosenModifier => ({
  id: productId,
  modifierId,
  productId,
  price: 2,
  quantity,
});

/** The dish came with that, which the kitchen has. */
function servedWith(headerId: number, productId: number): void {
  const side = order(productId, { quantity: 3, toLogicPrinter: 0, masterRowId: dish.rowId });
  const link: RowModifier = { headerId, rowId: productId, productId, invoiceRowId: side.rowId, quantity: 1 };
  const { invoiceNo, rowId } = dish;
  shop.till.dispatch(editInvoiceRow({ invoiceNo, rowId, modifiers: [link], hasSides: true }));
}

test.each<[string, [number, number], SelectedModifiers, sides: [number, number, number][]]>([
  ['one more of each', [ANY, HAM], { [ANY]: [chosen(ANY, HAM, 2)] }, [[HAM, 6, 3]]],
  [
    'another one beside it',
    [ANY, HAM],
    { [ANY]: [chosen(ANY, HAM), chosen(ANY, CHEESE)] },
    [
      [HAM, 3, 0],
      [CHEESE, 3, 3],
    ],
  ],
  ['none any more', [ANY, HAM], {}, []],
  ['another one in its place', [ONE, HAM], { [ONE]: [chosen(ONE, CHEESE)] }, [[CHEESE, 3, 3]]],
  ['nothing new, and the old one is no longer offered', [ANY, BEER], {}, [[BEER, 3, 0]]],
  [
    'another one in place of what is no longer offered',
    [ONE, BEER],
    { [ONE]: [chosen(ONE, CHEESE)] },
    [[CHEESE, 3, 3]],
  ],
  ['what came from the web belongs to no group', [0, HAM], {}, [[HAM, 3, 0]]],
])('three dishes get %s', async (_, served, selected, sides) => {
  servedWith(...served);
  await shop.till.dispatch(changeSides(dish, groups, selected, () => true));
  const left = rows().filter(({ masterRowId }) => masterRowId === dish.rowId);
  expect(left.map(({ productId, quantity, toLogicPrinter }) => [productId, quantity, toLogicPrinter])).toEqual(sides);
  expect(dishNow()).toMatchObject({ hasSides: sides.length > 0 });
  expect(dishNow().modifiers.map(({ invoiceRowId }) => invoiceRowId)).toEqual(left.map(({ rowId }) => rowId));
});

test('a side dish that must stay is not doubled by another choice', async () => {
  servedWith(ONE, HAM);
  await shop.till.dispatch(changeSides(dish, groups, { [ONE]: [chosen(ONE, CHEESE)] }, () => false));
  expect(rows().map(({ productId }) => productId)).toEqual([BURGER, HAM]);
});

const notes: ModifierGroup = {
  id: 6,
  type: ModifierType.note,
  groupName: '',
  modifierRows: [],
  data: [{ id: 61, modifierId: 6, noteText: 'No nuts' }],
};
const offered = [
  { ...notes, id: OWN_WISH, selectionOrder: 0, data: [{ id: TYPED_NOTE, modifierId: OWN_WISH }] },
  notes,
];

const fromTheWeb = { rowId: -1, productId: HAM, noteText: '', invoiceRowId: 99, quantity: 1 } as RowModifier;
const set = (fields: Partial<InvoiceRow>) =>
  shop.till.dispatch(editInvoiceRow({ invoiceNo: bill, rowId: dish.rowId, ...fields }, { calculateDiscounts: false }));

test('what a guest has asked for on the web stays through every change, and so do its side dishes', () => {
  set({ specialWish: ['No nuts', 'Extra hot'], modifiers: [fromTheWeb] });
  const wishes = wishesOf(dishNow());
  expect(wishText(wishes)).toBe('No nuts, Extra hot');
  // The dialog shows it all in its one field, and the waiter adds a wish that the shop knows.
  const [typed] = asOffered(wishes, offered);
  const selected = {
    [OWN_WISH]: [{ id: TYPED_NOTE, modifierId: OWN_WISH, noteText: typed?.noteText, quantity: null }],
    6: [{ id: 61, modifierId: 6, noteText: 'No nuts', quantity: null }],
  };
  shop.till.dispatch(chooseWishes(dish, offered, selected));
  expect(dishNow()).toMatchObject({ specialWish: ['No nuts, Extra hot', 'No nuts'] });
  shop.till.dispatch(removeWish(dish, 0));
  expect(dishNow()).toMatchObject({ specialWish: ['No nuts'], modifiers: [fromTheWeb, { headerId: 6, rowId: 61 }] });
});

test('of two wishes that read the same one is taken off, and a choice that changes nothing writes nothing', () => {
  set({ specialWish: ['Well done', 'Well done'], modifiers: [] });
  shop.till.dispatch(removeWish(dish, 1));
  const before = dishNow();
  expect(before.specialWish).toEqual(['Well done']);
  const same = { [OWN_WISH]: [{ id: TYPED_NOTE, modifierId: OWN_WISH, noteText: ' Well done', quantity: null }] };
  shop.till.dispatch(chooseWishes(dish, offered, same));
  expect(dishNow()).toBe(before);
});

const messages = () => shop.till.getState().toaster.toasts.map(({ message }) => message);
const noNuts = { 6: [{ id: 61, modifierId: 6, noteText: 'No nuts', quantity: null }] };

test('who changes a wish that the kitchen has printed already reads what to tell the cooks, as it is now', () => {
  shop.till.dispatch(chooseWishes(dish, offered, noNuts));
  expect(messages()).toEqual(['Tell the cooks: No nuts (product 2, Table 5). They already have the order.']);
  shop.till.dispatch(removeWish(dish, 0));
  expect(messages()).toEqual([
    'Tell the cooks: No special requests (product 2, Table 5). They already have the order.',
  ]);
});

test('of two equal dishes each has its message, which goes with the next one about it, also after a restart', () => {
  const other = order(BURGER, { toLogicPrinter: 0 });
  for (const row of [dish, other]) shop.till.dispatch(chooseWishes(row, offered, noNuts));
  const { invoices, invoiceRows, unreadMessages } = shop.till.getState();
  closeShop();
  shop = openShop();
  shop.till.dispatch({ type: 'persist/REHYDRATE', payload: { invoices, invoiceRows, unreadMessages } });
  for (const row of [dish, other]) shop.till.dispatch(removeWish(row, 0));
  const latest = 'Tell the cooks: No special requests (product 2, Table 5). They already have the order.';
  expect(messages()).toEqual([latest, latest]);
});

const hearOfOrder = (deliveryStatus: number) => {
  const order = { orderId: 1, invoice: bill, deliveryStatus } as WebOrder;
  shop.till.dispatch({ type: 'WebOrders/LOAD_WEB_ORDERS_SUCCESS', webOrders: [order] });
};

test.each<[string, () => void]>([
  ['a dish that is still to be sent', () => set({ toLogicPrinter: 3 })],
  ['an order that nobody has accepted', () => hearOfOrder(WebOrderDeliveryStatus.new)],
  [
    'an order whose ticket is yet to be printed',
    () => {
      hearOfOrder(WebOrderDeliveryStatus.inProgress);
      const acceptance = { printToKitchen: true, ordered: { [dish.rowId]: 3 } };
      shop.till.dispatch({ type: 'WebOrders/ACCEPT_BEGAN', orderId: 1, acceptance });
    },
  ],
])('the cooks read a new wish for %s on its ticket', (_, begin) => {
  begin();
  shop.till.dispatch(chooseWishes(dish, offered, noNuts));
  expect(dishNow().specialWish).toEqual(['No nuts']);
  expect(messages()).toEqual([]);
});

test('one more of a dish is made like the first, but for a new answer to the same question', () => {
  const items = ['Rare', 'Well done'].map((noteText, id) => ({ id, modifierId: 7, noteText }));
  const data = { 7: { ...notes, id: 7, modifierRows: items }, 6: { ...notes, multiSelect: true } };
  shop.till.dispatch({ type: 'LOAD_PRODUCT_MODIFIERS_SUCCESS', data });
  const selected = { 7: [{ id: 1, modifierId: 7, noteText: 'Well done', quantity: null }] };
  const specialWish = ['No nuts', 'Rare'];
  shop.till.dispatch(addRowWithSides({ productId: BURGER }, selected, orderedRow(bill, BURGER, { specialWish })));
  expect(rows().at(-1)?.specialWish).toEqual(['No nuts', 'Well done']);
});
