import { connect } from 'node:net';
import axios from 'axios';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { setTransport } from '@/core/api/http';
import { PaymentTypeId } from '@/core/constants/enums';
import type { TillStore } from '@/core/store/createTillStore';
import { actionTime } from '@/core/utils/timeStamps';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { changeInvoice } from '@/features/billing/operations/changeInvoice';
import { submitInvoice } from '@/features/billing/operations/submitInvoice';
import { addRowsBulk } from '@/features/invoice/actions';
import { setClosingInvoice } from '@/features/invoice/activeInvoiceStore';
import { getToPaySum } from '@/features/invoice/rules/payments';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice, InvoicePayment, InvoiceRow } from '@/features/invoice/types';
import { showPayment } from '@/features/payment/entry/shownPayment';
import { isPaymentTypeDisabled, offeredPaymentTypes } from '@/features/payment/offeredTypes';
import { whyNotVoid } from '@/features/payment/operations/giveBack';
import { processInvoicePayment } from '@/features/payment/operations/processInvoicePayment';
import { amountsOf } from '@/features/payment/rules/amounts';
import type { PaymentAmounts } from '@/features/payment/types';
import { chargeRoomWithHotellinx } from '@/features/roomCharges/hotellinx/charge';
import { createTransactionIdForInvoice, hotellinxEnquiry } from '@/features/roomCharges/hotellinx/steps';
import { getMewsRooms, searchMewsCustomers } from '@/features/roomCharges/mews/api';
import { chargeMewsGuest } from '@/features/roomCharges/mews/charge';
import { getOperaRooms } from '@/features/roomCharges/opera/api';
import { chargeOperaReservation } from '@/features/roomCharges/opera/charge';
import type { RoomChargeFailure } from '@/features/roomCharges/operations/answers';
import { payAnotherWay } from '@/features/roomCharges/operations/chargeRoom';
import { tryAgain } from '@/features/roomCharges/operations/tryAgain';
import { selectHotelSystem, selectUnconfirmedTransfer } from '@/features/roomCharges/selectors';
import { selectShifts } from '@/features/shifts/selectors';
import { guestsOfRoom, openHotel } from '../../../backoffice/demo/hotel';
import type { Hotel } from '../../../backoffice/hotel';
import { startHotel } from '../../../backoffice/hotel';
import type { Shop } from '../testing/wholeTills';
import { ADA, allSent, startShop } from '../testing/wholeTills';

const { cash, hotelPay } = PaymentTypeId;

let shop: Shop;
let hotel: Hotel;
let till: TillStore;
let bill: number;
/** What the bill's page was told. */
let told: PaymentAmounts[];
let leavePage: () => void;

const state = () => till.getState();
const header = () => selectInvoice(state(), bill) as Invoice;
const atOffice = () => shop.office.tables.get('bills', bill)?.header;
const sums = (payments: readonly InvoicePayment[] = header().payments) =>
  payments.map(({ paymentType, paymentSum }) => [paymentType, paymentSum]);
const toasts = () =>
  state()
    .toaster.toasts.map(({ message }) => message)
    .join('\n');
const isOpen = () => selectUnconfirmedTransfer(state(), bill) !== undefined;
/** What the waiter's shift and that of the till have taken. */
const soldInShifts = () => selectShifts(state()).map(({ sale }) => sale);

const sell = (price: number) => {
  const row = { rowId: 900 + price, invoiceNo: bill, productId: 1, quantity: 1, plannedPrice: price };
  till.dispatch(addRowsBulk([{ ...row, discountPrice: price, vat: 24 } as InvoiceRow], bill));
};

async function openBill(cashpointId: number): Promise<void> {
  till = await shop.workAt(cashpointId);
  bill = await till.dispatch(addInvoice('5', ADA));
  sell(20);
  told = [];
  leavePage = showPayment({ invoiceNo: bill, confirmPayment: (amounts) => told.push(amounts) });
}

/** As if another till had done it, which the hub then tells. */
function paidElsewhere(fields: Partial<Invoice>): void {
  const lastUpdateTime = actionTime(Date.now() + 1000);
  const payment = { rowId: 2_000_001, invoiceNo: bill, paymentType: cash, paymentSum: 20 } as InvoicePayment;
  const changed = { ...atOffice(), payments: [payment], paid: 20, lastUpdateTime, ...fields } as Invoice;
  shop.office.tables.edit('bills', bill, { header: changed });
  till.dispatch(
    fields.closed
      ? { type: 'Socket/DELETE_INVOICE', payload: changed }
      : { type: 'Socket/GOT_INVOICE', payload: changed },
  );
}

beforeEach(async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  globalThis.tillTcpClient = connect;
  shop = await startShop();
  hotel = await startHotel({ guestsOf: guestsOfRoom });
  openHotel(shop.office, hotel.port);
});

afterEach(async () => {
  leavePage();
  globalThis.tillTcpClient = undefined;
  vi.restoreAllMocks();
  await hotel.stop();
  await shop.stop();
});

describe('a hotel that the till asks itself', () => {
  const details = { hotelId: 1, room: '101' };
  const press = async (): Promise<RoomChargeFailure | null> => {
    const transactionId = till.dispatch(createTransactionIdForInvoice(bill));
    const found = await till.dispatch(hotellinxEnquiry({ ...details, transactionId }));
    if (!found.ok) throw new Error(found.error.kind);
    const guest = found.value[1];
    if (!guest) throw new Error('Nobody is there');
    return till.dispatch(chargeRoomWithHotellinx(header(), { details, transactionId, guest }));
  };

  beforeEach(() => openBill(1));

  test('puts a bill on the room once, however often somebody presses', async () => {
    const failures = await Promise.all([press(), press(), press()]);
    expect(failures.filter((failure) => failure === null)).toHaveLength(1);
    expect(hotel.postings).toMatchObject([{ room: '101', guest: 'Otto Holm', cents: 2000 }]);
    expect(header().payments).toMatchObject([
      { paymentType: hotelPay, clientName: 'Otto Holm', room: '101', hotelId: 1 },
    ]);
    expect(told).toEqual([{ paid: 0, currentPayment: 20, toPay: 0, toPayBack: 0, endInvoice: true }]);
    expect([isOpen(), state().payment.root.roomChargePending, !!header().closed]).toEqual([false, false, true]);
  });

  test('reads a transfer and hangs up: after a restart and one more coffee the room is charged once, the coffee is left', async () => {
    hotel.courses.push({ answerLost: true });
    expect((await press())?.texts.join()).toMatch(/may already be on the room/);
    leavePage();
    till = await shop.startAgain(1);
    sell(3);
    expect([isOpen(), !!whyNotVoid(state(), bill), isPaymentTypeDisabled(state(), header(), cash)]).toEqual([
      true,
      true,
      true,
    ]);
    expect(await till.dispatch(tryAgain(bill))).toBeNull();
    expect(hotel.postings.map(({ cents }) => cents)).toEqual([2000]);
    const [first = '', second = ''] = hotel.frames.filter((frame) => frame.includes('PPTR'));
    const mark = 32 + 22;
    expect([first[mark], second[mark]]).toEqual(['0', '1']);
    expect(first.slice(0, mark) + first.slice(mark + 1)).toBe(second.slice(0, mark) + second.slice(mark + 1));
    expect([sums(), getToPaySum(header()), header().closed]).toEqual([[[hotelPay, 20]], 3, null]);
    // The hotel would still ask the guest for it.
    expect(whyNotVoid(state(), bill)).toBe('labels.hotelPay.voidCharged');
  });

  test.each([
    ['the hotel says no', { declines: '2004' }, false, /cannot charge/],
    ['the line breaks, and nobody knows', { requestLost: true }, true, /may already be/],
  ])('%s', async (_what, course, stays, says) => {
    hotel.courses.push(course);
    expect((await press())?.texts.join()).toMatch(says);
    expect([isOpen(), sums(), hotel.postings]).toEqual([stays, [], []]);
    // Said a second time it holds for the first one, too.
    if (stays) {
      hotel.courses.push({ declines: '2003' });
      await till.dispatch(tryAgain(bill));
      expect(isOpen()).toBe(false);
      expect(toasts()).toMatch(/not charged: The guest has checked out/);
    }
  });

  test('a hotel that is off has charged nobody; asked again for an open charge it says nothing of the first time', async () => {
    hotel.courses.push({ answerLost: true });
    await press();
    await hotel.stop();
    expect((await till.dispatch(tryAgain(bill)))?.texts.join()).toMatch(/No connection/);
    expect(isOpen()).toBe(true);
    till.dispatch(payAnotherWay(bill));
    const guest = { guestNo: 1, name: 'Ines Holm' };
    const again = chargeRoomWithHotellinx(header(), { details, transactionId: '123456', guest });
    expect((await till.dispatch(again))?.texts.join()).toMatch(/No connection/);
    expect([isOpen(), isPaymentTypeDisabled(state(), header(), cash)]).toEqual([false, false]);
  });

  test('a bill that was paid in cash elsewhere meanwhile has both payments, and the cashier reads what to give back', async () => {
    till.dispatch(submitInvoice(bill));
    await allSent(till);
    hotel.courses.push({ takes: 300 });
    const charging = press();
    await vi.waitFor(() => expect(state().payment.root.roomChargePending).toBe(true));
    paidElsewhere({});
    expect(await charging).toBeNull();
    expect(sums()).toEqual([
      [cash, 20],
      [hotelPay, 20],
    ]);
    expect(toasts()).toMatch(/Give back 20.00: room 101/);
    till.dispatch(changeInvoice({ closed: actionTime() }, bill));
    till.dispatch(submitInvoice(bill));
    await allSent(till);
    expect(atOffice()?.closed).toBeTruthy();
    expect(toasts()).not.toMatch(/Its total is/);
  });

  test('a bill that ends elsewhere while nobody knows names its room to the cashier, and the record goes', async () => {
    till.dispatch(submitInvoice(bill));
    await allSent(till);
    hotel.courses.push({ answerLost: true });
    await press();
    paidElsewhere({ closed: actionTime() });
    await vi.waitFor(() => expect(isOpen()).toBe(false));
    expect(toasts()).toMatch(new RegExp(`Check room 101 .* ${bill} was closed elsewhere`));
  });

  test('an open charge can always be settled, though rooms are charged another way by now, or not at all', async () => {
    hotel.courses.push({ answerLost: true });
    await press();
    till.dispatch({ type: 'Mews/SET_MEWS_STATUS', isActive: true });
    till.dispatch({ type: 'Payment/AVAILABLE_PAYMENT_TYPES', data: { enableHotelPay: false } });
    expect(offeredPaymentTypes(state(), bill).map(({ paymentTypeId }) => paymentTypeId)).toContain(hotelPay);
    expect(isPaymentTypeDisabled(state(), header(), hotelPay)).toBe(false);
    expect(await till.dispatch(tryAgain(bill))).toBeNull();
    expect(sums()).toEqual([[hotelPay, 20]]);
  });
});

const mews = async () => {
  const [room] = await getMewsRooms('101');
  const [guest] = await searchMewsCustomers('holm');
  if (!room || !guest) throw new Error('Nobody is there');
  return till.dispatch(chargeMewsGuest(header(), guest, room));
};

const opera = async () => {
  const [reservation] = await getOperaRooms('101', 'holm');
  if (!reservation) throw new Error('Nobody is there');
  return till.dispatch(chargeOperaReservation(header(), reservation));
};

describe.each([
  ['mews', mews, 'POST Mews/Orders'],
  ['opera', opera, 'POST v2/Opera/Charge'],
] as const)('rooms that the back office charges by %s', (system, press, request) => {
  /** With what the waiters get for serving outside. */
  const SUM = 22;
  const charged = () => shop.office.tables.all('roomCharges').map(({ invoiceNo, sum }) => [invoiceNo, sum]);

  beforeEach(async () => {
    shop.office.tables.put('hotelSystems', 2, { cashpointId: 2, system });
    await openBill(2);
    await vi.waitFor(() => expect(selectHotelSystem(state())).toBe(system));
    till.dispatch(submitInvoice(bill));
    await allSent(till);
  });

  test('a bill is charged once for a double press, and counts once in the shifts', async () => {
    const failures = await Promise.all([press(), press()]);
    expect(failures.filter((failure) => failure === null)).toHaveLength(1);
    expect(charged()).toEqual([[bill, SUM]]);
    expect(sums()).toEqual([[hotelPay, SUM]]);
    expect(soldInShifts()).toEqual([SUM, SUM]);
    setClosingInvoice(null);
    till.dispatch(submitInvoice(bill));
    await allSent(till);
    expect([sums(atOffice()?.payments), !!atOffice()?.closed]).toEqual([[[hotelPay, SUM]], true]);
  });

  const sellUnheard = async () => {
    sell(3);
    await vi.waitFor(() => expect(header().invoiceSum).toBe(25.3));
  };
  const payInCash = async () => {
    await till.dispatch(processInvoicePayment(header(), cash, amountsOf(header(), 5), '', true));
    till.dispatch(submitInvoice(bill));
    await allSent(till);
  };

  test.each([
    ['with a coffee that the back office has not heard of', sellUnheard, /does not have the latest invoice/],
    ['of which a part was paid in cash', payInCash, /must pay the whole invoice/],
  ])('a bill %s is put on no room', async (_which, change, says) => {
    await change();
    expect((await press())?.texts.join()).toMatch(says);
    expect([charged(), isOpen()]).toEqual([[], false]);
  });

  test('a refusal is told in its own words, and leaves the bill free', async () => {
    shop.office.tables.edit('bills', bill, { header: { ...(atOffice() as Invoice), canceled: true } });
    expect((await press())?.texts).toEqual(['This invoice is paid already']);
    expect([isOpen(), charged(), sums()]).toEqual([false, [], []]);
  });

  test('a refusal in an answer of success leaves the bill free, too', async () => {
    const body = '{"error":{"messages":[{"languageCode":"en","text":"The guest has left"}]}}';
    shop.office.disturbances.add(request, { kind: 'stranger', status: 200, body }, 1);
    expect((await press())?.texts).toEqual(['The guest has left']);
    expect([isOpen(), charged(), sums()]).toEqual([false, [], []]);
  });

  test('an answer that is lost is found on the back office’s copy', async () => {
    shop.office.disturbances.add(request, { kind: 'cutAfter' }, 1);
    expect(await press()).toBeNull();
    expect([charged(), sums(), soldInShifts(), told.length]).toEqual([[[bill, SUM]], [[hotelPay, SUM]], [SUM, SUM], 1]);
  });

  test('a browser that sends a lost request once more by itself is refused, and the room was charged all the same', async () => {
    shop.office.disturbances.add(request, { kind: 'cutAfter' }, 1);
    const once = axios.getAdapter('http');
    setTransport((config) => once(config).catch((error) => (error.response ? Promise.reject(error) : once(config))));
    expect(await press()).toBeNull();
    expect([charged(), sums(), isOpen()]).toEqual([[[bill, SUM]], [[hotelPay, SUM]], false]);
  });

  test('a request that got lost charges nobody, and is never sent again by itself', async () => {
    shop.office.disturbances.add(request, { kind: 'cutBefore' }, 1);
    expect((await press())?.texts.join()).toMatch(/may already be on the room/);
    expect((await till.dispatch(tryAgain(bill)))?.texts.join()).toMatch(/press Pay another way/);
    expect([charged(), isOpen()]).toEqual([[], true]);
    till.dispatch(payAnotherWay(bill));
    expect(await press()).toBeNull();
    expect(charged()).toEqual([[bill, SUM]]);
  });

  test('a payment that comes with the bill’s copy while nobody waits for it is booked for who works here, and the page goes on', async () => {
    shop.office.disturbances.add(request, { kind: 'cutAfter' }, 1);
    const stillOut = shop.office.disturbances.add(/GET (Closed)?Invoices/, { kind: 'cutBefore' });
    await press();
    expect([isOpen(), sums()]).toEqual([true, []]);
    stillOut();
    till.dispatch({ type: 'Waiter/EXIT' });
    till.dispatch({ type: 'Socket/GOT_INVOICE', payload: atOffice() as Invoice });
    till.dispatch({ type: 'Waiter/SELECT_SUCCESS', waiter: { vxUserId: ADA, userGid: 1, userRights: {} } });
    await vi.waitFor(() => expect(told).toHaveLength(1));
    expect([isOpen(), sums(), soldInShifts()]).toEqual([false, [[hotelPay, SUM]], [SUM, SUM]]);
  });

  test.each([
    ['paid by the room', [], /^(?!.*room)/is],
    ['paid in cash as well', [5], /Give back 5.00: room 101 was charged 22.00/],
  ])('a bill that ends elsewhere, %s, gets its room charge from the copy', async (_how, inCash, says) => {
    shop.office.disturbances.add(request, { kind: 'cutAfter' }, 1);
    const stillOut = shop.office.disturbances.add(/GET (Closed)?Invoices/, { kind: 'cutBefore' });
    await press();
    stillOut();
    leavePage();
    const more = inCash.map((paymentSum) => ({ rowId: 2_000_001, invoiceNo: bill, paymentType: cash, paymentSum }));
    const payments = [...(atOffice()?.payments ?? []), ...more];
    const closed = { ...atOffice(), payments, closed: actionTime() } as Invoice;
    shop.office.tables.edit('bills', bill, { header: closed });
    till.dispatch({ type: 'Socket/DELETE_INVOICE', payload: closed });
    await vi.waitFor(() => expect(isOpen()).toBe(false));
    await allSent(till);
    expect(toasts()).toMatch(says);
    expect(sums(atOffice()?.payments)).toEqual([[hotelPay, SUM], ...inCash.map((sum) => [cash, sum])]);
  });
});
