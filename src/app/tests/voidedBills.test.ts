import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { ThunkAction } from '@/core/store/thunk';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { submitInvoice } from '@/features/billing/operations/submitInvoice';
import { addRow } from '@/features/billing/ordering/operations/addRow';
import { voidInvoice } from '@/features/billing/reversal/operations/voidInvoice';
import { setDeletedForFiscal } from '@/features/invoice/rules/rowStatus';
import { selectInvoiceRows } from '@/features/invoice/selectors';
import type { InvoiceRow } from '@/features/invoice/types';
import type { KdsSendRecord } from '@/features/kds/types';
import { provideServices } from '../services';
import { orderedRow } from '../testing/orderedRow';
import type { Shop } from '../testing/smallShop';
import { BURGER, CHARGE, closeShop, HAM, openShop } from '../testing/smallShop';

const ADA = 11;

let shop: Shop;
let takeBack: () => void;

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'], now: Date.UTC(2026, 11, 31, 18) });
  shop = openShop();
  takeBack = provideServices();
});

afterEach(() => {
  takeBack();
  closeShop();
  vi.useRealTimers();
});

const run = <R>(action: ThunkAction<R>): R => shop.till.dispatch(action);

/** The bodies of the requests of one kind that wait for the back office. */
const queued = (kind: string): unknown[] =>
  shop.till.getState().offline.outbox.flatMap(({ type, meta: { offline } }) => {
    return type === kind && 'body' in offline.effect ? [offline.effect.body] : [];
  });

test('with a voided bill the cooks leave what they were told of, and the shop can sell all of it again', async () => {
  const attributes = { product_limits_enabled: { booleanValue: true } };
  shop.till.dispatch({ type: 'Cashpoint/LOAD_SALES_POINT_ATTRIBUTES', attributes });
  const invoiceNo = await run(addInvoice('5', ADA));
  const order = (productId: number, quantity: number, fields: Partial<InvoiceRow> = {}) => {
    run(addRow(orderedRow(invoiceNo, productId, { quantity, toLogicPrinter: quantity, ...fields })));
  };
  order(BURGER, 1);
  order(BURGER, 2);
  run(submitInvoice(invoiceNo));
  order(HAM, 0.3);
  const takenBack = { rowStatus: setDeletedForFiscal(0), toLogicPrinter: 0 };
  order(BURGER, 4, takenBack);
  order(BURGER, -4, takenBack);
  expect(selectInvoiceRows(shop.till.getState(), invoiceNo).map(({ productId }) => productId)).toContain(CHARGE);
  run(voidInvoice({ invoiceNo }, ADA));
  const [cancelled] = queued('SEND_TO_KDS_REQUEST').at(-1) as KdsSendRecord[];
  expect(cancelled?.deleted).toBe(true);
  expect(cancelled?.kitchenOrderRows.map(({ productId, quantity }) => [productId, quantity])).toEqual([
    [BURGER, 1],
    [BURGER, 2],
  ]);
  // Another till that still shows the bill would order what is left to tell.
  expect(selectInvoiceRows(shop.till.getState(), invoiceNo).filter(({ toLogicPrinter }) => toLogicPrinter)).toEqual([]);
  expect(queued('POST_PRODUCT_QUANTITY_LIMIT_ADJUST')).toEqual(
    expect.arrayContaining([
      { productId: BURGER, quantityChange: 3 },
      { productId: HAM, quantityChange: 0.3 },
    ]),
  );
});
