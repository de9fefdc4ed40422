// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import type { Store as ReduxStore } from 'redux';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { PaymentTypeId } from '@/core/constants/enums';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { changeInvoice } from '@/features/billing/operations/changeInvoice';
import { runWaitingDiscounts } from '@/features/billing/operations/discountRuns';
import type { PosConfigV2 } from '@/features/config/types';
import type { Device } from '@/features/devices/types';
import { addRowsBulk } from '@/features/invoice/actions';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { InvoiceCloseModal } from '@/features/payment/closing/InvoiceCloseModal';
import { processInvoicePayment } from '@/features/payment/operations/processInvoicePayment';
import { amountsOf } from '@/features/payment/rules/amounts';
import type { Shop } from '../testing/smallShop';
import { BURGER, closeShop, openShop } from '../testing/smallShop';

const RECEIPT_PRINTERS = [14, 79];

let shop: Shop;
let bill: number;
const closePaymentConfirmation = vi.fn();

const header = () => selectInvoice(shop.till.getState(), bill) as Invoice;
const papers = () => shop.till.getState().printers.jobs.map(({ device }) => device.rowId);
const lastReceipt = () => shop.till.getState().receipts.lastReceipt?.invoiceNo;

const addPrinters = (count: number) => {
  for (const deviceId of RECEIPT_PRINTERS.slice(0, count)) {
    const device = { rowId: deviceId, deviceId, port: 'TCP', ip: '127.0.0.1', tcpport: 9100, alias: `No. ${deviceId}` };
    shop.till.dispatch({ type: 'Devices/ADD_DEVICE', device: device as Device });
  }
};

const set = (settings: PosConfigV2) => {
  const { posConfigV2 } = shop.till.getState().config;
  shop.till.dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data: { ...posConfigV2, ...settings } });
};

/** The guest pays by card, and the dialog comes up. */
async function pay() {
  const { dispatch } = shop.till;
  const amounts = amountsOf(header(), header().invoiceSum);
  const result = await dispatch(processInvoicePayment(header(), PaymentTypeId.fakeEmv, amounts, '', true));
  const dialog = { invoiceNo: bill, amounts: { ...amounts, ...result }, closePaymentConfirmation };
  const view = render(
    <Provider store={shop.till as unknown as ReduxStore}>
      <InvoiceCloseModal {...dialog} />
    </Provider>,
  );
  await act(async () => {});
  return view;
}

beforeEach(async () => {
  shop = openShop();
  closePaymentConfirmation.mockClear();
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
  shop.till.dispatch(runWaitingDiscounts(bill));
});
afterEach(() => {
  cleanup();
  closeShop();
});

test.each([
  ['always', { intValue: 0 }, 0, { isAsked: false, papers: 1 }],
  ['from its very sum on', { intValue: 1 }, 0, { isAsked: false, papers: 1 }],
  ['only above its sum', { intValue: 1 }, 0.01, { isAsked: true, papers: 0 }],
  ['when asked for later', { intValue: 2 }, 0, { isAsked: false, papers: 0 }],
])('where receipts are printed %s', async (_when, mode, above, expected) => {
  addPrinters(1);
  set({ printCheck: { ...mode, floatValue: header().invoiceSum + above } });
  await pay();
  const isAsked = screen.queryByRole('checkbox', { name: 'Print receipt', checked: false }) !== null;
  expect({ isAsked, papers: papers().length }).toEqual(expected);
  if (isAsked) await act(async () => void fireEvent.click(screen.getByRole('button', { name: 'Confirm' })));
  expect(papers()).toHaveLength(expected.papers);
  expect(lastReceipt()).toBe(bill);
  expect(closePaymentConfirmation).toHaveBeenCalledOnce();
});

test('of several printers one has to be chosen, and the next guest gets it proposed', async () => {
  addPrinters(2);
  await pay();
  const confirm = screen.getByRole('button', { name: 'Confirm' }) as HTMLButtonElement;
  expect(confirm.disabled).toBe(true);
  fireEvent.click(screen.getByText('No. 79'));
  await act(async () => void fireEvent.click(confirm));
  expect(papers()).toEqual([79]);
  expect(shop.till.getState().devices.lastReceiptPrinterRowId).toBe(79);
});

test('a dialog that is taken away leaves the guest a receipt, and the office the bill', async () => {
  addPrinters(1);
  set({ enableInvoiceToEmail: { booleanValue: true } });
  const { unmount } = await pay();
  expect([papers(), header().own.inQueue]).toEqual([[], false]);
  unmount();
  await act(async () => {});
  expect(papers()).toEqual([14]);
  expect(header().own.inQueue).toBe(true);
  expect(closePaymentConfirmation).toHaveBeenCalledExactlyOnceWith(true);
});

test('a paid bill that lacks nothing ends, though nobody has answered what its dialog asked', async () => {
  set({ askFeature: { intValue: 1 }, featureMandatory: { booleanValue: true, intValue: 3 } });
  shop.till.dispatch(changeInvoice({ feature: 'Birthday' }, bill));
  const { unmount } = await pay();
  expect(header().closed).toBeNull();
  unmount();
  await act(async () => {});
  expect(header().closed).toBeTruthy();
});
