import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { PaymentTypeId } from '@/core/constants/enums';
import type { TillStore } from '@/core/store/createTillStore';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { payByCard } from '@/features/cardPayments/operations/payByCard';
import { reverseCardPayment } from '@/features/cardPayments/operations/reverseCard';
import { reconcilePendingAdyenPayment } from '@/features/cardPayments/pending/reconcile';
import { cardRun } from '@/features/cardPayments/run/state';
import type { Device } from '@/features/devices/types';
import { addRowsBulk } from '@/features/invoice/actions';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { startPayment } from '@/features/payment/operations/startPayment';
import { amountsOf } from '@/features/payment/rules/amounts';
import { pairPayntPaxLocalLink } from '@/features/terminals/localLink/pairing';
import { terminalText } from '@/features/terminals/messages';
import type { Course } from '../../../backoffice/cardGuest';
import type { LinkTerminal } from '../../../backoffice/linkTerminal';
import { PAIRED_TILL, PAIRING_CODE, startLinkTerminal } from '../../../backoffice/linkTerminal';
import { answerFileRequests } from '../../../desktop/files/fileChannels';
import { linkHost } from '../testing/linkHost';
import type { Shop } from '../testing/wholeTills';
import { ADA, startShop } from '../testing/wholeTills';

const { emv } = PaymentTypeId;
/** The port of such terminals is fixed: each file of tests has an address of its own. */
const IP = '127.0.73.1';

let shop: Shop;
let till: TillStore;
let bill: number;
let terminal: LinkTerminal;
let device: Device;
let unlink: () => Promise<void>;

const state = () => till.getState();
const header = () => selectInvoice(state(), bill) as Invoice;
const pay = (sum: number) => till.dispatch(payByCard(header(), amountsOf(header(), sum), device));
const paid = () => header().payments.map(({ paymentSum }) => paymentSum);
const error = () => terminalText(state().payment.root.error ?? '');

beforeEach(async () => {
  vi.spyOn(console, 'log').mockReturnValue();
  shop = await startShop();
  till = await shop.workAt(1);
  unlink = linkHost(({ table }) => answerFileRequests(table, { userData: '/data', downloads: '/downloads' }));
  terminal = await startLinkTerminal({ ip: IP });
  const authToken = await pairPayntPaxLocalLink(IP.replaceAll('.', ','), PAIRED_TILL.serialNumber, PAIRING_CODE);
  device = { deviceId: 73, port: 'TCP', ip: IP, deviceInfo: JSON.stringify({ ...PAIRED_TILL, authToken }) };
  till.dispatch({ type: 'Devices/ADD_DEVICE', device });
  bill = await till.dispatch(addInvoice('5', ADA));
  const row = { rowId: 901, invoiceNo: bill, productId: 1, quantity: 1, plannedPrice: 30, discountPrice: 30, vat: 24 };
  till.dispatch(addRowsBulk([row as InvoiceRow], bill));
  await till.dispatch(startPayment(header(), emv));
});

afterEach(async () => {
  await unlink();
  await terminal.stop();
  vi.restoreAllMocks();
  await shop.stop();
});

interface Evening {
  what: string;
  course?: Course;
  losesPolls?: number;
  /** Whether the cashier is asked, and what is said then. */
  cashier?: boolean;
  paid: number[];
  says?: RegExp;
}

test.each<Evening>([
  { what: 'charges the card while questions about it get lost', losesPolls: 2, paid: [12.35] },
  { what: 'charges less than it was asked for', course: { holds: 400 }, paid: [4] },
  { what: 'says no', course: { declines: true }, paid: [], says: /declined \(Insufficient funds\)/ },
  {
    what: 'gives no number to ask it by, and has charged the card',
    course: { answerLost: true },
    cashier: true,
    paid: [12.35],
  },
  {
    what: 'gives no number to ask it by, and lets go of the payment',
    course: { answerLost: true, takes: 60_000 },
    cashier: false,
    paid: [],
    says: /cancelled/,
  },
])('a terminal on the local network that $what', { timeout: 20_000 }, async (evening) => {
  if (evening.course) terminal.courses.push(evening.course);
  terminal.losesPolls = evening.losesPolls ?? 0;
  const paying = pay(12.345);
  if (evening.cashier !== undefined) {
    await vi.waitFor(() => expect(cardRun().question).not.toBeNull());
    cardRun().question?.answer(evening.cashier);
  }
  expect(await paying).toBe(!evening.says);
  expect(paid()).toEqual(evening.paid);
  if (evening.says) expect(error()).toMatch(evening.says);
  // Nobody is asked about it again.
  expect(till.getState().cardPayments.hasPending).toBe(false);
});

test('the cashier cancels while the approval is on its way: it is booked; else nothing is charged', {
  timeout: 30_000,
}, async () => {
  const cancel = async () => {
    await vi.waitFor(() => expect(terminal.asked.at(-1)).toBe('GET transaction'));
    cardRun().stop?.();
  };
  terminal.courses.push({ takes: 60_000 });
  const cancelled = pay(30);
  await vi.waitFor(() => expect(terminal.asked).toContain('POST transaction'));
  cardRun().stop?.();
  expect(await cancelled).toBe(false);
  expect(error()).toMatch(/cancelled/);
  terminal.courses.push({ takes: 300, refusesCancel: true });
  const paying = pay(30);
  await cancel();
  expect(await paying).toBe(true);
  expect(paid()).toEqual([30]);
});

test('a terminal that gives no number and does not stop is asked about before the next payment', {
  timeout: 20_000,
}, async () => {
  const say = async (hasPaid: boolean) => {
    await vi.waitFor(() => expect(cardRun().question).not.toBeNull());
    cardRun().question?.answer(hasPaid);
  };
  terminal.courses.push({ answerLost: true, takes: 500, refusesCancel: true });
  const first = pay(12);
  await say(false);
  expect(await first).toBe(false);
  await vi.waitFor(() => expect(terminal.payments).toHaveLength(1));
  const second = pay(12);
  await say(true);
  expect(await second).toBe(true);
  expect(terminal.payments).toHaveLength(1);
  expect(paid()).toEqual([12]);
});

const reverse = async (): Promise<void> => {
  const { payments } = header();
  const [payment] = payments;
  if (!payment) throw new Error('There is no payment');
  await till.dispatch(reverseCardPayment({ payment, payments, device }, { tell: () => {}, onStop: () => {} }));
};

test.each([
  { what: 'money', isForgetful: false },
  { what: 'money that the terminal knows nothing more of', isForgetful: true },
])('$what goes back once, however often its answer is lost', { timeout: 30_000 }, async ({ isForgetful }) => {
  await pay(10);
  terminal.isForgetful = isForgetful;
  terminal.courses.push({ answerLost: true });
  await reverse();
  await reverse();
  expect(paid()).toEqual([10, -10]);
  expect(terminal.asked.filter((each) => each === 'POST transaction')).toHaveLength(2);
});

test('money that has gone back before the till died stands on the bill after its start', {
  timeout: 30_000,
}, async () => {
  await pay(10);
  void reverse();
  await vi.waitFor(() => expect(terminal.payments[0]?.voided).toBe(true));
  till = await shop.startAgain(1);
  expect(await till.dispatch(reconcilePendingAdyenPayment())).toBe('recorded');
  expect(paid()).toEqual([10, -10]);
});

test('a terminal that is off takes no money, and the screen can be left at once', async () => {
  await terminal.stop();
  expect(await pay(30)).toBe(false);
  expect(error()).toMatch(/connection failed/);
  terminal = await startLinkTerminal({ ip: IP });
});
