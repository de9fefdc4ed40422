import 'fake-indexeddb/auto';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { createStore } from '@/core/store/createStore';
import type { Store } from '@/core/store/holder';
import { holdStore } from '@/core/store/holder';
import { createRootReducer } from '@/core/store/rootReducer';
import { loadPendingPayment } from '@/features/cardPayments/pending/record';
import { handleBonusPayment, revertBonusPayment } from '@/features/clientPayments/bonusMoney';
import { addPrivateClientToStore } from '@/features/clients/actions';
import type { ClientCard, ClientCardSnapshot } from '@/features/clients/types';
import { applyBonusPointsPayment, revertBonusPointsPaidRows } from '@/features/discounts/operations/bonusPoints';
import { calculateDiscounts } from '@/features/discounts/operations/calculateDiscounts';
import type { Discount } from '@/features/discounts/types';
import { addRowsBulk, editInvoiceRow } from '@/features/invoice/actions';
import { setDeletedForFiscal, setManuallyOverwrittenPrice } from '@/features/invoice/rules/rowStatus';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { middlewares } from '../middlewares';
import { reducers } from '../reducers';

const BILL = 1_000_001;
const [CAKE, WINE] = [1, 2];

const everyDay = { validDays: [1, 2, 3, 4, 5, 6, 7], relationType: 0 };
const discounts: Discount[] = [
  { ...everyDay, discountId: 5, discountName: 'Cakes', discountType: 1, discountKind: 1, discountValue: 90 },
  {
    ...everyDay,
    discountId: 8,
    discountName: 'Bonus',
    discountType: 5,
    discountKind: 1,
    discountValue: 97,
    discountUseType: 2,
    wholeInvoice: true,
  },
];

let till: Store;
const rows = () => selectInvoiceRows(till.getState(), BILL);
const prices = () => rows().map(({ discountPrice }) => discountPrice);
const card = (clientLoyaltyDiscounts: ClientCard['clientLoyaltyDiscounts'], clientCardId = 7) =>
  till.dispatch(addPrivateClientToStore({ clientCardId, clientLoyaltyDiscounts } as ClientCard));

beforeEach(() => {
  till = createStore(createRootReducer(reducers), middlewares);
  holdStore(till);
  const cost = (intValue: number) => [{ attributeId: 1, attributeCode: 'product_bonuspoint_cost', intValue }];
  till.dispatch({ type: 'LOAD_PRODUCT_ATTRIBUTES', productAttributes: { [CAKE]: cost(50), [WINE]: cost(80) } });
  till.dispatch({ type: 'LOAD_BONUS_POINTS_PROMOTIONS', bonusPointsPromotions: { [WINE]: { pointsCost: 0 } } });
  till.dispatch({ type: 'Discounts/GET_SUCCESS', data: discounts });
  const fields = { tableId: null, vxUserId: 11, shift: 0, posShift: 0, currency: 'EUR' };
  till.dispatch({ type: 'Invoice/ADD_LOCAL', invoiceNo: BILL, ...fields });
  till.dispatch({ type: 'Invoice/EDIT_LOCAL', invoiceNo: BILL, obj: { clientCardId: 7 } });
  const row = (rowId: number, productId: number) => ({
    ...{ rowId, productId, invoiceNo: BILL, quantity: 2, plannedPrice: 5, discountPrice: 4.5, discountEnabled: true },
    discounts: [{ discountId: 5, discountWin: 1, discountCard: '', cardType: 0 }],
  });
  till.dispatch(addRowsBulk([row(1, CAKE), row(2, WINE), row(3, CAKE)], BILL));
  card([{ discountId: 8, priority: 1 }]);
});

afterEach(async () => {
  till.dispatch({ type: 'LOG_OUT' });
  // The log-out looks there, too, and needs the store for what it finds.
  await loadPendingPayment();
  holdStore(null);
});

test('rows are paid with points and cost money again, at the price that they had', () => {
  till.dispatch(applyBonusPointsPayment(BILL, [1, 2]));
  expect(prices()).toEqual([0, 4.5, 4.5]);
  expect(rows()[0]).toMatchObject({ discountEnabled: false, bonusDiscount: 8 });
  expect(rows()[0]?.discounts?.[1]).toMatchObject({ discountId: 8, discountWinPerUnit: 4.5, discountWin: 9 });
  expect(till.getState().invoices.headers.get(BILL)?.invoiceSum).toBe(18);

  till.dispatch(applyBonusPointsPayment(BILL, [3]));
  expect(prices()).toEqual([4.5, 4.5, 0]);
  const trail = till.getState().logs.list.filter(({ actionCode }) => actionCode === 437);
  expect(trail.map(({ quantity, actionSum }) => [quantity, actionSum])).toEqual([
    [1, 100],
    [1, -100],
    [1, 100],
  ]);

  till.dispatch(revertBonusPointsPaidRows({ invoiceNo: BILL }));
  expect(prices()).toEqual([4.5, 4.5, 4.5]);
  expect(rows().every(({ rowStatus, discountEnabled }) => discountEnabled && rowStatus < 8)).toBe(true);
});

test('a typed price stays when its row is no longer paid with points, and what was taken back costs none', () => {
  const mark = (rowId: number, fields: Partial<InvoiceRow>) =>
    till.dispatch(editInvoiceRow({ invoiceNo: BILL, rowId, discountEnabled: false, ...fields }));
  mark(1, { discountPrice: 4, discounts: [], rowStatus: setManuallyOverwrittenPrice(0) });
  mark(3, { rowStatus: setDeletedForFiscal(0) });
  till.dispatch(applyBonusPointsPayment(BILL, [1, 3]));
  expect(prices()).toEqual([0, 4.5, 4.5]);
  till.dispatch(applyBonusPointsPayment(BILL, []));
  expect(prices()).toEqual([4, 4.5, 4.5]);
});

test('what bonus money has paid is not paid with points as well, and goes back whole', async () => {
  till.dispatch(handleBonusPayment({ invoiceNo: BILL, clientCardId: 7 } as Invoice, 4));
  till.dispatch(applyBonusPointsPayment(BILL, [1, 3]));
  expect(prices()).toEqual([2.5, 4.5, 0]);
  till.dispatch(applyBonusPointsPayment(BILL, []));
  expect(prices()).toEqual([2.5, 4.5, 4.5]);
  await till.dispatch(revertBonusPayment(BILL, 4));
  expect(prices()).toEqual([4.5, 4.5, 4.5]);
});

test("a bill keeps its client's discount while the till works with another client", () => {
  const own = { ...discounts[1], discountId: 6, discountName: 'Regulars', discountValue: 80, discountUseType: 1 };
  till.dispatch({ type: 'Discounts/GET_SUCCESS', data: [own as Discount] });
  const clientLoyaltyDiscounts = [{ discountId: 6, priority: 1 }];
  const clientCardSnapshot = { clientCardId: 7, clientLoyaltyDiscounts } as ClientCardSnapshot;
  till.dispatch({ type: 'Invoice/EDIT_LOCAL', invoiceNo: BILL, obj: { clientCardSnapshot } });
  const price = () => till.dispatch(calculateDiscounts(rows(), selectInvoice(till.getState(), BILL)));
  card([], 8);
  price();
  expect(prices()).toEqual([4, 4, 4]);
  till.dispatch({ type: 'Invoice/EDIT_LOCAL', invoiceNo: BILL, obj: { clientCardId: null } });
  card(clientLoyaltyDiscounts, 8);
  price();
  expect(prices()).toEqual([4.5, 4.5, 4.5]);
});

test.each([
  ["another bill's card", () => card([{ discountId: 8, priority: 1 }], 8)],
  ['a card without a bonus discount', () => card([{ discountId: 5, priority: 1 }])],
])('nothing is paid with %s', (_name, choose) => {
  choose();
  till.dispatch(applyBonusPointsPayment(BILL, [1]));
  expect(prices()).toEqual([4.5, 4.5, 4.5]);
});
