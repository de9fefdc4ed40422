import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setHostApi } from '@/core/platform/hostApi';
import type { ScaleReadResult } from '@/core/platform/scales/reading';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { getQuantity, scaleState } from '@/features/devices/scales/scale';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import { createInvoicePage } from '@/features/invoicePage/page/createInvoicePage';
import { onlyOnce } from '@/features/invoicePage/page/route';
import type { InvoicePageStore } from '@/features/invoicePage/pageContext';
import type { Shop } from '../testing/smallShop';
import { closeShop, HAM, openShop } from '../testing/smallShop';

const TARE = { tareId: 1, tareName: 'Tray', weight: 0.35 };

let shop: Shop;
let bill: number;
let page: InvoicePageStore;
/** What the scale on the counter is about to say. */
let say: (reading: ScaleReadResult | Error) => void;

beforeEach(async () => {
  const readWeight = () =>
    new Promise((resolve) => {
      say = (reading) =>
        resolve(
          reading instanceof Error ? { success: false, error: reading.message } : { success: true, data: reading },
        );
    });
  setHostApi({ hardware: { scale: { readWeight, primeStream: async () => {} } } } as never);
  shop = openShop();
  shop.till.dispatch({ type: 'Devices/LOAD_SUCCESS', data: [{ rowId: 1, deviceId: 15, port: 'COM1' }] });
  bill = await shop.till.dispatch(addInvoice('5', 11));
  page = createInvoicePage(bill, {}, onlyOnce({ back: vi.fn(), replaceWith: vi.fn() }));
});

afterEach(() => {
  setHostApi(undefined);
  closeShop();
});

const rows = () => selectInvoiceRows(shop.till.getState(), bill).map(({ quantity }) => quantity);
const told = () => shop.till.getState().toaster.toasts.map(({ message }) => message);
const asks = () => page.getState().dialogs.map(({ name }) => name);

async function weigh(reading: ScaleReadResult | Error, meanwhile = (): void => {}): Promise<void> {
  page.getState().addInvoiceRow(HAM);
  meanwhile();
  say(reading);
  await vi.waitFor(() => expect(scaleState().getState().isReading).toBe(false));
  await new Promise(setImmediate);
}

const kilograms = (weight: number, unit = 'kg'): ScaleReadResult => ({ status: 'ok', weight, unit });

test('what lies on the scale is sold without its container', async () => {
  await weigh(kilograms(0.512));
  shop.till.dispatch({ type: 'LOAD_TARE_OPTIONS_SUCCESS', tareOptions: [TARE] });
  const attributes = [
    { attributeId: 1, attributeCode: 'product_scale_automation', booleanValue: true },
    { attributeId: 2, attributeCode: 'product_scale_tare', intValue: 1 },
  ];
  shop.till.dispatch({ type: 'LOAD_PRODUCT_ATTRIBUTES', productAttributes: { [HAM]: attributes } });
  await weigh(kilograms(0.351, ''));
  await weigh(kilograms(0.35));
  expect(rows()).toEqual([0.512, 0.001]);
  expect(told()).toContain('The scale shows no more than the tare. Put the product on the scale.');
});

test.each<[string, () => void]>([
  ['left', () => page.setState({ isShown: false })],
  [
    'closed',
    () => {
      const payload = { ...selectInvoice(shop.till.getState(), bill), closed: '2026-12-31T18:00:00Z' };
      shop.till.dispatch({ type: 'Invoice/SET_INVOICE_HEADER', payload } as never);
    },
  ],
])('goods whose weight comes when the bill was %s are named, and not sold unseen', async (_, end) => {
  await weigh(kilograms(0.512), end);
  expect(rows()).toEqual([]);
  expect(told()).toEqual(['product 4 (0.512 kg) is not on the invoice, which was left or closed meanwhile']);
});

test.each<[string, ScaleReadResult | Error, boolean, string]>([
  ['is still moving', { status: 'unstable' }, false, 'not steady'],
  ['is empty', kilograms(0.0004), false, 'empty'],
  ['is silent', { status: 'notReady' }, true, 'not ready'],
  ['weighs in grams', kilograms(512, 'g'), true, 'weighs in g'],
  ['hangs on no COM port', new Error('COM_SCALE_WINDOWS_ONLY'), true, 'Windows only'],
])(
  'a scale that %s says so, and the weight is typed where the scale is the reason',
  async (_, reading, isTyped, text) => {
    await weigh(reading);
    expect([rows(), told().join()]).toEqual([[], expect.stringContaining(text)]);
    expect(asks()).toEqual(isTyped ? ['productExtraInfo'] : []);
  },
);

test('a second product waits for the weight of the first', async () => {
  page.getState().addInvoiceRow(HAM);
  page.getState().addInvoiceRow(HAM);
  await vi.waitFor(() => expect(told()).toContain('The scale is still weighing'));
  say(kilograms(0.2));
  await vi.waitFor(() => expect(rows()).toEqual([0.2]));
  expect(asks()).toEqual([]);
});

test('a scale that the till is built into is read once the goods have come to rest', async () => {
  setHostApi(undefined);
  const { setState } = scaleState();
  const weight = shop.till.dispatch(getQuantity());
  setState({ built: { net: 900, tare: 0, status: 0 } });
  setState({ built: { net: 0, tare: 0, status: 1 } });
  setState({ built: { net: 1250, tare: 0, status: 1 } });
  expect(await weight).toBe(1.25);
});
