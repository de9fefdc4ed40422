import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { createStore } from '@/core/store/createStore';
import type { Store } from '@/core/store/holder';
import { holdStore } from '@/core/store/holder';
import { createRootReducer } from '@/core/store/rootReducer';
import type { DisplayMessage } from '@/features/guestDisplay/channel';
import { getBroadcastChannel } from '@/features/guestDisplay/channel';
import { DisplayPoster } from '@/features/guestDisplay/displayPoster';
import { setOpenInvoice } from '@/features/invoice/activeInvoiceStore';
import { reducers } from '../reducers';

let till: Store;
let poster: DisplayPoster;
let posted: DisplayMessage[];

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  posted = [];
  vi.spyOn(BroadcastChannel.prototype, 'postMessage').mockImplementation((message) => void posted.push(message));
  till = createStore(createRootReducer(reducers), []);
  holdStore(till);
  const products = [1, 2, 3].map((productId) => ({ productId, productName: `Dish ${productId}` }));
  till.dispatch({ type: 'persist/REHYDRATE', payload: stateWith(products) } as never);
  poster = new DisplayPoster(till);
});

afterEach(() => {
  poster.stop();
  holdStore(null);
  vi.restoreAllMocks();
  vi.useRealTimers();
});

const stateWith = (products: { productId: number }[]) => ({
  products: { products: Object.fromEntries(products.map((product) => [product.productId, product])) },
  invoices: { headers: new Map([17, 18].map((invoiceNo) => [invoiceNo, { invoiceNo }])) },
  invoiceRows: { list: new Map([17, 18].map((invoiceNo) => [invoiceNo, [{ rowId: 1, productId: invoiceNo - 15 }]])) },
});

const ask = () =>
  getBroadcastChannel()?.dispatchEvent(new MessageEvent('message', { data: { type: 'REQUEST_STATE_SYNC' } }));

/** Something happens at the till, and another thing a moment later. */
function work(times: number): void {
  for (let time = 0; time < times; time += 1) {
    till.dispatch({ type: 'Invoice/SET_CURRENT_EVERY_PAY_QR', qr: `https://pay.test/${time}` });
    vi.advanceTimersByTime(50);
  }
}

test('a display hears of the open bill and nothing else, once it has asked', () => {
  setOpenInvoice(18);
  poster.showBill();
  work(3);
  vi.advanceTimersByTime(1000);
  expect(posted).toEqual([]);

  ask();
  expect(posted).toMatchObject([{ type: 'STATE_SYNC' }, { type: 'ROUTE_UPDATE', invoiceNo: '18' }]);
  const payload = posted[0]?.type === 'STATE_SYNC' ? posted[0].payload : undefined;
  expect([...(payload?.invoices.headers.keys() ?? [])]).toEqual([18]);
  expect([...(payload?.invoiceRows.list.keys() ?? [])]).toEqual([18]);
  expect(Object.keys(payload?.products.products ?? {})).toEqual(['3']);
});

test('what happens in quick succession is told once, and another bill at once', () => {
  ask();
  posted = [];
  work(10);
  expect(posted).toEqual([]);
  vi.advanceTimersByTime(50);
  expect(posted).toMatchObject([{ payload: { session: { currentEveryPayQr: 'https://pay.test/9' } } }]);
  setOpenInvoice(17);
  poster.showBill();
  expect(posted.slice(1)).toMatchObject([{ type: 'STATE_SYNC' }, { type: 'ROUTE_UPDATE', invoiceNo: '17' }]);
});
