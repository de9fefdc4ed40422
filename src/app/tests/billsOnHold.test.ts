import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { AnyAction } from '@/core/store/actions';
import type { ThunkAction } from '@/core/store/thunk';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { addRow } from '@/features/billing/ordering/operations/addRow';
import { isSentToBack } from '@/features/invoice/rules/rowStatus';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import { createInvoicePage } from '@/features/invoicePage/page/createInvoicePage';
import { letGoOfAll } from '@/features/invoicePage/page/operations/leave';
import type { Way } from '@/features/invoicePage/page/route';
import { onlyOnce } from '@/features/invoicePage/page/route';
import type { InvoicePageState } from '@/features/invoicePage/types';
import type { Shop } from '../testing/smallShop';
import { BURGER, closeShop, openShop } from '../testing/smallShop';

const ADA = 11;

let shop: Shop;
let shown: number;
const way = {
  back: vi.fn(),
  replaceWith: (path: string) => {
    shown = Number(path.split('/').at(-1));
  },
};

beforeEach(async () => {
  shop = openShop();
  shown = await run(addInvoice('5', ADA));
  const burger = { invoiceNo: shown, productId: BURGER, quantity: 1, toLogicPrinter: 1, plannedPrice: 8, clientId: 1 };
  for (let guest = 0; guest < 3; guest += 1) {
    run(addRow({ ...burger, discountPrice: 8, vat: 24, rowStatus: 0, priceClass: 1, vxUserId: ADA }));
  }
});

afterEach(() => {
  way.back.mockClear();
  closeShop();
});

const run = <R>(action: ThunkAction<R>): R => shop.till.dispatch(action);
const onHold = () => shop.till.getState().session.invoicesToOpen;
const burgersOf = (invoiceNo: number) =>
  selectInvoiceRows(shop.till.getState(), invoiceNo).filter(({ productId }) => productId === BURGER);

/** All but the first burger of the bill on the screen get a bill of their own, which is shown next. */
async function moveOthers(): Promise<number> {
  const from = shown;
  const selectedRowIds = burgersOf(from).flatMap(({ rowId }, at) => (at > 0 ? rowId : []));
  await createInvoicePage(from, { selectedRowIds }, onlyOnce(way)).getState().moveRowsToNewInvoice();
  return from;
}

test('whoever pays one after the other leaves no part of the bill behind', async () => {
  const first = await moveOthers();
  const second = await moveOthers();
  expect(onHold()).toEqual([first, second]);
  const page = createInvoicePage(shown, {}, onlyOnce(way));
  page.getState().onCloseInvoice();
  expect(page.getState().dialogs).toMatchObject([{ name: 'chooseNextInvoice' }]);

  // The till is left alone: the next waiter isn't asked about these bills, and other tills find them free.
  run(letGoOfAll(shown));
  expect(onHold()).toEqual([]);
  const left = [first, second, shown].flatMap(burgersOf);
  expect(left.map(({ rowStatus }) => isSentToBack(rowStatus))).toEqual([true, true, true]);
});

test.each<[string, (invoiceNo: number) => AnyAction]>([
  ['and has gone', (invoiceNo) => ({ type: 'Invoice/DELETE_SUCCESS', invoice: { invoiceNo } })],
  ['and is still looked after', (invoiceNo) => ({ type: 'Invoice/MARK', invoiceNo, marks: { isOverThere: true } })],
])('nobody is asked about a part that was paid at another till meanwhile %s', async (_how, end) => {
  const first = await moveOthers();
  shop.till.dispatch(end(first));
  createInvoicePage(shown, {}, onlyOnce(way)).getState().onCloseInvoice();
  expect(way.back).toHaveBeenCalledOnce();
  expect(onHold()).toEqual([]);
});

test.each<[string, (page: InvoicePageState, exit: Way) => unknown, number]>([
  ['for another table', (page) => page.createNewInvoice({ tableId: null }), 2],
  ['as the waiter is led away', (_page, exit) => exit.replaceWith('/users'), 1],
])('a page that is already going, %s, begins no bill', async (_why, leave, bills) => {
  const exit = onlyOnce(way);
  const page = createInvoicePage(shown, {}, exit).getState();
  await leave(page, exit);
  await page.createNewInvoice({ tableId: null });
  expect(shop.till.getState().invoices.headers.size).toBe(bills);
});
