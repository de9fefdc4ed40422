// @vitest-environment jsdom
import { act, cleanup, fireEvent, screen } from '@testing-library/react';
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { PaymentTypeId } from '@/core/constants/enums';
import { fetchAhead } from '@/core/utils/laterCode';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { newInvoiceMarks } from '@/features/invoice/rules/marks';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { invoiceDialogs } from '@/features/invoicePage/dialogs';
import type { InvoicePageStore } from '@/features/invoicePage/pageContext';
import { startPayment } from '@/features/payment/operations/startPayment';
import { showBillDialogs } from '../testing/billPage';
import type { Shop } from '../testing/smallShop';
import { BURGER, closeShop, HAM, openShop } from '../testing/smallShop';

let shop: Shop;
let bill: number;
let page: InvoicePageStore;

const hear = (news: Partial<Invoice>) =>
  act(async () => {
    const payload = { ...selectInvoice(shop.till.getState(), bill), ...news } as Invoice;
    shop.till.dispatch({ type: 'Invoice/SET_INVOICE_HEADER', payload });
  });
const warnings = () => shop.till.getState().toaster.toasts.map(({ message }) => message);

beforeAll(fetchAhead, 60_000);
beforeEach(async () => {
  shop = openShop();
  bill = await shop.till.dispatch(addInvoice('5', 11));
  page = showBillDialogs(shop.till, bill);
});
afterEach(() => {
  cleanup();
  closeShop();
});

test.each<[string, Partial<Invoice>, string]>([
  ['the guest begins to pay in an app', { invoiceLockMode: 1 }, 'This invoice is being paid and cannot be changed'],
  [
    'another till ends the bill',
    { own: { ...newInvoiceMarks(), isOverThere: true } },
    'This invoice has been closed on another POS',
  ],
])('a product that still asks something is not sold any more once %s', async (_when, head, reason) => {
  page.getState().addInvoiceRow(BURGER);
  page.getState().addInvoiceRow(HAM);
  fireEvent.change(await screen.findByRole('textbox'), { target: { value: '0.2' } });
  await hear(head);
  expect(screen.queryByRole('dialog')).toBeNull();
  expect(page.getState().dialogs).toEqual([]);
  expect(warnings()).toEqual([reason]);
});

test('a bill that is paid in part at another till is no longer voided here, but its payment stays open', async () => {
  page.getState().addInvoiceRow(BURGER);
  page.getState().openPaymentView();
  page.getState().invoiceActionButtonTriggers.voidInvoice?.();
  await screen.findByText('Reason');
  await hear({ payments: [{ rowId: 1, paymentType: 2, paymentSum: 5 } as never] });
  expect(page.getState().dialogs).toMatchObject([{ name: 'payment' }]);
});

test('a part payment asks nothing, and whoever pays the next part may choose at once', async () => {
  const { dispatch, getState } = shop.till;
  page.getState().addInvoiceRow(BURGER);
  page.getState().openPaymentView(PaymentTypeId.cash);
  fireEvent.click(await screen.findByTestId('pinPadBtn5'));
  await act(async () => void fireEvent.click(screen.getByTestId('confirm')));
  expect(selectInvoice(getState(), bill)).toMatchObject({ closed: null, payments: [{ paymentSum: 5 }] });
  expect(page.getState().dialogs).toMatchObject([{ name: 'payment' }]);
  await act(() => dispatch(startPayment({ invoiceNo: bill }, PaymentTypeId.cash)));
  await act(async () => void fireEvent.click(screen.getByTestId('confirm')));
  expect(selectInvoice(getState(), bill)?.closed).toBeTruthy();
});

test('a dialog that can not be fetched is not waited for, and opens once it can', async () => {
  const code = Object.assign(invoiceDialogs.productNotFound.content, { value: undefined });
  vi.spyOn(code, 'fetch').mockRejectedValueOnce(new TypeError('Failed to fetch'));
  const scan = () => act(async () => page.getState().openDialog('productNotFound', { barcode: '4740' }));
  await scan();
  expect(page.getState().dialogs).toEqual([]);
  expect(warnings()).toEqual(['This screen could not be opened.']);
  await scan();
  await screen.findByText(/4740/);
});
