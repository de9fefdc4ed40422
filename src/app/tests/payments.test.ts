/*
 * Takes payments on a whole till that talks to a back office started for each test, and checks
 * that the bill, the open shifts and the office agree on the money. Tests put rows on the current
 * bill with sell, take money with pay, and read the outcome through header, the shifts' takings
 * and atOffice. These helpers look at the shared variable bill, so a test that opens another bill
 * assigns it there first. What goes to the office travels through queues, which is why a test
 * waits before it looks there.
 */
import 'fake-indexeddb/auto';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { DiscountType, DiscountUseType, PaymentTypeId } from '@/core/constants/enums';
import { envConfig } from '@/core/constants/environment';
import { setKeyValueEntries } from '@/core/platform/keyValueStore';
import { memoryEntries } from '@/core/platform/memoryEntries';
import { provideService } from '@/core/services';
import type { TillStore } from '@/core/store/createTillStore';
import { holdStore } from '@/core/store/holder';
import { numberToFixed } from '@/core/utils/numbers';
import { actionTime } from '@/core/utils/timeStamps';
import { handleActivate } from '@/features/auth/operations/handleActivate';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { submitInvoice } from '@/features/billing/operations/submitInvoice';
import { voidInvoice } from '@/features/billing/reversal/operations/voidInvoice';
import { payWithCardOf } from '@/features/clientPayments/payWithClient';
import { requestClientCard } from '@/features/clients/operations/readClients';
import { resolveClientCardForReceipt } from '@/features/clients/rules/invoiceClient';
import type { ClientCard } from '@/features/clients/types';
import { addClientCardToInvoice } from '@/features/crm/operations/addClientCardToInvoice';
import type { Discount } from '@/features/discounts/types';
import { generateInvoiceVornPayQr } from '@/features/everyPay/operations/everyPay';
import { addRowsBulk } from '@/features/invoice/actions';
import { setClosingInvoice, setOpenInvoice } from '@/features/invoice/activeInvoiceStore';
import { getToPaySum, isPaidInFull } from '@/features/invoice/rules/payments';
import { isPaid, setDeletedForFiscal } from '@/features/invoice/rules/rowStatus';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice, InvoicePayment, InvoiceRow } from '@/features/invoice/types';
import { closeBill } from '@/features/payment/closing/closeBill';
import { cancelInvoicePayment } from '@/features/payment/operations/cancelInvoicePayment';
import { confirmApiWrittenPayment } from '@/features/payment/operations/confirmPayment';
import { availablePaymentTypes, getPaymentTypes } from '@/features/payment/operations/loads';
import { processInvoicePayment } from '@/features/payment/operations/processInvoicePayment';
import { startPaymentWithType } from '@/features/payment/operations/startPayment';
import { amountsOf } from '@/features/payment/rules/amounts';
import { selectStepOf } from '@/features/payment/selectors';
import { wayOfPaying } from '@/features/paymentTypes/waysOfPaying';
import { buildClientCardReceiptConf } from '@/features/printing/receipt/clientCard';
import { getInvoiceInfoConf } from '@/features/printing/receipt/invoiceInfo';
import { openShift } from '@/features/shifts/operations/openShift';
import { shiftChange } from '@/features/shifts/rules/changes';
import type { ShiftRecord } from '@/features/shifts/types';
import type { RunningBackOffice } from '../../../backoffice/server';
import { startBackOffice } from '../../../backoffice/server';
import { Dice } from '../../../tests/simulation/dice';
import { makeStore } from '../store';
import { waysOfPaying } from '../waysOfPaying';

const { cash, fakeEmv, bonusPayment } = PaymentTypeId;
const LUNCH_VOUCHER = 101;
const ADA = 11;

let office: RunningBackOffice;
let till: TillStore;
let bill: number;

/**
 * Read afresh at each call, because a header taken before a dispatch goes on showing the old bill.
 * Tests that need exactly such an outdated header keep one in before.
 */
const state = () => till.getState();
const header = () => selectInvoice(state(), bill) as Invoice;
const setOnline = (online: boolean) => till.dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online } });

const newShift = (fields: Partial<ShiftRecord>): ShiftRecord => ({
  ...shiftChange({ currency: 'EUR', userGid: 1, cashpointId: 1, salepointId: 1 } as ShiftRecord, {}),
  opened: actionTime(),
  ...fields,
});

const sell = (plannedPrice: number, quantity = 1, fields: Partial<InvoiceRow> = {}) => {
  // Counting the rows already there gives each row on the bill its own number: 1,000,000, then
  // 1,000,001. The given fields are spread last, so a test can override what it needs, and a
  // negative quantity makes a row that gives money back.
  const rowId = 1_000_000 + selectInvoiceRows(state(), bill).length;
  const row = { rowId, invoiceNo: bill, productId: 1, quantity, plannedPrice, discountPrice: plannedPrice, vat: 24 };
  till.dispatch(addRowsBulk([{ ...row, ...fields }], bill));
};

/** Enters the sum as the cashier does: the rest or the change follows from it. */
const pay = (paymentTypeId: number, sum: number, mayChange = true) => {
  // The step of the payment type, such as 0.05 for coins, goes into the amounts. With 15 of 25
  // already paid, 20 in cash becomes a payment of 10 with 10 in change.
  const amounts = amountsOf(header(), sum, selectStepOf(state(), paymentTypeId));
  return till.dispatch(processInvoicePayment(header(), paymentTypeId, amounts, '', mayChange));
};

/** Bills don't end before somebody has written down what they are for. */
const asksWhatFor = { featureMandatory: { booleanValue: true, intValue: 3 }, askFeature: { intValue: 1 } };

const sumsOf = (payments: readonly InvoicePayment[] = []) =>
  payments.map(({ paymentType, paymentSum }) => [paymentType, paymentSum]);
const atOffice = () => office.tables.get('bills', bill)?.header;
/** What a shift has taken, by payment type. */
const takings = (shift: Pick<ShiftRecord, 'shiftPayments'> | undefined) => {
  const sums = new Map<number | null, number>();
  for (const { paymentTypeId, saleAmount } of shift?.shiftPayments ?? []) {
    // Rounding after each addition keeps binary fractions from piling up. Types whose sum is 0 are
    // dropped afterwards, so money taken and given back looks the same as money never taken.
    sums.set(paymentTypeId, Math.round(((sums.get(paymentTypeId) ?? 0) + saleAmount) * 100) / 100);
  }
  return Object.fromEntries([...sums].filter(([, sum]) => sum !== 0));
};
const arrived = () =>
  vi.waitFor(() => {
    expect(state().offline.outbox).toEqual([]);
    expect(state().shifts.shiftsToSend).toEqual([]);
  });

beforeEach(async () => {
  office = await startBackOffice();
  envConfig.API = office.address;
  till = makeStore({
    entries: memoryEntries(new Map()),
    // Nothing is painted here, so work meant for after a paint runs in the next round of the event
    // loop.
    afterPaint: (run) => void setImmediate(run),
    log: () => {},
    report: () => {},
  });
  holdStore(till);
  setKeyValueEntries(memoryEntries(new Map()));
  await till.restore();
  await till.dispatch(handleActivate('1111-2222-3333'));
  await Promise.all([till.dispatch(getPaymentTypes(0)), till.dispatch(availablePaymentTypes())]);
  till.dispatch({ type: 'Config/LOAD_CURRENCY_SUCCESS', currency: { currencyCode: 'EUR', rounding: 0.05 } });
  till.dispatch({ type: 'Waiter/SELECT_SUCCESS', waiter: { vxUserId: ADA, userGid: 1, userRights: {} } });
  till.dispatch({ type: 'Counters/SUCCESS_LOAD_INITIAL', data: { invoiceNo: 1_000_001 } });
  // Two shifts are open: the till's own at index 0 and Ada's at index 1. What she takes is booked
  // in both, so a test may look at either.
  till.dispatch(openShift(newShift({ shiftNo: 1, vxUserId: 0, isPosShift: true })));
  till.dispatch(openShift(newShift({ shiftNo: 2, vxUserId: ADA })));
  bill = await till.dispatch(addInvoice('5', ADA));
  setOnline(true);
});

afterEach(async () => {
  till.stop();
  holdStore(null);
  await office.stop();
});

test('part in cash with change, the rest by card: the office has both, and the shifts what was taken', async () => {
  sell(12.5, 2);
  // The bill is 25: 10 in cash leaves 15, the card's 5 leaves 10, and the 20 handed over pays
  // those 10 with 10 in change. Takings are therefore 20 in cash, not the 30 that crossed the
  // counter.
  expect(await pay(cash, 10)).toEqual({ endInvoice: false });
  expect(header().closed).toBeNull();
  expect(await pay(fakeEmv, 5)).toEqual({ endInvoice: false });
  expect(await pay(cash, 20)).toEqual({ endInvoice: true });
  expect(header().payments.at(-1)).toMatchObject({ paymentSum: 10, cashIn: 20, cashOut: 10, vxUserId: ADA, posId: 1 });
  expect(header().closed).not.toBeNull();

  till.dispatch(submitInvoice(bill));
  await arrived();
  expect(atOffice()?.closed).toBeTruthy();
  expect(sumsOf(atOffice()?.payments)).toEqual([
    [cash, 10],
    [fakeEmv, 5],
    [cash, 10],
  ]);
  // Once the office has the closed bill the till lets go of it, so from here the office's copy is
  // the one to read.
  expect(header()).toBeUndefined();
  for (const { shift } of office.tables.all('shifts')) {
    expect(shift).toMatchObject({ sale: 25, invoices: 1 });
    expect(takings(shift as ShiftRecord)).toEqual({ [cash]: 20, [fakeEmv]: 5 });
  }
});

// In coins 10.02 settles at 10.00 and 10.03 at 10.05. Whoever hands over exactly 10.03 pays just
// that, and no rounded sum is noted; the same goes for 0.02, which would round to nothing, and for
// 10, which needs no rounding.
test.each([
  { price: 10.02, handed: 20, paid: 10, change: 10, settledAt: 10 },
  { price: 10.03, handed: 10.05, paid: 10.05, change: 0, settledAt: 10.05 },
  { price: 10.03, handed: 10.03, paid: 10.03, change: 0, settledAt: undefined },
  { price: 0.02, handed: 0.02, paid: 0.02, change: 0, settledAt: undefined },
  { price: 10, handed: 10, paid: 10, change: 0, settledAt: undefined },
])('$price in coins of 0.05: $paid paid, $change back', async ({ price, handed, paid, change, settledAt }) => {
  sell(price);
  expect(await pay(cash, handed)).toEqual({ endInvoice: true });
  expect(header()).toMatchObject({ payments: [{ paymentSum: paid, cashOut: change }], paid });
  expect(header().roundedSum ?? undefined).toBe(settledAt);
});

test('a card pays to the cent, and what coins then settle is its sum and theirs', async () => {
  // The card's 5.01 leaves 5.01, which coins settle with 5.00. The bill is then settled at 5.01 +
  // 5.00 = 10.01, not at 10.00, the whole bill rounded.
  sell(10.02);
  await pay(fakeEmv, 5.01);
  expect(await pay(cash, 5)).toEqual({ endInvoice: true });
  expect(header().roundedSum).toBe(10.01);
});

test('however a bill is paid, it ends when nothing is left, and its receipt tells what was paid', async () => {
  const dice = new Dice(1);
  setOnline(false);
  // Prices get three decimals, down to 0.001, while coins may be as coarse as 1, so many bills
  // cannot be paid to the last fraction and have to end all the same.
  till.dispatch({ type: 'Config/LOAD_SUCCESS', config: [{ keyword: 'decimalPlacesPrice', intValue: 3 }] });
  for (let run = 0; run < 200; run += 1) {
    const rounding = dice.pick([0.01, 0.05, 0.1, 1]) ?? 1;
    till.dispatch({ type: 'Config/LOAD_CURRENCY_SUCCESS', currency: { currencyCode: 'EUR', rounding } });
    bill = await till.dispatch(addInvoice(null, ADA));
    sell(dice.between(1, 20_000) / 1000, dice.between(1, 3));
    while (!header().closed) {
      const type = dice.happens(0.5) ? cash : fakeEmv;
      const left = getToPaySum(header(), selectStepOf(state(), type));
      const isAll = dice.happens(0.5) || left < 1;
      // Where nothing is left to pay, the loop goes round until the dice say cash. As 0 is below 1
      // it counts as all that is left, and that cash payment of 0 must end the bill.
      if (left === 0 && type !== cash) continue;
      const { endInvoice } = await pay(type, isAll ? left : dice.between(1, left * 100) / 100);
      if (isAll) expect(endInvoice).toBe(true);
    }
    const receipt = getInvoiceInfoConf(state(), header(), selectInvoiceRows(state(), bill));
    const { invoiceSum, payments } = header();
    // The receipt's sum is compared with what was paid, not with invoiceSum, since coins may have
    // settled the bill at another sum. The JSON is shown on failure and tells which bill it was.
    expect([receipt['{invoiceSum}'], receipt['{toPay}']], JSON.stringify({ rounding, invoiceSum, payments })).toEqual([
      numberToFixed(header().paid),
      '0.00',
    ]);
  }
});

test('what coins had settled no longer holds once they went back and a card pays', async () => {
  // The question about what the bill is for keeps it open after it is paid in full, so that rows
  // and payments can still change.
  till.dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data: asksWhatFor });
  sell(10.02);
  await pay(cash, 10);
  expect(header()).toMatchObject({ roundedSum: 10, closed: null });
  sell(5);
  // The bill is now 15.02 and the card's 5.02 fills it to the cent, so the 10 that coins had
  // settled no longer holds. With that payment back and 5 in cash instead, 15 is paid and becomes
  // the rounded sum; it goes again with the coins.
  await pay(fakeEmv, 5.02);
  expect(header().roundedSum).toBeNull();

  await till.dispatch(cancelInvoicePayment(header(), header().payments[1] as InvoicePayment));
  await pay(cash, 5);
  expect(header().roundedSum).toBe(15);
  await till.dispatch(cancelInvoicePayment(header(), header().payments[1] as InvoicePayment));
  expect(header().roundedSum).toBeNull();
});

test('two presses at once make one payment', async () => {
  sell(10);
  // Both calls start before either is awaited, as with a double tap. allSettled is needed because
  // the second one is refused, which would make Promise.all throw.
  const [first, second] = await Promise.allSettled([pay(cash, 10), pay(cash, 10)]);
  expect([first?.status, second?.status]).toEqual(['fulfilled', 'rejected']);
  expect(sumsOf(header().payments)).toEqual([[cash, 10]]);
  await expect(pay(cash, 0)).rejects.toThrow('ended already');
  // Taking back a payment of a bill that has ended changes nothing: paid stays 10 and the shift
  // keeps its sale.
  await till.dispatch(cancelInvoicePayment(header(), header().payments[0] as InvoicePayment));
  expect(header()).toMatchObject({ paid: 10 });
  expect(state().shifts.shifts[1]).toMatchObject({ invoices: 1, sale: 10 });
});

test('a payment taken back leaves no trace in the sums, also when it was typed twice', async () => {
  sell(30);
  await pay(cash, 20);
  await pay(LUNCH_VOUCHER, 5);
  till.dispatch(submitInvoice(bill));
  await arrived();
  const [typedWrong, voucher] = header().payments as [InvoicePayment, InvoicePayment];
  // The same payment is taken back twice, and the second time must change nothing. The rows still
  // count as paid, because the voucher's 5 remains; only when that goes too do they open up for
  // discounts again.
  till.dispatch(cancelInvoicePayment(header(), typedWrong));
  till.dispatch(cancelInvoicePayment(header(), typedWrong));
  expect(sumsOf(header().payments)).toEqual([[LUNCH_VOUCHER, 5]]);
  expect(selectInvoiceRows(state(), bill).every(({ rowStatus }) => isPaid(rowStatus))).toBe(true);

  await till.dispatch(cancelInvoicePayment(header(), voucher));
  expect(selectInvoiceRows(state(), bill)[0]).toMatchObject({ discountEnabled: true });
  expect(selectInvoiceRows(state(), bill).some(({ rowStatus }) => isPaid(rowStatus))).toBe(false);
  await arrived();
  expect(atOffice()).toMatchObject({ payments: [], paid: 0, closed: null });
  for (const { shift } of office.tables.all('shifts')) {
    expect(shift).toMatchObject({ sale: 0, invoices: 0 });
    expect(takings(shift as ShiftRecord)).toEqual({});
  }
});

test('in an outage money is taken and given back, and the office hears it all afterwards', async () => {
  setOnline(false);
  sell(30);
  await pay(cash, 20);
  await till.dispatch(cancelInvoicePayment(header(), header().payments[0] as InvoicePayment));
  expect(state().shifts.shifts.map(({ sale }) => sale)).toEqual([0, 0]);
  await pay(fakeEmv, 30);
  till.dispatch(submitInvoice(bill));
  expect(atOffice()).toBeUndefined();

  setOnline(true);
  till.dispatch({ type: 'Offline/SEND' });
  await vi.waitFor(() => expect(atOffice()?.closed).toBeTruthy());
  expect(sumsOf(atOffice()?.payments)).toEqual([[fakeEmv, 30]]);
  expect(takings(state().shifts.shifts[0])).toEqual({ [fakeEmv]: 30 });
});

test('a credit invoice is settled when all of it was given back, not before', async () => {
  sell(15, -2);
  // The bill is 15 times -2, so -30. Giving back 20 by card leaves -10 open, and only the -10 in
  // cash ends it. A check that took any negative rest for paid would end it too early.
  const reversed = { paid: 0, currentPayment: -20, toPay: 0, toPayBack: 0 };
  expect(await till.dispatch(processInvoicePayment(header(), fakeEmv, reversed))).toEqual({ endInvoice: false });
  expect(await pay(cash, -10)).toEqual({ endInvoice: true });
  expect(header()).toMatchObject({ paid: -30 });
  expect(state().shifts.shifts[0]).toMatchObject({ sale: -30 });
});

test('web payments count in the shifts once, when the bill ends', async () => {
  sell(30);
  const web = { rowId: 7, paymentType: PaymentTypeId.paidInWeb, paymentSum: 20, fromWeb: true } as InvoicePayment;
  // The web payment is put straight on the bill, without the till taking it, so no shift knows of
  // it yet. It is booked when the cash ends the bill: 10 + 20 = 30.
  till.dispatch({ type: 'Invoice/EDIT_LOCAL', invoiceNo: bill, obj: { payments: [web], paid: 20 } });
  await pay(cash, 10);
  expect(state().shifts.shifts[0]).toMatchObject({ sale: 30, invoices: 1 });
  expect(takings(state().shifts.shifts[0])).toEqual({ [cash]: 10, [PaymentTypeId.paidInWeb]: 20 });
});

test('neither points nor payments on the web are takings, and none go when they are taken back or their bill is void', async () => {
  // Adding 0 turns a -0 into 0; toEqual tells the two apart.
  const sale = () => state().shifts.shifts.map((shift) => shift.sale + 0);
  const clientLoyaltyDiscounts = [{ discountId: 1, priority: 1 }];
  const card = { clientCardId: 7, bonusBalance: 50, clientLoyaltyDiscounts };
  const { MANUAL: discountType } = DiscountType;
  const bonus = { discountId: 1, discountType, discountUseType: DiscountUseType.BONUS };
  till.dispatch({ type: 'Discounts/GET_SUCCESS', data: [bonus as Discount] });
  till.dispatch({ type: 'Clients/READ_CLIENT_CARD_SUCCESS', data: card as never });
  sell(30);
  const web = { rowId: 7, invoiceNo: bill, paymentType: PaymentTypeId.paidInWeb, paymentSum: 5, fromWeb: true };
  const payBoth = async () => {
    const fields = { clientCardId: 7, payments: [web as InvoicePayment], paid: 5 };
    till.dispatch({ type: 'Invoice/EDIT_LOCAL', invoiceNo: bill, obj: fields });
    await pay(bonusPayment, 10);
    expect(header().payments).toHaveLength(2);
  };
  await payBoth();
  for (const payment of header().payments) await till.dispatch(cancelInvoicePayment(header(), payment));
  expect([header().payments, sale()]).toEqual([[], [0, 0]]);
  await payBoth();
  till.dispatch(voidInvoice(header(), ADA));
  bill = await till.dispatch(addInvoice('6', ADA));
  sell(5);
  till.dispatch(voidInvoice(header(), ADA));
  expect(sale()).toEqual([0, 0]);
  // Voided bills are counted in full, 30 + 5 = 35, in fields of their own, while the sale stays 0.
  expect(state().shifts.shifts[0]).toMatchObject({ voidInvCount: 2, voidInvSum: 35 });
});

test('bonus money takes off the bill what the client gives of it, local tax and all, and puts as much back', async () => {
  const forgetWays = provideService('waysOfPaying', waysOfPaying);
  const bonus = { discountId: 1, discountType: DiscountType.MANUAL, discountUseType: DiscountUseType.BONUS };
  const card = { clientCardId: 7, bonusBalance: 500, clientLoyaltyDiscounts: [{ discountId: 1, priority: 1 }] };
  till.dispatch({ type: 'Discounts/GET_SUCCESS', data: [bonus as Discount] });
  till.dispatch({ type: 'Clients/READ_CLIENT_CARD_SUCCESS', data: card as never });
  till.dispatch({
    type: 'Cashpoint/LOAD_CONFIG_SUCCESS',
    data: { cashpointId: 1, salepointId: 1, localTax: 4 } as never,
  });
  for (const price of [8, 8.13, 8.27]) {
    bill = await till.dispatch(addInvoice(null, ADA));
    till.dispatch({ type: 'Invoice/EDIT_LOCAL', invoiceNo: bill, obj: { clientCardId: 7 } });
    // Taken off, and kept by law: a refund of the bill leaves these out.
    for (const quantity of [1, -1]) sell(4, quantity, { rowStatus: setDeletedForFiscal(0) });
    sell(price, 2);
    // Kept to compare with: bonus money lowers the bill's sum instead of only counting as paid,
    // and taking it back has to restore this sum exactly.
    const { invoiceSum } = header();
    await pay(bonusPayment, 5);
    // The first two rows are the ones taken off, which keep their price of 4; the bonus may lower
    // only the price of the row that was sold.
    expect(selectInvoiceRows(state(), bill).map(({ discountPrice }) => discountPrice === 4)).toEqual([
      true,
      true,
      false,
    ]);
    // Two pieces share the 5, so a rounded price can leave the sum a cent off; 0.011 allows that
    // cent and a little for binary fractions.
    expect(Math.abs(header().invoiceSum - (invoiceSum - 5))).toBeLessThan(0.011);
    await till.dispatch(cancelInvoicePayment(header(), header().payments[0] as InvoicePayment));
    expect(header().invoiceSum).toBe(invoiceSum);

    await pay(fakeEmv, 9);
    // The bonus pays whatever the card left, so the bill shrinks to about the 9 that the card has
    // paid.
    expect(await pay(bonusPayment, getToPaySum(header()))).toEqual({ endInvoice: true });
    expect(Math.abs(header().invoiceSum - 9)).toBeLessThan(0.011);
    expect(isPaidInFull(header())).toBe(true);
  }
  forgetWays();
});

test('web payments count once also where the guest leaves at once', async () => {
  sell(30);
  const web = { rowId: 7, paymentType: PaymentTypeId.paidInWeb, paymentSum: 20, fromWeb: true } as InvoicePayment;
  till.dispatch({ type: 'Invoice/EDIT_LOCAL', invoiceNo: bill, obj: { payments: [web], paid: 20 } });
  // Payment and closing are started together, so both may try to end the bill; the sale must still
  // be 10 + 20, counted once.
  await Promise.all([pay(cash, 10), till.dispatch(closeBill(bill, {}))]);
  const { closed } = header();
  // Work for after a paint runs in setImmediate, so one round is let pass to see that it doesn't
  // end the bill a second time.
  await new Promise(setImmediate);
  expect(header().closed).toBe(closed);
  expect(state().shifts.shifts[0]).toMatchObject({ sale: 30, invoices: 1 });
});

test('a payment that the office has booked itself counts once, with its own time, also where the bill came back first', async () => {
  sell(30);
  const paymentTime = '2026-03-01T12:00:00+02:00';
  const gift = { rowId: 7, invoiceNo: bill, paymentType: LUNCH_VOUCHER, paymentSum: 15, paymentTime } as InvoicePayment;
  // Taken before the payment arrives, this header doesn't know of it. Payment 7 is already on the
  // bill and must not be added again, so 15 of 30 is paid; payment 8 is new and ends the bill.
  const before = header();
  till.dispatch({ type: 'Invoice/EDIT_LOCAL', invoiceNo: bill, obj: { payments: [gift], paid: 15 } });
  expect(await till.dispatch(confirmApiWrittenPayment(before, gift))).toEqual({ endInvoice: false });
  expect(await till.dispatch(confirmApiWrittenPayment(before, { ...gift, rowId: 8 }))).toEqual({ endInvoice: true });
  expect(header().payments).toMatchObject([
    { rowId: 7, paymentTime },
    { rowId: 8, paymentTime },
  ]);
  expect(state().shifts.shifts[0]).toMatchObject({ sale: 30, invoices: 1 });
});

test('a bill that another till has ended takes no money, also while its last changes wait here', async () => {
  sell(10);
  const before = header();
  const paying = () => till.dispatch(processInvoicePayment(before, cash, amountsOf(before, 10)));
  // First the bill is only marked, then it is deleted here. The payment uses the header kept from
  // before in both cases, as a payment screen that is still open would.
  till.dispatch({ type: 'Invoice/MARK', invoiceNo: bill, marks: { isOverThere: true } });
  await expect(paying()).rejects.toThrow('closed on another POS');
  till.dispatch({ type: 'Socket/DELETE_INVOICE', payload: { invoiceNo: bill } });
  await expect(paying()).rejects.toThrow('closed on another POS');
  expect(state().shifts.shifts[0]).toMatchObject({ sale: 0, invoices: 0 });
});

test('nothing is booked without a word why', async () => {
  sell(10);
  const before = header();
  await expect(pay(cash, 0)).rejects.toThrow('The amount cannot be 0');
  await expect(pay(cash, 5, false)).rejects.toThrow('Enter the exact amount');
  await expect(pay(bonusPayment, 5)).rejects.toThrow('Choose a client card first');
  const amounts = amountsOf(before, 10);
  // The amounts were worked out for a bill of 10 that is now 12, so they must not be booked. A
  // refusal also uses up no payment number, and each of the four shows a message.
  sell(2);
  await expect(till.dispatch(processInvoicePayment(before, fakeEmv, amounts))).rejects.toThrow('The total has changed');
  expect(header().payments).toEqual([]);
  expect(state().counters.paymentId).toBeNull();
  expect(state().toaster.toasts.filter(({ type }) => type === 'danger')).toHaveLength(4);
});

test('an account pays down to its last cent of credit', async () => {
  // The account can go down to its credit: 14.40 + 50 = 64.40. One cent more is refused with that
  // limit in the message, and the limit itself is accepted, leaving 0.01 to pay.
  const account = { clientCardId: 7, balance: 14.4, credit: 50 };
  till.dispatch({ type: 'Clients/READ_CLIENT_CARD_SUCCESS', data: account as never });
  till.dispatch({ type: 'Invoice/EDIT_LOCAL', invoiceNo: bill, obj: { clientCardId: 7 } });
  sell(64.41);
  await expect(pay(PaymentTypeId.creditCard, 64.41)).rejects.toThrow('64.40');
  expect(await pay(PaymentTypeId.creditCard, 64.4)).toEqual({ endInvoice: false });
});

test('a shop that wants to know what the bill is for ends it in the closing dialog, web payments and all', async () => {
  till.dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data: asksWhatFor });
  sell(30);
  const web = { rowId: 7, paymentType: PaymentTypeId.paidInWeb, paymentSum: 20, fromWeb: true } as InvoicePayment;
  const paidOnWeb = { payments: [web], paid: 20, feature: null as never };
  till.dispatch({ type: 'Invoice/EDIT_LOCAL', invoiceNo: bill, obj: paidOnWeb });
  // Here endInvoice says that nothing is left to pay, not that the bill is closed. The web payment
  // comes first in the list, so the cash to take back is at index 1.
  expect(await pay(cash, 10)).toEqual({ endInvoice: true });
  await till.dispatch(cancelInvoicePayment(header(), header().payments[1] as InvoicePayment));
  expect(await pay(cash, 10)).toEqual({ endInvoice: true });
  till.dispatch(closeBill(bill, {}));
  // An answer that isn't enough is kept on the bill but does not close it. Until then the shift
  // has only the 10 in cash; the 20 from the web are added on closing, and closing a second time
  // adds nothing.
  till.dispatch(closeBill(bill, { feature: 'x' }));
  expect(header()).toMatchObject({ closed: null, feature: 'x' });
  expect(state().shifts.shifts[0]).toMatchObject({ sale: 10, invoices: 0 });

  till.dispatch(closeBill(bill, { feature: 'Birthday' }));
  till.dispatch(closeBill(bill, { feature: 'Birthday' }));
  expect(header().closed).not.toBeNull();
  expect(state().shifts.shifts[0]).toMatchObject({ sale: 30, invoices: 1 });
  expect(takings(state().shifts.shifts[0])).toEqual({ [cash]: 10, [PaymentTypeId.paidInWeb]: 20 });
});

test('a bill that another till has ended while its guest paid here counts there alone', async () => {
  till.dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data: asksWhatFor });
  sell(10);
  await pay(cash, 10);
  // The cash stays in this shift, since it was taken here, but the bill itself is not counted:
  // invoices remains 0.
  till.dispatch({ type: 'Invoice/MARK', invoiceNo: bill, marks: { isOverThere: true } });
  till.dispatch(closeBill(bill, { feature: 'Birthday' }));
  expect(state().shifts.shifts[0]).toMatchObject({ sale: 10, invoices: 0 });
});

test('a bill that is signed after its waiter has gone ends without an answer that nobody asks for, and counts as theirs', async () => {
  // Without askFeature the answer is mandatory but nobody is asked for it, so it must not hold the
  // bill back. What does is the signature: the bill closes once zatcaQr is there. Both shifts
  // count it, although the waiter has left by then.
  const { featureMandatory } = asksWhatFor;
  till.dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data: { featureMandatory } });
  till.dispatch({ type: 'Cashpoint/LOAD_ZATCA_STATUS_REQUEST', data: { moduleActive: true } as never });
  sell(10);
  await pay(cash, 10);
  till.dispatch(closeBill(bill, {}));
  expect(header().closed).toBeNull();
  till.dispatch({ type: 'Waiter/EXIT' });
  till.dispatch(closeBill(bill, { zatcaQr: 'signed' } as Partial<Invoice>));
  expect(header().closed).not.toBeNull();
  expect(state().shifts.shifts.map(({ invoices }) => invoices)).toEqual([1, 1]);
});

test('a paid bill stays for its change and receipt, and the bills behind it go first', async () => {
  setOnline(false);
  sell(10);
  // A bill that is open on the screen is held back although it has been submitted. The later bill
  // overtakes it: once that one is at the office, the first must still be here with its payment.
  setOpenInvoice(bill);
  till.dispatch(submitInvoice(bill));
  await pay(cash, 20);
  const paid = bill;
  bill = await till.dispatch(addInvoice('6', ADA));
  sell(5);
  till.dispatch(submitInvoice(bill));
  setOnline(true);
  await vi.waitFor(() => expect(atOffice()).toBeDefined());
  bill = paid;
  expect([atOffice(), header().payments.length]).toEqual([undefined, 1]);

  setClosingInvoice(null);
  till.dispatch(submitInvoice(bill));
  await vi.waitFor(() => expect(sumsOf(atOffice()?.payments)).toEqual([[cash, 10]]));
  setOpenInvoice(null);
});

test('whoever pays from an account is looked for first, and must have one', async () => {
  const [JONAS, KATRI] = [2, 3];
  const forgetWays = provideService('waysOfPaying', waysOfPaying);
  const { creditCard } = PaymentTypeId;
  const asksWho = () => !!wayOfPaying(state(), creditCard)?.question?.(state(), header());
  const payWith = (clientCardId: number) =>
    till.dispatch(payWithCardOf(header(), { clientCardId } as ClientCard, creditCard, true, async () => null));
  sell(30);
  expect(asksWho()).toBe(true);
  // A refused card must leave no trace: no payment type chosen and no card on the bill. Jonas has
  // 50 on his account, so 20 are left after the 30.
  expect(await payWith(KATRI)).toBe(false);
  expect(state().payment.root.paymentType).toBeNull();
  expect(header().clientCardId).toBeNull();
  expect(await payWith(JONAS)).toBe(true);
  expect(state().payment.root).toMatchObject({ paymentType: creditCard, active: true });
  expect(asksWho()).toBe(false);
  expect(await pay(creditCard, 30)).toEqual({ endInvoice: true });
  expect(header().payments[0]).toMatchObject({ clientCardId: JONAS, paymentSum: 30 });
  expect(state().clientCards.selectedClient).toMatchObject({ balance: 20 });
  forgetWays();
});

test("a bill's card that the till has not read yet is looked at before it pays", async () => {
  const [JONAS, KATRI] = [2, 3];
  const forgetWays = provideService('waysOfPaying', waysOfPaying);
  const { creditCard, discountPayCard } = PaymentTypeId;
  const choose = async (clientCardId: number, paymentTypeId: number) => {
    till.dispatch({ type: 'Invoice/EDIT_LOCAL', invoiceNo: bill, obj: { clientCardId } });
    // With the cards cleared, the till knows no more than the card's number on the bill and has to
    // look the card up before it can start the payment.
    till.dispatch({ type: 'Clients/CLEAR_CLIENT_CARDS' });
    await till.dispatch(startPaymentWithType(header(), paymentTypeId));
    return state().payment.root.paymentType;
  };
  sell(30);
  expect(await choose(KATRI, discountPayCard)).toBeNull();
  expect(state().toaster.toasts.at(-1)).toMatchObject({ message: expect.stringContaining('cannot be used') });
  expect(await choose(404, discountPayCard)).toBeNull();
  expect(await choose(JONAS, creditCard)).toBe(creditCard);
  forgetWays();
});

test('a receipt tells what was on the card before, and a payment taken back is on it again', async () => {
  const JONAS = 2;
  const { creditCard } = PaymentTypeId;
  const jonas = (await requestClientCard({ clientCardId: JONAS })) as ClientCard;
  await till.dispatch(addClientCardToInvoice(jonas, header()));
  sell(30);
  await pay(creditCard, 12.5);
  // The payment of 12.50 takes the balance from 50 to 37.50, and the receipt must say so with or
  // without the card still in the till's state. After the payment is taken back both figures are
  // 50.
  const balances = () => {
    const card = resolveClientCardForReceipt(state().clientCards.selectedClient, header()) as ClientCard;
    const told = buildClientCardReceiptConf(state(), header(), card, []);
    return [told['{cardBalanceBefore}'], told['{cardBalance}']];
  };
  expect(balances()).toEqual(['50.0000', '37.5000']);
  till.dispatch({ type: 'Clients/CLEAR_CLIENT_CARDS' });
  expect(balances()).toEqual(['50.0000', '37.5000']);
  await till.dispatch(cancelInvoicePayment(header(), header().payments[0] as InvoicePayment));
  expect(balances()).toEqual(['50.0000', '50.0000']);
});

test('a code to pay with waits until the office has the bill as it stands', async () => {
  sell(10);
  expect(await till.dispatch(generateInvoiceVornPayQr(header()))).toContain(`${header().invoiceNo}`);
  // The test itself submits nothing: asking for the code has to bring the bill to the office, and
  // the order of the requests shows that the bill went first. In an outage it can't be sent, and
  // no code comes.
  const asked = office.requests.map(({ request }) => request);
  expect(asked.indexOf('POST EveryPay/VornPayQrCode')).toBeGreaterThan(asked.indexOf('POST Invoices/AddInvoice'));
  setOnline(false);
  expect(await till.dispatch(generateInvoiceVornPayQr(header()))).toBe('');
});
