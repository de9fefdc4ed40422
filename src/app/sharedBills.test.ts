import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { AnyAction } from '@/core/store/actions';
import type { ThunkAction } from '@/core/store/thunk';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { loadInvoices } from '@/features/billing/operations/loadInvoices';
import { submitInvoice } from '@/features/billing/operations/submitInvoice';
import { addRow } from '@/features/billing/ordering/operations/addRow';
import { getInvoiceSums } from '@/features/invoice/rules/sums';
import { selectInvoice, selectInvoiceRows, selectSumSettings } from '@/features/invoice/selectors';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { startPayment } from '@/features/payment/operations/startPayment';
import { bindTill } from '../../backoffice/boundTill';
import { hubListeners } from './hubMessages';
import { orderedRow } from './testing/orderedRow';
import type { Shop } from './testing/smallShop';
import { BURGER, CHEESE, closeShop, openShop } from './testing/smallShop';

let shop: Shop;
let bill: number;

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'], now: Date.UTC(2026, 11, 31, 18) });
  shop = openShop();
  shop.till.dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data: {}, statisticsConfig: [] });
  bill = await shop.till.dispatch(addInvoice('5', 11));
});

afterEach(() => {
  closeShop();
  vi.useRealTimers();
});

const rows = () => selectInvoiceRows(shop.till.getState(), bill);
const sumOfRows = () => getInvoiceSums(rows(), selectSumSettings(shop.till.getState())).invoiceSum;
const header = () => selectInvoice(shop.till.getState(), bill) as Invoice;

function order(productId: number): void {
  shop.till.dispatch(addRow(orderedRow(bill, productId)));
  vi.advanceTimersByTime(500);
}

const theirs = (): InvoiceRow => ({ ...(rows()[0] as InvoiceRow), rowId: 2_000_001, productId: CHEESE });

const hear = (message: AnyAction) => void shop.till.dispatch(message);

test.each<[string, () => void | Promise<void>]>([
  ['adds a row', () => hear({ type: 'Socket/GOT_INVOICE_ROW', payload: [theirs()] })],
  [
    'sends the bill whole',
    () => hear({ type: 'Socket/GOT_INVOICE', payload: { invoiceNo: bill, invoiceRows: [theirs()] } }),
  ],
  ['takes a row off', () => hear({ type: 'Socket/DELETE_INVOICE_ROW', payload: [rows()[0] as InvoiceRow] })],
  [
    'has added a row in an outage',
    () => {
      const added = { invoiceNo: bill, invoiceRows: [theirs()] };
      expect(bindTill(shop.office, 2).ask('POST', 'Invoices/AddInvoiceRows', added).status).toBe(200);
      return shop.till.dispatch(loadInvoices());
    },
  ],
])('the guest pays for what stands on a bill in work when another till %s', async (_, change) => {
  order(BURGER);
  shop.till.dispatch(submitInvoice(bill));
  await shop.send();
  order(BURGER);
  const before = rows().length;
  await change();
  expect(rows().length).not.toBe(before);
  expect(header().invoiceSum).toBe(sumOfRows());
});

test('the guest pays for all rows, also when the head of the bill came from a till that lacked some', async () => {
  order(BURGER);
  shop.till.dispatch(submitInvoice(bill));
  await shop.send();
  shop.till.dispatch({ type: 'Socket/GOT_INVOICE_ROW', payload: [theirs()] });
  expect(header()).toMatchObject({ isEdited: false });
  await shop.till.dispatch(startPayment({ invoiceNo: bill }));
  expect(header().invoiceSum).toBe(sumOfRows());
});

test('a message that names no bill makes none, and stops nothing', () => {
  const listener = hubListeners.find(({ event }) => event === 'invoice');
  shop.till.dispatch(listener?.handle({ action: 'update', content: { tableId: '4' } }) as unknown as ThunkAction);
  expect([...shop.till.getState().invoices.headers.keys()]).toEqual([bill]);
  order(BURGER);
  expect(header().invoiceSum).toBe(sumOfRows());
});
