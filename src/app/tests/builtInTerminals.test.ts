// @vitest-environment jsdom
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

vi.hoisted(() => {
  // The platform is read when the page loads.
  Object.assign(globalThis, { handheldPlatform: 'android', handheldPlatformVersion: '33' });
});

import { PaymentTypeId } from '@/core/constants/enums';
import { envConfig } from '@/core/constants/environment';
import { browserDevice } from '@/core/platform/browserDevice';
import { keyValueStore } from '@/core/platform/keyValueStore';
import type { TillStore } from '@/core/store/createTillStore';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { payByCard } from '@/features/cardPayments/operations/payByCard';
import { mayGoBack } from '@/features/cardPayments/operations/reversalPayments';
import { reverseCardPayment } from '@/features/cardPayments/operations/reverseCard';
import { registerAdyenPendingPaymentLifecycle } from '@/features/cardPayments/pending/reconcile';
import { ADYEN_PENDING_PAYMENT_KEY, loadPendingPayment } from '@/features/cardPayments/pending/record';
import { cardRun } from '@/features/cardPayments/run/state';
import type { Device } from '@/features/devices/types';
import { setHardwareParameters } from '@/features/hardware/operations/startHardware';
import { addRowsBulk } from '@/features/invoice/actions';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice, InvoicePayment, InvoiceRow } from '@/features/invoice/types';
import { startPayment } from '@/features/payment/operations/startPayment';
import { amountsOf } from '@/features/payment/rules/amounts';
import { cardTerminal } from '@/features/terminals/cardTerminal';
import { readIdCardAt } from '@/features/terminals/idCardReading';
import { terminalText } from '@/features/terminals/messages';
import { callTMS } from '@/features/terminals/voicecom/service';
import { startCardTerminal } from '../../../backoffice/cardTerminal';
import { TerminalSoftware } from '../../../backoffice/terminalSoftware';
import { answerTerminalRequests } from '../../../desktop/devices/terminal/terminalChannels';
import { linkHost } from '../testing/linkHost';
import type { Shop } from '../testing/wholeTills';
import { ADA, startShop } from '../testing/wholeTills';

const { emv, emvTip } = PaymentTypeId;
const ASHBURN = 55;
const VOICECOM = 65;
const NETS = 67;

let shop: Shop;
let till: TillStore;
let bill: number;
let software: TerminalSoftware;

const state = () => till.getState();
const header = () => selectInvoice(state(), bill) as Invoice;
const deviceOf = (deviceId: number): Device => ({ deviceId, port: 'SDK' });
const pay = (deviceId: number, sum = 30, tip = 0) =>
  till.dispatch(payByCard(header(), { ...amountsOf(header(), sum), emvTip: tip }, deviceOf(deviceId)));
const paid = () => header().payments.map(({ paymentType, paymentSum }) => [paymentType, paymentSum]);
const error = () => terminalText(state().payment.root.error ?? '');
const answerOnceAsked = async (hasMoved: boolean): Promise<void> => {
  await vi.waitUntil(() => cardRun().question, { timeout: 10_000 });
  cardRun().question?.answer(hasMoved);
};
const runOnDX8000 = () => {
  const describe = async () => ({ ...(await browserDevice.describe()), model: 'DX8000' });
  vi.stubGlobal('tillShell', { deviceService: { ...browserDevice, describe } });
};

beforeEach(async () => {
  vi.spyOn(console, 'log').mockReturnValue();
  shop = await startShop();
  till = await shop.workAt(1);
  software = new TerminalSoftware();
  vi.stubGlobal('tillNativeModules', software.modules);
  for (const model of [ASHBURN, VOICECOM, NETS]) till.dispatch({ type: 'Devices/ADD_DEVICE', device: deviceOf(model) });
  bill = await till.dispatch(addInvoice('5', ADA));
  const row = { rowId: 901, invoiceNo: bill, productId: 1, quantity: 1, plannedPrice: 30, discountPrice: 30, vat: 24 };
  till.dispatch(addRowsBulk([row as InvoiceRow], bill));
  await till.dispatch(startPayment(header(), emv));
});

afterEach(async () => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  await shop.stop();
});

test.each([
  [ASHBURN, 2],
  [VOICECOM, 2],
  [NETS, 0],
])('terminal %i charges a card, prints, and gives all of it back', { timeout: 20_000 }, async (model, tip) => {
  expect(await pay(model, 20, tip)).toBe(true);
  const tipPaid = tip ? [[emvTip, tip]] : [];
  expect(paid()).toEqual([...tipPaid, [emv, 20]]);
  const payment = header().payments.at(-1);
  if (!payment) throw new Error('There is no payment');
  expect(payment).toMatchObject({ paymentDevice: model, stan: '1' });
  await till.dispatch(cardTerminal(model)?.reprint?.print(payment, deviceOf(model)) ?? (async () => {}));
  expect(software.printed).toContain('copy of 1');

  const returning = { tell: () => {}, onStop: () => {} };
  const { payments } = header();
  till.dispatch({ type: 'Devices/ADD_DEVICE', device: deviceOf(model) });
  expect(mayGoBack(state(), payment, payments)).toBe(true);
  // This terminal may know another guest's payment by that number.
  expect(mayGoBack(state(), { ...payment, posId: 2 }, payments)).toBe(false);
  await till.dispatch(reverseCardPayment({ payment, payments, device: deviceOf(model) }, returning));
  expect(software.moved).toEqual([2000 + tip * 100, -2000 - tip * 100]);
  const sum = paid().reduce((total, [, each = 0]) => total + each, 0);
  expect(sum).toBe(0);
  expect(software.openDocuments.size).toBe(0);

  const again = reverseCardPayment({ payment, payments: header().payments, device: deviceOf(model) }, returning);
  await till.dispatch(again).catch(() => {});
  expect(software.moved).toHaveLength(2);
});

test('a handheld gives back a payment of which the terminal in the shop tells nothing more', async () => {
  const unlink = linkHost(answerTerminalRequests);
  const terminal = await startCardTerminal({ isForgetful: true });
  const device: Device = { deviceId: 27, port: 'TCP', ip: '127.0.0.1', tcpport: terminal.port };
  till.dispatch({ type: 'Devices/ADD_DEVICE', device });
  await till.dispatch(payByCard(header(), amountsOf(header(), 20), device));
  const { payments } = header();
  const [payment] = payments as [InvoicePayment];
  await till.dispatch(reverseCardPayment({ payment, payments, device }, { tell: () => {}, onStop: () => {} }));
  expect(terminal.transactions.map(({ amount }) => amount)).toEqual([2000, -2000]);
  await unlink();
  await terminal.stop();
});

test.each([
  [ASHBURN, /05/],
  [VOICECOM, /116/],
  [NETS, /Not enough money/],
])('terminal %i refuses, and the cashier reads why', async (model, why) => {
  software.endings = ['declined'];
  expect(await pay(model)).toBe(false);
  expect(paid()).toEqual([]);
  expect(error()).toMatch(why);
  expect(await loadPendingPayment()).toBeNull();
});

test.each([ASHBURN, VOICECOM, NETS])(
  'only the cashier knows what became of a payment that terminal %i says nothing of, and is asked once',
  { timeout: 20_000 },
  async (model) => {
    software.endings = ['lost', 'lost'];
    const first = pay(model, 10);
    await answerOnceAsked(false);
    expect(await first).toBe(false);
    expect(await loadPendingPayment()).toBeNull();
    const second = pay(model, 10);
    await answerOnceAsked(true);
    expect(await second).toBe(true);
    expect(paid()).toEqual([[emv, 10]]);
  },
);

test.each([
  [ASHBURN, 'setApplicationMode'],
  [VOICECOM, 'callTMS'],
  [NETS, undefined],
])(
  'a payment on terminal %i is left alone while the till is covered by it and new data load',
  async (model, renewal) => {
    vi.spyOn(envConfig, 'ASHBURN_MODE_KEY', 'get').mockReturnValue('of its maker');
    runOnDX8000();
    till.dispatch({ type: 'Devices/LOAD_SUCCESS', data: [deviceOf(model)] });
    till.dispatch(registerAdyenPendingPaymentLifecycle());
    const touched: string[] = [];
    let runOnReturn = {};
    software.meanwhile = async () => {
      software.calls.length = 0;
      for (const visibility of ['hidden', 'visible']) {
        vi.spyOn(document, 'visibilityState', 'get').mockReturnValue(visibility as DocumentVisibilityState);
        document.dispatchEvent(new Event('visibilitychange'));
      }
      await till.dispatch(setHardwareParameters());
      touched.push(...software.calls);
      runOnReturn = { ...cardRun() };
    };
    expect(await pay(model)).toBe(true);
    expect(touched).toEqual([]);
    expect(runOnReturn).toMatchObject({ invoiceNo: bill, isAtTerminal: true, isEarlier: false, question: null });
    expect(software.moved).toEqual([3000]);
    expect(paid()).toEqual([[emv, 30]]);
    expect(await loadPendingPayment()).toBeNull();

    // What had to wait for the payment is done with the next data.
    software.calls.length = 0;
    await till.dispatch(setHardwareParameters());
    expect(software.calls.at(-1)).toBe(renewal);
  },
);

test('a DX8000 looks for no news when a guest began to pay while its service started', async () => {
  runOnDX8000();
  let paying: Promise<boolean> | undefined;
  vi.spyOn(software.modules.VoicecomModule.operations, 'startPoseidronService').mockImplementationOnce(async () => {
    paying = pay(VOICECOM);
    return true;
  });
  await callTMS();
  expect(await paying).toBe(true);
  expect(software.calls).not.toContain('callTMS');
  await callTMS();
  expect(software.calls).toContain('callTMS');
});

test('the cashier reads how far a DX8000 is, and can stop it until the card is being charged', async () => {
  const seen: [string, boolean][] = [];
  const reach = (eventId: number, customerMessage?: string) => {
    software.tell({ eventId, ...(customerMessage && { customerMessage }) });
    seen.push([cardRun().status, !!cardRun().stop]);
  };
  software.meanwhile = async () => {
    reach(1, 'Insert the card');
    reach(2, 'TransactionEvent [ 12 ]');
    reach(3, 'Enter the PIN');
    cardRun().stop?.();
    await vi.waitUntil(() => software.calls.includes('cancelTransaction'));
  };
  expect(await pay(VOICECOM)).toBe(false);
  expect(error()).toBe(terminalText('labels.terminalPayment.returnCodeMessage.transactionCancelled'));
  expect(software.moved).toEqual([]);
  expect(await loadPendingPayment()).toBeNull();

  software.meanwhile = async () => {
    reach(3, 'Enter the PIN');
    reach(4);
    reach(5, 'Asking the bank');
    reach(21, 'OK');
  };
  expect(await pay(VOICECOM)).toBe(true);
  expect(seen).toEqual([
    ['Insert the card', true],
    ['Insert the card', true],
    ['Enter the PIN', true],
    ['Enter the PIN', true],
    ['Enter the PIN', false],
    ['Asking the bank', false],
    ['labels.transaction.success', false],
  ]);
  expect(paid()).toEqual([[emv, 30]]);
});

test('a power cut between the answer and the end of its document costs no payment', { timeout: 30_000 }, async () => {
  software.deafness = 2;
  void pay(ASHBURN, 20);
  await vi.waitUntil(async () => (await loadPendingPayment())?.openDocument?.operationId, { timeout: 10_000 });
  expect(await keyValueStore.get(ADYEN_PENDING_PAYMENT_KEY)).toContain('"card":"************1111"');
  till = await shop.startAgain(1);
  for (const model of [ASHBURN]) till.dispatch({ type: 'Devices/ADD_DEVICE', device: deviceOf(model) });
  await till.dispatch(startPayment(header(), emv));
  await pay(ASHBURN, 10);
  expect(paid()).toEqual([[emv, 20]]);
  expect(software.moved).toEqual([2000]);
  expect(software.openDocuments.size).toBe(0);
  expect(software.asked.at(0)).toMatch(new RegExp(`^2000 978 ${bill}_\\d+$`));
});

test.each([
  [VOICECOM, 'Mari', 'Tamm'],
  [NETS, 'Anna Maria', 'Tamm'],
])(
  'terminal %i reads the identity card of a new client, or stops waiting for it',
  async (model, firstName, lastName) => {
    const stopping = new AbortController();
    const read = () => till.dispatch(readIdCardAt(deviceOf(model), stopping.signal));
    const client = await read();
    expect(client).toMatchObject({ firstName, lastName, sex: 2, birthDate: expect.stringMatching(/^1985-03-14/) });
    software.isWithoutIdCard = true;
    const reading = read();
    setTimeout(() => stopping.abort(), 10);
    await expect(reading).rejects.toThrow(/^cancel$/);
  },
);
