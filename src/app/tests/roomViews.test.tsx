// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { createElement, Fragment } from 'react';
import { Provider } from 'react-redux';
import type { Store as ReduxStore } from 'redux';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { PaymentTypeId } from '@/core/constants/enums';
import { provideService } from '@/core/services';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { submitInvoice } from '@/features/billing/operations/submitInvoice';
import { addRowsBulk } from '@/features/invoice/actions';
import { selectInvoice } from '@/features/invoice/selectors';
import type { InvoiceRow } from '@/features/invoice/types';
import { isPaymentDeletable } from '@/features/payment/operations/giveBack';
import { startPayment } from '@/features/payment/operations/startPayment';
import { PaymentModal } from '@/features/payment/PaymentModal';
import type { HotelSystem } from '@/features/roomCharges/types';
import { hotelPay } from '@/features/roomCharges/wayOfPaying';
import { openHotel } from '../../../backoffice/demo/hotel';
import type { Shop } from '../testing/smallShop';
import { BURGER, closeShop, openShop } from '../testing/smallShop';

/** Without a layout nothing is in sight: here all rows are. */
vi.mock('@/components/lists/VirtualList', () => ({
  VirtualList: ({ items, renderItem }: { items: unknown[]; renderItem: (item: unknown) => ReactNode }) =>
    createElement(Fragment, null, ...items.map(renderItem)),
}));

let shop: Shop;
let bill: number;
let forget: () => void;

const wrapper = ({ children }: { children: ReactNode }) => (
  <Provider store={shop.till as unknown as ReduxStore}>{children}</Provider>
);

const payments = () => selectInvoice(shop.till.getState(), bill)?.payments;
const charges = () => shop.office.tables.all('roomCharges');
/** Nobody can press it while something is missing. */
const canConfirm = () => screen.queryByTestId('confirm') !== null;
const type = (field: string, value: string) => fireEvent.change(screen.getByTestId(field), { target: { value } });
const press = (testId: string) => act(async () => void fireEvent.click(screen.getByTestId(testId)));
const pass = (milliseconds: number) => act(() => vi.advanceTimersByTimeAsync(milliseconds));

async function openRoomCharge(system: HotelSystem | null): Promise<void> {
  const { dispatch } = shop.till;
  if (system === 'mews' || system === 'opera') shop.office.tables.put('hotelSystems', 1, { cashpointId: 1, system });
  dispatch({ type: 'Mews/SET_MEWS_STATUS', isActive: system === 'mews' });
  dispatch({ type: 'Opera/SET_OPERA_STATUS', isActive: system === 'opera' });
  dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online: true } });
  dispatch(submitInvoice(bill));
  await shop.send();
  render(<PaymentModal invoiceNo={bill} onClose={() => {}} confirmPayment={() => {}} />, { wrapper });
  await act(() => dispatch(startPayment({ invoiceNo: bill }, PaymentTypeId.hotelPay)));
  await act(() => vi.dynamicImportSettled());
  await pass(600);
}

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] });
  forget = provideService('waysOfPaying', [hotelPay]);
  shop = openShop();
  openHotel(shop.office);
  bill = await shop.till.dispatch(addInvoice('5', 11));
  const row = {
    rowId: 1,
    invoiceNo: bill,
    productId: BURGER,
    quantity: 1,
    plannedPrice: 10,
    discountPrice: 10,
    vat: 24,
  };
  shop.till.dispatch(addRowsBulk([row as InvoiceRow], bill));
});
afterEach(() => {
  cleanup();
  forget();
  vi.useRealTimers();
  vi.restoreAllMocks();
  closeShop();
});

test('a reservation that the next list lacks is not the one that is charged', async () => {
  await openRoomCharge('opera');
  type('operaRoom', '101');
  await pass(500);
  type('operaRoom', '102');
  // The list from before is still there.
  await press('reservation-g2');
  expect(canConfirm()).toBe(false);
  await pass(500);
  expect(screen.queryByTestId('reservation-g2')).toBeNull();
  expect(canConfirm()).toBe(false);
  type('operaRoom', '101');
  await pass(500);
  expect(canConfirm()).toBe(false);
  await press('reservation-g1');
  await press('confirm');
  expect(charges()).toMatchObject([{ roomNumber: '101', guestId: 'g1' }]);
});

test('the room whose door is open is charged, and nobody who has to pay at once', async () => {
  await openRoomCharge('mews');
  await press('mewsRoom-room-103');
  await pass(0);
  expect((screen.getByTestId('mewsGuest-g4') as HTMLButtonElement).disabled).toBe(true);
  await press('mewsBack');
  type('mewsSearch', 'holm');
  await pass(500);
  await press('mewsGuest-g1');
  expect(canConfirm()).toBe(true);
  const asked = vi.spyOn(shop.office, 'handle');
  type('mewsSearch', 'holm ');
  await pass(500);
  expect([asked.mock.calls.length, canConfirm()]).toEqual([0, true]);
  type('mewsSearch', '');
  await pass(0);
  expect([asked.mock.calls.length, canConfirm()]).toEqual([1, false]);
  // In a hurry: the search is still to begin when the door is open already.
  type('mewsSearch', '10');
  await press('mewsRoom-room-101');
  await pass(0);
  await press('mewsGuest-g2');
  await pass(500);
  await press('confirm');
  expect(charges()).toMatchObject([{ roomNumber: '101', guestId: 'g2' }]);
});

test('where no system charges rooms the cashier names one, and a data load leaves the hotel alone', async () => {
  const { dispatch, getState } = shop.till;
  const load = (hotels: { hotelId: number; hotelName: string }[]) =>
    act(() => void dispatch({ type: 'Hotels/LOAD_HOTELS_SUCCESS', hotels }));
  await load([{ hotelId: 2, hotelName: 'Tern Hotel' }]);
  await openRoomCharge(null);
  type('roomNumber', '  ');
  expect(canConfirm()).toBe(false);
  type('roomNumber', ' 12 ');
  await load([{ hotelId: 1, hotelName: 'Anchor' }]);
  await press('confirm');
  expect(payments()).toMatchObject([{ hotelId: 2, room: '12', clientName: '' }]);
  const [payment] = payments() ?? [];
  if (!payment) throw new Error('Nobody has paid');
  const mayGoBack = () => isPaymentDeletable(getState(), payment);
  expect(mayGoBack()).toBe(true);
  dispatch({ type: 'Opera/SET_OPERA_STATUS', isActive: true });
  expect(mayGoBack()).toBe(false);
});

test.each<HotelSystem>(['mews', 'opera'])(
  'out of reach of the back office %s says so, and charges nobody',
  async (system) => {
    await openRoomCharge(system);
    act(() => void shop.till.dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online: false } }));
    expect(screen.getByTestId('roomChargeNote').textContent).toMatch(/network/);
    expect(canConfirm()).toBe(false);
  },
);
