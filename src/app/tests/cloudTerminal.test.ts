import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { PaymentTypeId } from '@/core/constants/enums';
import type { TillStore } from '@/core/store/createTillStore';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { payByCard } from '@/features/cardPayments/operations/payByCard';
import { reverseCardPayment } from '@/features/cardPayments/operations/reverseCard';
import { cardRun } from '@/features/cardPayments/run/state';
import type { Device } from '@/features/devices/types';
import { addRowsBulk } from '@/features/invoice/actions';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { startPayment } from '@/features/payment/operations/startPayment';
import { amountsOf } from '@/features/payment/rules/amounts';
import { AdyenApiAddress } from '@/features/terminals/cloud/regions';
import { printRepeatReceiptOfPayment } from '@/features/terminals/cloud/reprint';
import { readIdCardAt } from '@/features/terminals/idCardReading';
import { terminalText } from '@/features/terminals/messages';
import { topUpCard } from '@/features/topUps/operations/topUpCard';
import type { Course } from '../../../backoffice/cardGuest';
import type { TerminalCloud } from '../../../backoffice/terminalCloud';
import { terminalCloud } from '../../../backoffice/terminalCloud';
import type { Shop } from '../testing/wholeTills';
import { ADA, startShop } from '../testing/wholeTills';

const { emv, emvTip } = PaymentTypeId;
const DEVICE: Device = {
  deviceId: 71,
  port: 'SDK',
  ip: 'S1F2-000158213605',
  deviceInfo: JSON.stringify({
    apiAddress: AdyenApiAddress.Test,
    modelName: 'S1F2',
    serialNumber: '000158213605',
  }),
};

let shop: Shop;
let till: TillStore;
let bill: number;
let cloud: TerminalCloud;

const state = () => till.getState();
const header = () => selectInvoice(state(), bill) as Invoice;
const pay = (sum: number) => till.dispatch(payByCard(header(), amountsOf(header(), sum), DEVICE));
const paid = () => header().payments.map(({ paymentType, paymentSum }) => [paymentType, paymentSum]);
const error = () => terminalText(state().payment.root.error ?? '');
const printed = () =>
  state()
    .printers.jobs.map(({ receipt }) => receipt.join(''))
    .join();

beforeEach(async () => {
  vi.spyOn(console, 'log').mockReturnValue();
  shop = await startShop();
  till = await shop.workAt(1);
  cloud = terminalCloud(shop.office.tables);
  const adyenConfig = { account: 'TernAndThistle', secretExists: true, idCardKey: 'id' };
  till.dispatch({ type: 'Config/LOAD_ADYEN_CONFIG', adyenConfig });
  till.dispatch({ type: 'Devices/ADD_DEVICE', device: DEVICE });
  bill = await till.dispatch(addInvoice('5', ADA));
  const row = { rowId: 901, invoiceNo: bill, productId: 1, quantity: 1, plannedPrice: 30, discountPrice: 30, vat: 24 };
  till.dispatch(addRowsBulk([row as InvoiceRow], bill));
  await till.dispatch(startPayment(header(), emv));
});

afterEach(async () => {
  vi.restoreAllMocks();
  await shop.stop();
});

interface Evening {
  what: string;
  course?: Course;
  /** What the terminal says when it is asked again, before the truth. */
  evasions?: string[];
  sum: number;
  /** Paid of the bill before. */
  before?: number;
  paid: [number, number][];
  says?: RegExp;
}

test.each<Evening>([
  { what: 'charges what it is asked for', sum: 30, paid: [[emv, 30]] },
  { what: 'charges less than it was asked for', sum: 30, course: { holds: 1250 }, paid: [[emv, 12.5]] },
  {
    what: 'takes a tip with the last cents of a bill',
    sum: 0.3,
    before: 29.7,
    course: { tip: 30 },
    paid: [
      [emv, 29.7],
      [emvTip, 0.3],
      [emv, 0.3],
    ],
  },
  { what: 'says no', sum: 30, course: { declines: true }, paid: [], says: /not enough money/ },
  {
    what: 'charges the card, and its answer is lost; then it is busy',
    sum: 30,
    course: { answerLost: true },
    evasions: ['InProgress', 'Busy'],
    paid: [[emv, 30]],
  },
  { what: 'never hears of the order', sum: 30, course: { requestLost: true }, paid: [], says: /cancelled/ },
])(
  'a terminal in the cloud that $what',
  { timeout: 20_000 },
  async ({ sum, before, course, evasions, ...expected }) => {
    if (before) expect(await pay(before)).toBe(true);
    if (course) cloud.courses.push(course);
    cloud.evasions.push(...(evasions ?? []));
    expect(await pay(sum)).toBe(!expected.says);
    expect(paid()).toEqual(expected.paid);
    expect(!!header().closed).toBe(
      expected.paid.reduce((all, [type, part]) => all + (type === emv ? part : 0), 0) === 30,
    );
    if (expected.says) expect(error()).toMatch(expected.says);
  },
);

test('the cashier cancels: nothing is charged, unless the guest was faster', { timeout: 20_000 }, async () => {
  const cancel = async () => {
    await vi.waitFor(() => expect(cloud.asked.at(-1)).toBe('Payment'));
    cardRun().stop?.();
  };
  cloud.courses.push({ takes: 60_000 }, { takes: 300, refusesCancel: true });
  const cancelled = pay(30);
  await cancel();
  expect(await cancelled).toBe(false);
  expect(error()).toMatch(/cancelled/);
  const paying = pay(30);
  await cancel();
  expect(await paying).toBe(true);
  expect(paid()).toEqual([[emv, 30]]);
});

test('without a connection to the terminal nothing is charged, and nobody is asked', async () => {
  cloud.isOffline = true;
  expect(await pay(30)).toBe(false);
  expect(error()).toMatch(/cannot be reached/);
  expect(cardRun().question).toBeNull();
});

test('whoever charges a card where a guest of another till is just paying reads so at once, and can soon', async () => {
  const header = { MessageCategory: 'Payment', SaleID: 'VornexPOS-2', ServiceID: '1', POIID: DEVICE.ip };
  const say = (order: object) => cloud.relay(shop.office.address, 'POST', JSON.stringify({ SaleToPOIRequest: order }));
  cloud.courses.push({ takes: 60_000 });
  const other = say({
    MessageHeader: header,
    PaymentRequest: {
      SaleData: { SaleTransactionID: { TransactionID: '2000001-1' } },
      PaymentTransaction: { AmountsReq: { RequestedAmount: 5 } },
    },
  });
  expect(await pay(10)).toBe(false);
  expect(error()).toMatch(/busy/);
  await say({ MessageHeader: { ...header, MessageCategory: 'Abort' }, AbortRequest: {} });
  await other;
  expect(await pay(10)).toBe(true);
  expect(cloud.transactions).toHaveLength(1);
});

test('an order that the browser repeats by itself moves the money once, and that is booked', async () => {
  const relay = cloud.relay.bind(cloud);
  const repeatNext = (pause: number) =>
    vi.spyOn(cloud, 'relay').mockImplementationOnce(async (...order) => {
      void relay(...order);
      await new Promise((resolve) => void setTimeout(resolve, pause));
      return relay(...order);
    });
  cloud.courses.push({ takes: 300 });
  // By then a guest of another till is paying.
  cloud.evasions.push('InProgress', 'Busy', 'Busy');
  repeatNext(0);
  expect(await pay(10)).toBe(true);
  const [payment] = header().payments;
  if (!payment) throw new Error('There is no payment');
  cloud.evasions.push('Busy', 'Busy');
  repeatNext(100);
  const returning = { tell: () => {}, onStop: () => {} };
  await till.dispatch(reverseCardPayment({ payment, payments: header().payments, device: DEVICE }, returning));
  expect(paid()).toEqual([
    [emv, 10],
    [emv, -10],
  ]);
  expect(cloud.transactions).toHaveLength(2);
});

test('the guest may add a tip to a bill, but not to money on a client card, which has no place for one', async () => {
  const data = { ...state().config.posConfigV2, enableEmvTip: { booleanValue: true } };
  till.dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data, statisticsConfig: [] });
  const relay = vi.spyOn(cloud, 'relay');
  const isAskedForTip = () => {
    const { SaleToPOIRequest: order } = JSON.parse(relay.mock.lastCall?.[2] ?? '');
    return atob(order.PaymentRequest.SaleData.SaleToAcquirerData).includes('AskGratuity');
  };
  await pay(10);
  expect(isAskedForTip()).toBe(true);
  const card = { clientCardId: 2, card: '5000000002', firstName: 'Jonas', lastName: 'Berg' };
  const user = { vxUserId: ADA };
  await till.dispatch(topUpCard({ card, amount: 20, paymentTypeId: emv, paymentName: 'Card', user, device: DEVICE }));
  expect(isAskedForTip()).toBe(false);
});

test('money goes back once, however often the answer is lost, and the receipts come again', {
  timeout: 20_000,
}, async () => {
  await pay(10);
  const [payment] = header().payments;
  if (!payment) throw new Error('There is no payment');
  cloud.courses.push({ answerLost: true });
  const returning = { tell: () => {}, onStop: () => {} };
  const reverse = () =>
    till.dispatch(reverseCardPayment({ payment, payments: header().payments, device: DEVICE }, returning));
  await Promise.allSettled([reverse(), reverse()]);
  await reverse();
  expect(paid()).toEqual([
    [emv, 10],
    [emv, -10],
  ]);
  expect(cloud.transactions.map(({ amount }) => amount)).toEqual([1000, -1000]);
  const before = printed().length;
  await till.dispatch(printRepeatReceiptOfPayment(payment, DEVICE));
  expect(printed().slice(before)).toMatch(/CUSTOMER.*Total.*EUR 10\.00.*MERCHANT/s);
});

test('a guest can pay at once when nobody puts an identity card into the terminal any more', async () => {
  cloud.readings.push({ takes: 60_000 });
  const stopping = new AbortController();
  const reading = till.dispatch(readIdCardAt(DEVICE, stopping.signal));
  reading.catch(() => {});
  await vi.waitFor(() => expect(cloud.asked).toEqual(['CardAcquisition']));
  stopping.abort();
  expect(await pay(10)).toBe(true);
  await expect(reading).rejects.toThrow(/^cancel$/);
});
