// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import type { Store as ReduxStore } from 'redux';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { PaymentTypeId } from '@/core/constants/enums';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { runWaitingDiscounts } from '@/features/billing/operations/discountRuns';
import type { Device } from '@/features/devices/types';
import { addRowsBulk, editRows } from '@/features/invoice/actions';
import { isPrinted } from '@/features/invoice/rules/rowStatus';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { TempBillModal } from '@/features/invoicePage/tempBills/TempBillModal';
import { mustAskForTempBill, tempBillQuestions } from '@/features/invoicePage/tempBills/tempBillQuestions';
import { processInvoicePayment } from '@/features/payment/operations/processInvoicePayment';
import { amountsOf } from '@/features/payment/rules/amounts';
import type { Shop } from '../testing/smallShop';
import { BEER, BURGER, closeShop, HAM, openShop } from '../testing/smallShop';

let shop: Shop;
let bill: number;

const state = () => shop.till.getState();
const papers = () =>
  state().printers.jobs.map(({ device, receipt }) => [
    device.rowId,
    ...(receipt.join('').match(/product [124]/g) ?? []),
  ]);
const button = (name: string) => screen.getByRole('button', { name }) as HTMLButtonElement;
const press = (element: HTMLElement) => act(async () => void fireEvent.click(element));

const addPrinter = (rowId: number, deviceId: number) => {
  const device = { rowId, deviceId, port: 'TCP', ip: '127.0.0.1', tcpport: 9100, alias: `No. ${rowId}` };
  shop.till.dispatch({ type: 'Devices/ADD_DEVICE', device: device as Device });
};

const open = () =>
  render(
    <Provider store={shop.till as unknown as ReduxStore}>
      <TempBillModal invoiceNo={bill} onClose={vi.fn()} />
    </Provider>,
  );

beforeEach(async () => {
  shop = openShop();
  bill = await shop.till.dispatch(addInvoice('5', 11));
  const rows = [BEER, BURGER, HAM].map((productId, at) => ({
    rowId: at + 1,
    invoiceNo: bill,
    productId,
    clientId: at + 1,
    quantity: 1,
    plannedPrice: 10,
    discountPrice: 10,
    vat: 24,
  }));
  shop.till.dispatch(addRowsBulk(rows as InvoiceRow[], bill));
  addPrinter(1, 14);
});

afterEach(() => {
  cleanup();
  closeShop();
});

test('guests who pay apart each read their own paper, from the printer that was chosen', async () => {
  addPrinter(2, 79);
  open();
  await press(screen.getByText('Guest 3'));
  await press(screen.getByText('Guest 1'));
  expect([button('Print together').disabled, button('Print separately').disabled]).toEqual([true, true]);
  await press(screen.getByText('No. 1'));
  await press(button('Print separately'));
  expect(papers()).toEqual([
    [1, 'product 1'],
    [1, 'product 4'],
  ]);
  expect(selectInvoiceRows(state(), bill).every(({ rowStatus }) => isPrinted(rowStatus))).toBe(true);
});

test('what was ordered for nobody stands on the first guest’s paper', async () => {
  shop.till.dispatch(editRows({ clientId: 0 }, [1], bill));
  open();
  await press(screen.getByText('Guest 1'));
  await press(button('Print separately'));
  expect(papers()).toEqual([[1, 'product 1']]);
});

test('the shop asks first, and then for whom', async () => {
  const { posConfigV2 } = state().config;
  const askConfirmationBeforeTempBill = { booleanValue: true, textValue: 'Has everybody ordered?' };
  shop.till.dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data: { ...posConfigV2, askConfirmationBeforeTempBill } });
  open();
  screen.getByText('Has everybody ordered?');
  await press(button('Confirm'));
  expect(papers()).toEqual([]);
  await press(screen.getByText('Select all'));
  await press(button('Print together'));
  expect(papers()).toEqual([[1, 'product 1', 'product 2', 'product 4']]);
});

test('once something is paid nobody is asked whose bill it is', async () => {
  const mustAsk = () => mustAskForTempBill(tempBillQuestions(state(), bill));
  expect(mustAsk()).toBe(true);
  shop.till.dispatch(runWaitingDiscounts(bill));
  const header = selectInvoice(state(), bill) as Invoice;
  await shop.till.dispatch(processInvoicePayment(header, PaymentTypeId.fakeEmv, amountsOf(header, 5), '', false));
  expect(mustAsk()).toBe(false);
});
