import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { DiscountKind, PaymentTypeId } from '@/core/constants/enums';
import type { ThunkAction } from '@/core/store/thunk';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { changeInvoice, changeInvoiceAndCharge } from '@/features/billing/operations/changeInvoice';
import { deleteInvoiceRow } from '@/features/billing/operations/deleteRows';
import { runWaitingDiscounts } from '@/features/billing/operations/discountRuns';
import { submitInvoiceByIndex } from '@/features/billing/operations/sendInvoice';
import { handleClosedElsewhere } from '@/features/billing/operations/serverCopies';
import { handleInvoiceSubmitOnClose, submitInvoice } from '@/features/billing/operations/submitInvoice';
import { addRow, addRowWithSides } from '@/features/billing/ordering/operations/addRow';
import {
  decreaseInvoiceRowQuantity,
  handleInvoiceRowChange,
  increaseInvoiceRowQuantity,
} from '@/features/billing/ordering/operations/changeRow';
import { handleEditRowsPriceClass } from '@/features/billing/ordering/operations/priceClass';
import { mergeInvoices } from '@/features/billing/regrouping/operations/mergeInvoices';
import { editInvoiceTable } from '@/features/billing/regrouping/operations/moveInvoice';
import { splitBill } from '@/features/billing/regrouping/operations/splitBill';
import { splitInvoiceByRowsV2, updateInvoiceAfterSplit } from '@/features/billing/regrouping/operations/splitInvoice';
import { voidInvoice } from '@/features/billing/reversal/operations/voidInvoice';
import { editInvoiceRow } from '@/features/invoice/actions';
import {
  setDeletedForFiscal,
  setManuallyOverwrittenPrice,
  setPaid,
  setPrinted,
} from '@/features/invoice/rules/rowStatus';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice, InvoicePayment, InvoiceRow } from '@/features/invoice/types';
import { cancelInvoicePayment } from '@/features/payment/operations/cancelInvoicePayment';
import { confirmPayment } from '@/features/payment/operations/confirmPayment';
import { processInvoicePayment } from '@/features/payment/operations/processInvoicePayment';
import { amountsOf } from '@/features/payment/rules/amounts';
import { printKitchenReceipt } from '@/features/printing/kitchen/kitchenPrinting';
import { openShift } from '@/features/shifts/operations/openShift';
import { shiftChange } from '@/features/shifts/rules/changes';
import type { ShiftRecord } from '@/features/shifts/types';
import type { Waiter } from '@/features/waiter/types';
import type { Bill, Row } from '../../../backoffice/bills';
import { orderedRow } from '../testing/orderedRow';
import type { Shop } from '../testing/smallShop';
import { BEER, BOTTLE, BURGER, CHARGE, CHEESE, closeShop, HAM, openShop, toldToKitchen } from '../testing/smallShop';

const { cash, emv, bonusPayment, customPayment, bankTransfer } = PaymentTypeId;
const ADA = 11;
const MARTA = 21;

let shop: Shop;
let bill: number;

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'], now: Date.UTC(2026, 11, 31, 18) });
  shop = openShop();
  bill = await run(addInvoice('5', ADA));
});

afterEach(() => {
  closeShop();
  vi.useRealTimers();
});

const run = <R>(action: ThunkAction<R>): R => shop.till.dispatch(action);
const state = () => shop.till.getState();
const rows = (invoiceNo = bill) => selectInvoiceRows(state(), invoiceNo);
const header = (invoiceNo = bill) => selectInvoice(state(), invoiceNo) as Invoice;
const food = (invoiceNo = bill) => rows(invoiceNo).filter(({ productId }) => productId !== CHARGE);
const charges = () => rows().filter(({ productId }) => productId === CHARGE);
const priced = () => vi.advanceTimersByTimeAsync(600);

const discountsOn = (some: readonly InvoiceRow[]) =>
  some.flatMap(({ discounts = [] }) => discounts).reduce((sum, { discountWin }) => sum + discountWin, 0);

const order = (productId: number, fields?: Partial<InvoiceRow>) => orderedRow(bill, productId, fields);

test('six burgers come with six cheeses, and all that the guest chose is cooked', () => {
  const cheese = { id: 7, modifierId: 1, productId: CHEESE, quantity: 1, price: 0 };
  const wish = { id: 8, modifierId: 2, noteText: 'well done', quantity: null };
  run(
    addRowWithSides(
      { productId: BURGER },
      { 2: [wish], 1: [cheese] },
      order(BURGER, { quantity: 6, toLogicPrinter: 6, specialWish: ['no nuts'] }),
    ),
  );
  const [burger, side, deposit] = rows();
  expect(burger).toMatchObject({
    quantity: 6,
    toLogicPrinter: 6,
    specialWish: ['no nuts', 'well done'],
    hasSides: true,
  });
  expect(burger?.modifiers).toMatchObject([
    { invoiceRowId: side?.rowId },
    { noteText: 'well done', invoiceRowId: null },
  ]);
  expect(side).toMatchObject({ productId: CHEESE, quantity: 6, toLogicPrinter: 6, masterRowId: burger?.rowId });
  expect(side?.specialWish).toBeNull();
  expect(deposit).toMatchObject({ quantity: 12, toLogicPrinter: 12, masterRowId: side?.rowId, plannedPrice: 0.1 });
});

test('two quick presses add two, with their deposits, and the kitchen hears of just these', () => {
  run(addRow(order(BEER)));
  const [shown] = rows() as [InvoiceRow];
  run(handleInvoiceRowChange(shown, 'toLogicPrinter', 0));
  run(increaseInvoiceRowQuantity(shown));
  run(increaseInvoiceRowQuantity(shown));
  expect(rows()).toMatchObject([
    { quantity: 3, toLogicPrinter: 2 },
    { quantity: 3, toLogicPrinter: 3 },
  ]);
});

test('what a guest has paid a part of keeps its price, whatever offer the next order completes', async () => {
  const burger = () => run(addRow(order(BURGER)));
  burger();
  burger();
  run(runWaitingDiscounts(bill));
  const prices = () => food().map(({ discountPrice }) => discountPrice);
  const [price] = prices();
  await run(processInvoicePayment(header(), PaymentTypeId.cash, amountsOf(header(), 5), '', true));
  burger();
  run(runWaitingDiscounts(bill));
  expect(prices()).toEqual([price, price, expect.closeTo((price as number) * 0.6667, 2)]);
});

test('what is taken off is off the total at once, before the bill is priced anew', async () => {
  run(addRow(order(BURGER)));
  const { invoiceSum } = header();
  run(addRow(order(HAM)));
  await run(deleteInvoiceRow(food()[1] as InvoiceRow));
  expect(header().invoiceSum).toBe(invoiceSum);
});

/** A burger with cheese, on which there is a deposit. */
function orderBurger(): InvoiceRow {
  const cheese = { id: 7, modifierId: 1, productId: CHEESE, quantity: 1, price: 1 };
  run(addRowWithSides({ productId: BURGER }, { 1: [cheese] }, order(BURGER)));
  return food()[0] as InvoiceRow;
}

test('a dish that goes before its bill was sent is one message to the kitchen, with all that hangs on it', async () => {
  const burger = orderBurger();
  run(printKitchenReceipt(bill));
  const heard = toldToKitchen(shop.till).length;
  await run(deleteInvoiceRow(burger));
  await run(deleteInvoiceRow(burger));
  expect(food()).toEqual([]);
  expect(toldToKitchen(shop.till).slice(heard)).toEqual([
    [
      [BURGER, -1],
      [CHEESE, -1],
      [BOTTLE, -2],
    ],
  ]);
});

test.each([
  ['has', true],
  ['may have', false],
])(
  'where nothing sold may disappear, what the back office %s is taken back by rows of their own',
  async (_, answers) => {
    const data = { enableLVFiscal: { booleanValue: true } };
    shop.till.dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data, statisticsConfig: [] });
    const shown = orderBurger();
    run(submitInvoice(bill));
    const { handle } = shop.office;
    shop.office.handle = (request) => {
      const answer = handle(request);
      if (!answers && request.url.endsWith('AddInvoice')) throw new Error('The line broke');
      return answer;
    };
    await shop.send().catch(() => {});
    run(handleInvoiceRowChange(shown, 'quantity', 2, 1));
    await run(deleteInvoiceRow(shown));
    await run(deleteInvoiceRow(shown));
    await priced();
    expect(rows().map(({ quantity }) => quantity)).toEqual([2, 2, 4, -2, -2, -4]);
    expect(rows().filter(({ toLogicPrinter }) => toLogicPrinter !== 0)).toEqual([]);
    const [burger, cheese, deposit] = rows().slice(3);
    expect([burger?.masterRowId, cheese?.masterRowId, deposit?.masterRowId]).toEqual([
      undefined,
      burger?.rowId,
      cheese?.rowId,
    ]);
    expect(header().invoiceSum).toBe(0);
    expect(discountsOn(rows())).toBeCloseTo(0, 4);
  },
);

test('where nothing sold may disappear, the service charge on what was taken back is taken back, too', async () => {
  const data = { ...state().config.posConfigV2, enableLVFiscal: { booleanValue: true } };
  shop.till.dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data, statisticsConfig: [] });
  const shown = orderBurger();
  await priced();
  run(printKitchenReceipt(bill));
  run(submitInvoice(bill));
  await shop.send();
  const sold = charges();
  expect(sold).toMatchObject([{ quantity: 1, own: { synced: true } }]);
  await run(deleteInvoiceRow(shown));
  await priced();
  expect(charges().map(({ quantity, plannedPrice }) => quantity * plannedPrice)).toEqual([
    sold[0]?.plannedPrice,
    -(sold[0]?.plannedPrice as number),
  ]);
  expect(header().invoiceSum).toBe(0);
});

test('where nothing sold may disappear, nobody is charged for the service of what was taken back, whoever it is for by now', async () => {
  const data = { ...state().config.posConfigV2, enableLVFiscal: { booleanValue: true } };
  shop.till.dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data, statisticsConfig: [] });
  run(addRow(order(BURGER)));
  run(submitInvoice(bill));
  await shop.send();
  const [burger] = food() as [InvoiceRow];
  await run(deleteInvoiceRow(burger));
  run(addRow(order(BEER)));
  await priced();
  const sold = charges().map(({ plannedPrice }) => plannedPrice);
  expect(sold).toHaveLength(1);
  shop.till.dispatch(editInvoiceRow({ invoiceNo: bill, rowId: burger.rowId, clientId: 2 }));
  await priced();
  expect(charges().map(({ plannedPrice }) => plannedPrice)).toEqual(sold);
});

test('what discounts take off a row that the guest was shown follows its quantity, however that changes', () => {
  run(addRow(order(BURGER, { quantity: 2 })));
  run(runWaitingDiscounts(bill));
  const [shown] = food() as [InvoiceRow];
  const ofOne = discountsOn([shown]) / 2;
  expect(ofOne).toBeGreaterThan(0);
  run(handleInvoiceRowChange(shown, 'rowStatus', setPrinted(shown.rowStatus)));
  const changes = [
    [4, () => run(handleInvoiceRowChange(shown, 'quantity', 4))],
    [3, () => run(decreaseInvoiceRowQuantity(shown))],
    [0, () => run(handleInvoiceRowChange(shown, 'quantity', 0))],
    [1, () => run(increaseInvoiceRowQuantity(shown))],
  ] as const;
  for (const [quantity, change] of changes) {
    change();
    run(runWaitingDiscounts(bill));
    expect(food()).toMatchObject([{ quantity, discountPrice: shown.discountPrice }]);
    expect(discountsOn(food())).toBeCloseTo(ofOne * quantity, 4);
  }
});

test('a service charge that was taken off stays off, and guests who become one pay one', async () => {
  for (const clientId of [1, 2, 3]) run(addRow(order(BURGER, { clientId, discountEnabled: false })));
  await priced();
  expect(charges().map(({ clientId, plannedPrice }) => [clientId, plannedPrice])).toEqual([
    [1, 1],
    [2, 1],
    [3, 1],
  ]);
  await run(deleteInvoiceRow(charges()[2] as InvoiceRow));
  for (const row of rows()) if (row.clientId === 2) run(handleInvoiceRowChange(row, 'clientId', 1));
  await priced();
  expect(charges().map(({ clientId, plannedPrice }) => [clientId, plannedPrice])).toEqual([[1, 2]]);
});

test('a bill that takes the number of one that was given up has a service charge again', async () => {
  run(addRow(order(BURGER)));
  await priced();
  await run(deleteInvoiceRow(charges()[0] as InvoiceRow));
  await run(deleteInvoiceRow(food()[0] as InvoiceRow));
  run(handleInvoiceSubmitOnClose(bill, true, null));
  expect(await run(addInvoice('6', ADA))).toBe(bill);
  run(addRow(order(BURGER)));
  await priced();
  expect(charges()).toHaveLength(1);
});

test('guests who say only after paying that they take it along have paid what stands on the bill', async () => {
  shop.till.dispatch({ type: 'WebOrders/LOAD_DINE_MODES', dineModes: [{ dineModeId: 1, disableServiceCharge: true }] });
  run(addRow(order(BURGER)));
  await priced();
  const { invoiceSum } = header();
  const payment = { rowId: 1, paymentType: cash, paymentSum: invoiceSum } as InvoicePayment;
  shop.till.dispatch({ type: 'Payment/CONFIRM', invoiceNo: bill, params: payment, paymentTime: '' });
  run(changeInvoiceAndCharge({ invoiceDineMode: 1 }, bill));
  await priced();
  expect([header().invoiceSum, charges().length]).toEqual([invoiceSum, 1]);
});

test('the oldest bill takes over what stands on the others, but not what is paid on them', async () => {
  const [second, paid] = [await run(addInvoice('6', ADA)), await run(addInvoice('7', ADA))];
  run(addRow(order(HAM, { clientId: 4 })));
  run(addRow(order(HAM, { invoiceNo: second, clientId: 2 })));
  run(addRow(order(HAM, { invoiceNo: second, clientId: 9 })));
  run(addRow(order(HAM, { invoiceNo: paid })));
  run(submitInvoice(second));
  await shop.send();
  const payment = { rowId: 1, paymentType: cash, paymentSum: 1 } as InvoicePayment;
  shop.till.dispatch({ type: 'Payment/CONFIRM', invoiceNo: paid, params: payment, paymentTime: '' });
  await run(mergeInvoices([paid, second, bill], ADA));
  await shop.send();
  expect(food().map(({ clientId }) => clientId)).toEqual([4, 5, 6]);
  expect([header(second), food(paid).length]).toEqual([undefined, 1]);
  const { tables } = shop.office;
  expect(tables.get('bills', second)).toMatchObject({ merged: true, header: { closed: expect.any(String) } });
  expect(tables.get('bills', bill)?.rows.filter(({ productId }) => productId === HAM)).toHaveLength(3);
});

test('what others did to the bills while this till was offline is known before they become one', async () => {
  const [second, paid] = [await run(addInvoice('6', ADA)), await run(addInvoice('7', ADA))];
  for (const invoiceNo of [second, paid]) {
    run(addRow(order(HAM, { invoiceNo })));
    run(submitInvoice(invoiceNo));
  }
  await shop.send();
  for (const online of [false, true]) shop.till.dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online } });
  const { tables } = shop.office;
  const [told, settled] = [tables.get('bills', second), tables.get('bills', paid)] as [Bill, Bill];
  const beer = { ...(told.rows[0] as Row), rowId: 2_000_001, productId: BEER };
  tables.put('bills', second, { ...told, rows: [...told.rows, beer] });
  tables.put('bills', paid, { ...settled, header: { ...settled.header, closed: '2026-12-31T18:00:00+00:00' } });
  await run(mergeInvoices([bill, second, paid], ADA));
  expect(food().map(({ productId }) => productId)).toEqual([HAM, BEER]);
});

test('a bill that another till has ended goes into no other one, though it is still here', async () => {
  const paid = await run(addInvoice('6', ADA));
  run(addRow(order(HAM, { invoiceNo: paid })));
  run(submitInvoice(paid));
  await shop.send();
  run(addRow(order(BURGER, { invoiceNo: paid })));
  run(handleClosedElsewhere(paid));
  await run(mergeInvoices([bill, paid], ADA));
  expect([food().length, food(paid).length]).toEqual([0, 2]);
});

test('a bill is split with its discount, without what somebody took off meanwhile, and both parts are sent', async () => {
  const share = {
    discountId: 5,
    discountKind: 7,
    discountType: 5,
    discountName: '',
    discountValue: 50,
    wholeInvoice: true,
  };
  shop.till.dispatch({ type: 'Discounts/GET_SUCCESS', data: [{ ...share, validDays: [1, 2, 3, 4, 5, 6, 7] }] });
  run(changeInvoice({ manualDiscounts: [5], editableDiscountValue: 80 }, bill));
  for (const productId of [BURGER, HAM, BEER]) run(addRow(order(productId)));
  const [burger, ham] = food() as [InvoiceRow, InvoiceRow];
  const screen = header();
  await run(deleteInvoiceRow(ham));
  const part = await run(addInvoice('5', ADA));
  run(splitInvoiceByRowsV2(screen, [burger, ham], part));
  run(updateInvoiceAfterSplit(screen, [burger.rowId, ham.rowId], ADA));
  await shop.send();
  expect(food(part)).toMatchObject([{ productId: BURGER, discountPrice: 6.4, oldRowId: burger.rowId }]);
  expect(food().map(({ productId }) => productId)).toEqual([BEER, 5]);
  const { tables } = shop.office;
  const sumOf = (invoiceNo: number) => tables.get('bills', invoiceNo)?.header.invoiceSum;
  expect([sumOf(bill), sumOf(part)]).toEqual([header().invoiceSum, header(part).invoiceSum]);
});

test('an amount off a bill stays where it was given when the bill is split', async () => {
  const amount = {
    discountId: 5,
    discountKind: DiscountKind.AMOUNT_UP_TO,
    discountType: 5,
    discountName: '',
    discountValue: 0,
  };
  const offer = { ...amount, wholeInvoice: true, validDays: [1, 2, 3, 4, 5, 6, 7] };
  shop.till.dispatch({ type: 'Discounts/GET_SUCCESS', data: [offer] });
  run(changeInvoice({ manualDiscounts: [5], editableDiscountValue: 2 }, bill));
  for (const productId of [BURGER, BEER]) run(addRow(order(productId)));
  const [burger] = food() as [InvoiceRow];
  const part = run(splitBill({ invoiceNo: bill, parts: [[burger.rowId]] }));
  expect([header(), header(part)]).toMatchObject([{ manualDiscounts: [5] }, { manualDiscounts: [] }]);
});

test('a bill costs the same again when its only payment is taken back', async () => {
  const fixed = { discountEnabled: false, discountPrice: 5 };
  const typed = { plannedPrice: 5, rowStatus: setManuallyOverwrittenPrice(0) };
  run(addRow(order(BURGER)));
  run(addRow(order(BEER, { ...fixed, ...typed })));
  run(addRow(order(HAM, { ...fixed, paidWithBonusPoints: true, discountPrice: 0 })));
  run(addRow(order(BURGER, { ...fixed, quantity: -1, originalDocRowId: 5 })));
  run(addRow(order(HAM, { quantity: -1 })));
  await priced();
  const before = rows().map(({ discountPrice }) => discountPrice);
  const payment = { rowId: 1, invoiceNo: bill, paymentType: cash, paymentSum: 1 } as InvoicePayment;
  shop.till.dispatch({ type: 'Payment/CONFIRM', invoiceNo: bill, params: payment, paymentTime: '' });
  await run(cancelInvoicePayment(header(), header().payments[0] as InvoicePayment));
  await priced();
  expect(rows().map(({ discountPrice }) => discountPrice)).toEqual(before);
  const discounted = rows().filter(({ discountEnabled }) => discountEnabled);
  expect(discounted.map(({ productId, quantity }) => [productId, quantity])).toEqual([
    [BURGER, 1],
    [HAM, -1],
  ]);
});

test('money that was taken for a bill which another till has ended meanwhile is booked', async () => {
  run(addRow(order(HAM)));
  run(submitInvoice(bill));
  await shop.send();
  const shown = header();
  const { tables } = shop.office;
  const there = tables.get('bills', bill) as Bill;
  tables.put('bills', bill, { ...there, header: { ...there.header, closed: '2026-12-31T18:00:00+00:00' } });
  shop.till.dispatch({ type: 'Socket/DELETE_INVOICE', payload: { invoiceNo: bill } });
  const payment = { rowId: 7, invoiceNo: bill, paymentType: emv, paymentSum: 8 } as InvoicePayment;
  await run(confirmPayment(shown, payment, [], true));
  await run(submitInvoiceByIndex(bill));
  expect(tables.get('bills', bill)?.header.payments).toMatchObject([{ rowId: 7, paymentSum: 8 }]);
  expect(header()).toBeUndefined();
});

const shift = (fields: Partial<ShiftRecord>): ShiftRecord =>
  ({
    ...shiftChange({ currency: 'EUR', cashpointId: 1 } as ShiftRecord, {}),
    vxUserId: ADA,
    opened: '',
    ...fields,
  }) as ShiftRecord;

test('a void takes back what the bill had brought into the shifts, and no more, also when a manager stepped in', async () => {
  shop.till.dispatch({ type: 'Waiter/SELECT_SUCCESS', waiter: { vxUserId: ADA, userRights: {} } as Waiter });
  run(openShift(shift({ shiftNo: 1, isPosShift: true, sale: 100 })));
  run(openShift(shift({ shiftNo: 2, sale: 100 })));
  run(addRow(order(BURGER, { discountEnabled: false })));
  const paid = (paymentType: number, paymentSum: number, fields: Partial<InvoicePayment> = {}) =>
    ({ rowId: paymentSum, paymentType, paymentSum, ...fields }) as InvoicePayment;
  const tip = { paymentTypeDto: { paying: false, tip: true } };
  const web = { fromWeb: true };
  const payments = [
    paid(cash, 10),
    paid(emv, 5),
    paid(bonusPayment, 3),
    paid(customPayment, 2, tip),
    paid(bankTransfer, 7, web),
  ];
  run(changeInvoice({ payments }, bill));
  run(voidInvoice({ invoiceNo: bill }, MARTA));
  run(voidInvoice({ invoiceNo: bill }, MARTA));
  await shop.send();
  const taken = [
    [cash, -10],
    [customPayment, -2],
  ];
  for (const { sale, shiftPayments, voidInvCount } of state().shifts.shifts) {
    expect([sale, voidInvCount]).toEqual([90, 1]);
    expect(shiftPayments.map(({ paymentTypeId, saleAmount }) => [paymentTypeId, saleAmount])).toEqual(taken);
  }
  expect(shop.office.tables.get('bills', bill)?.header).toMatchObject({ canceled: true });
});

test('a bill on which nothing ever was gives its number back when it is voided', async () => {
  run(voidInvoice({ invoiceNo: bill }, ADA));
  expect(await run(addInvoice(null, ADA))).toBe(bill);
});

test('another price list changes what may still change, and a wrong one can be taken back', () => {
  const settings = { changePriceWithPrGrp: { intValue: 1 }, defaultPriceList: { intValue: 1 } };
  const data = { ...shop.till.getState().config.posConfigV2, ...settings };
  const lunch = {
    salePriceGid: 2,
    prices: { [HAM]: 0, [BURGER]: 7 },
    validSalePriceGroup: { validDays: [1, 2, 3, 4, 5, 6, 7], vat: 10 },
  };
  shop.till.dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data });
  shop.till.dispatch({ type: 'SalePriceGroups/GET_SALE_PRICE_GROUPS_PRICES_SUCCESS', data: { 2: lunch } });
  run(addRow(order(HAM)));
  run(addRow(order(BURGER)));
  for (const rowStatus of [setPrinted(0), setDeletedForFiscal(0), setPaid(0)])
    run(addRow(order(BURGER, { rowStatus })));
  run(handleEditRowsPriceClass(2, rows()));
  expect(food().map(({ plannedPrice, priceClass }) => [plannedPrice, priceClass])).toEqual([
    [0, 2],
    [7, 2],
    [8, 1],
    [8, 1],
    [8, 1],
  ]);
  run(handleEditRowsPriceClass(null, rows(), 2));
  expect(food().map(({ plannedPrice, priceClass }) => [plannedPrice, priceClass])).toEqual([
    [23.45, 1],
    [12.9, 1],
    [8, 1],
    [8, 1],
    [8, 1],
  ]);
});

test.each([
  [{ tableId: 9, tableName: '9' }, '9', 0],
  [{ tableId: null }, null, 0],
  [{ tableId: 9, tableName: '9', dineMode: 1 }, '9', 1],
  [{ tableId: 5, tableName: '5' }, '5', 0],
])('a bill of table 5 is moved to %o', (place, tableId, invoiceDineMode) => {
  run(editInvoiceTable({ invoiceNo: bill }, place));
  expect(header()).toMatchObject({ tableId, invoiceDineMode });
});
