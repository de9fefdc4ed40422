// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, renderHook, screen, within } from '@testing-library/react';
import type { ReactNode } from 'react';
import { Provider } from 'react-redux';
import type { Store as ReduxStore } from 'redux';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { PaymentTypeId } from '@/core/constants/enums';
import { provideService } from '@/core/services';
import { useSelector } from '@/core/store/hooks';
import { numberToFixed } from '@/core/utils/numbers';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { changeInvoice } from '@/features/billing/operations/changeInvoice';
import type { Device } from '@/features/devices/types';
import { addRowsBulk } from '@/features/invoice/actions';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { useInvoiceSyncBeforePayment } from '@/features/payment/entry/useInvoiceSyncBeforePayment';
import { startPayment } from '@/features/payment/operations/startPayment';
import { PaymentModal } from '@/features/payment/PaymentModal';
import { ScriptedTerminal } from '../testing/scriptedTerminal';
import type { Shop } from '../testing/smallShop';
import { BURGER, CHARGE, closeShop, openShop } from '../testing/smallShop';
import { waysOfPaying } from '../waysOfPaying';

let shop: Shop;
let bill: number;

/**
 * The product's number serves as the row's number too, so a bill can hold each product once;
 * selling the same one again would repeat a rowId.
 */
const sell = (productId: number, plannedPrice: number) => {
  const row = { rowId: productId, invoiceNo: bill, productId, quantity: 1, plannedPrice, discountPrice: plannedPrice };
  shop.till.dispatch(addRowsBulk([{ ...row, vat: 24 } as InvoiceRow], bill));
};

const wrapper = ({ children }: { children: ReactNode }) => (
  <Provider store={shop.till as unknown as ReduxStore}>{children}</Provider>
);

const showPayment = () =>
  render(<PaymentModal invoiceNo={bill} onClose={() => {}} confirmPayment={() => {}} />, { wrapper });

/** Gives the function that takes it away again. */
const plugInTerminal = () => {
  // provideService answers with the function that undoes it; both are kept so that the next test
  // starts without a terminal. Driver and device share the number 27.
  const takeBack = [
    provideService('waysOfPaying', waysOfPaying),
    provideService('cardTerminals', { 27: new ScriptedTerminal().driver }),
  ];
  shop.till.dispatch({ type: 'Devices/ADD_DEVICE', device: { deviceId: 27, ip: '10.0.0.1' } as Device });
  return () => {
    for (const forget of takeBack) forget();
  };
};

beforeEach(async () => {
  shop = openShop();
  bill = await shop.till.dispatch(addInvoice('5', 11));
});
afterEach(() => {
  // The screens are unmounted before their shop closes, and the real clock comes back here even
  // when the test with the fake one has failed midway.
  cleanup();
  vi.useRealTimers();
  closeShop();
});

// Two rows are sold in both cases. As a tax the charge leaves the list, which keeps one item, and
// appears as one line of its own; as a product it makes the second item and that line is gone.
test.each([
  ['as a tax, among the sums only', true, 1],
  ['as a product, among the products', false, 2],
])('a service charge is shown %s', (_where, booleanValue, products) => {
  const { posConfigV2 } = shop.till.getState().config;
  const data = { ...posConfigV2, serviceChargeAsTax: { booleanValue } };
  shop.till.dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data });
  sell(BURGER, 10);
  sell(CHARGE, 1.25);
  showPayment();
  expect(within(screen.getByRole('complementary')).getAllByRole('listitem')).toHaveLength(products);
  expect(screen.queryAllByText(/^Service charge/)).toHaveLength(booleanValue ? 1 : 0);
});

test('a lunch voucher that is worth more pays the rest, and nobody hands out the difference', async () => {
  const LUNCH_VOUCHER = 101;
  const confirmPayment = vi.fn();
  sell(BURGER, 14.4);
  render(<PaymentModal invoiceNo={bill} onClose={() => {}} confirmPayment={confirmPayment} />, {
    wrapper,
  });
  await act(() => shop.till.dispatch(startPayment({ invoiceNo: bill }, LUNCH_VOUCHER)));
  const { invoiceSum } = selectInvoice(shop.till.getState(), bill) as Invoice;
  expect(invoiceSum).toBeLessThan(20);
  // The first key replaces the proposed sum, so 2 and then 0 read 20. The bill is less than 20,
  // and the voucher's surplus must not turn into change: the payment is booked at the bill's sum
  // with cashOut 0.
  fireEvent.click(screen.getByTestId('pinPadBtn2'));
  // The rest on a real keyboard.
  fireEvent.keyDown(document.activeElement as Element, { key: '0' });
  expect(screen.getByTestId('amountInputText').textContent).toBe('20');
  expect(screen.getByTestId('takenOfSum').textContent).toContain(numberToFixed(invoiceSum));
  await act(async () => void fireEvent.click(screen.getByTestId('confirm')));
  // Until the bill's page takes over, the payment isn't counted against itself.
  expect(screen.getByTestId('takenOfSum').textContent).toContain(numberToFixed(invoiceSum));
  expect(confirmPayment).toHaveBeenCalledWith(expect.objectContaining({ endInvoice: true, toPayBack: 0 }));
  expect(selectInvoice(shop.till.getState(), bill)?.payments).toMatchObject([{ paymentSum: invoiceSum, cashOut: 0 }]);
});

test.each([
  ['in cash', PaymentTypeId.cash],
  ['by card', PaymentTypeId.emv],
])(
  'a part that was typed to be paid %s stays when the tablet is turned, and for no other payment',
  async (_how, type) => {
    const unplug = plugInTerminal();
    // jsdom has no layout, so turning the tablet is a new innerWidth plus the resize event that
    // tells the screen to look at it.
    const turn = (width: number) => {
      vi.stubGlobal('innerWidth', width);
      fireEvent(window, new Event('resize'));
    };
    const choose = (paymentType: number) =>
      act(() => shop.till.dispatch(startPayment({ invoiceNo: bill }, paymentType)));
    const sum = async () => (await screen.findByTestId('amountInputText')).textContent;
    sell(BURGER, 13.5);
    turn(1366);
    showPayment();
    await choose(type);
    // The sum proposed before typing is kept for the end: after a visit to the other way of
    // paying, the typed 1.54 must be gone and this sum back.
    const whole = await sum();
    for (const key of ['1', '.', '5', '4']) fireEvent.keyDown(document.activeElement as Element, { key });
    expect(await sum()).toBe('1.54');
    turn(800);
    expect(await sum()).toBe('1.54');
    turn(1366);
    expect(await sum()).toBe('1.54');
    await choose(type === PaymentTypeId.cash ? PaymentTypeId.emv : PaymentTypeId.cash);
    await choose(type);
    expect(await sum()).toBe(whole);
    vi.unstubAllGlobals();
    unplug();
  },
);

test('a card pays no more than the rest, and the cashier reads so instead of the change', async () => {
  const unplug = plugInTerminal();
  sell(BURGER, 7);
  showPayment();
  await act(() => shop.till.dispatch(startPayment({ invoiceNo: bill }, PaymentTypeId.emv)));
  await screen.findByTestId('confirm');
  // The proposed sum raises no error, so the one below comes from the key press alone. With 9
  // against a bill of 7 a card has no change to give, hence neither toPayBack nor a confirm
  // button.
  expect(screen.queryByTestId('cardPaymentError')).toBeNull();
  fireEvent.click(screen.getByTestId('pinPadBtn9'));
  expect(screen.getByTestId('cardPaymentError').textContent).toMatch(/cannot be paid/);
  expect(screen.queryByTestId('toPayBack')).toBeNull();
  expect(screen.queryByTestId('confirm')).toBeNull();
  unplug();
});

test('a payment waits for news of the bills, but not for an office that is out of reach', async () => {
  const { dispatch } = shop.till;
  const setOnline = (online: boolean) => dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online } });
  sell(BURGER, 10);
  showPayment();
  await act(() => dispatch(startPayment({ invoiceNo: bill }, PaymentTypeId.cash)));
  // The bills are being loaded, and this test never sends the answer. While online the confirm
  // button is therefore held back; going offline brings it back, as waiting would then have no
  // end.
  act(() => {
    setOnline(true);
    dispatch({ type: 'Invoice/LOAD_REQUEST' });
  });
  expect(screen.queryByTestId('confirm')).toBeNull();
  act(() => void setOnline(false));
  expect(screen.queryByTestId('confirm')).not.toBeNull();
});

test('a payment that needs the office to have the bill sends it there, and again what was changed on the way', async () => {
  // Only these timers are faked; promises and setImmediate run on as usual, and
  // advanceTimersByTimeAsync lets promises settle between the timers.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval', 'Date'] });
  const pass = (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds));
  sell(BURGER, 10);
  await pass(1000);
  const { result } = renderHook(
    () => {
      const invoice = useSelector((state) => selectInvoice(state, bill)) as Invoice;
      return { ...useInvoiceSyncBeforePayment(invoice), isQueued: invoice.own.inQueue };
    },
    { wrapper },
  );
  // The wait counts as slow at 15 seconds exactly: after 14,999 ms it does not yet, one more and
  // it does. Asking for the sync by hand clears syncSlow.
  await pass(14_999);
  expect(result.current).toMatchObject({ isQueued: true, syncSlow: false });
  await pass(1);
  expect(result.current.syncSlow).toBe(true);
  act(() => result.current.requestInvoiceSync());
  expect(result.current.syncSlow).toBe(false);

  await act(async () => {
    // The sending starts first and is awaited last, so the change falls while the bill is on its
    // way. What was sent lacks the change: the bill is neither synced nor in the queue, until it
    // is queued again within 5 seconds.
    const sending = shop.send();
    shop.till.dispatch(changeInvoice({ feature: 'Birthday' }, bill));
    await sending;
  });
  expect(result.current).toMatchObject({ invoiceSynced: false, isQueued: false });
  await pass(5000);
  expect(result.current.isQueued).toBe(true);
});
