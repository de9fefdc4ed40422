import 'fake-indexeddb/auto';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { apiError } from '@/core/api/errors';
import { envConfig } from '@/core/constants/environment';
import { setDataTables } from '@/core/data/downloadData';
import { setKeyValueEntries } from '@/core/platform/keyValueStore';
import { memoryEntries } from '@/core/platform/memoryEntries';
import { createStore } from '@/core/store/createStore';
import type { Store } from '@/core/store/holder';
import { holdStore } from '@/core/store/holder';
import { createRootReducer } from '@/core/store/rootReducer';
import { handleActivate } from '@/features/auth/operations/handleActivate';
import { RECEIPT_PRINTER } from '@/features/devices/rules/models';
import {
  findEarnedDiscountCodes,
  generateDiscountCodes,
  redeemDiscountCode,
} from '@/features/discounts/operations/discountCodes';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { printDiscountCodes } from '@/features/printing/operations/printDiscountCodes';
import { productNamed } from '../../backoffice/demo/catalog';
import type { RunningBackOffice } from '../../backoffice/server';
import { startBackOffice } from '../../backoffice/server';
import { dataTables } from './loaders';
import { middlewares } from './middlewares';
import { reducers } from './reducers';

let office: RunningBackOffice;
let till: Store;

beforeEach(async () => {
  office = await startBackOffice();
  envConfig.API = office.address;
  till = createStore(createRootReducer(reducers), middlewares);
  holdStore(till);
  setKeyValueEntries(memoryEntries(new Map()));
  setDataTables(dataTables);
  await till.dispatch(handleActivate('1111-2222-3333'));
  await vi.waitFor(() => expect(till.getState().dataSync.dataLoaded).toBe(true));
});

afterEach(async () => {
  holdStore(null);
  await office.stop();
});

test('a bill earns codes, prints them, and each of them pays once', async () => {
  const bill = { invoiceNo: 1_000_001, manualDiscounts: [] } as unknown as Invoice;
  const { productId } = productNamed('Cappuccino');
  const rows = [{ rowId: 1, productId, quantity: 7, plannedPrice: 4, discountPrice: 4, vat: 0 } as InvoiceRow];
  const earned = Object.values(till.dispatch(findEarnedDiscountCodes(bill, rows)));
  expect(earned.map(({ amount }) => amount)).toEqual([2]);

  const counts = Object.fromEntries(earned.map(({ rule, amount }) => [rule.id, amount]));
  const codes = await till.dispatch(generateDiscountCodes(bill, counts));
  expect(codes).toHaveLength(2);
  expect(till.getState().logs.list.filter(({ actionCode }) => actionCode === 340)).toHaveLength(2);

  const data = [{ rowId: 1, deviceId: RECEIPT_PRINTER, port: 'TCP', ip: 'printer' }];
  till.dispatch({ type: 'Devices/LOAD_SUCCESS', data });
  till.dispatch(printDiscountCodes(codes));
  const [paper] = till.getState().printers.jobs;
  const named = [paper?.receipt.join(' '), paper?.params.name];
  for (const { discountCode } of codes) expect(named).toEqual(named.map(() => expect.stringContaining(discountCode)));

  const code = codes[0]?.discountCode ?? '';
  expect(await redeemDiscountCode(code, 1_000_002)).toMatchObject({ discountCode: code, discountId: 9 });
  const refusal = await redeemDiscountCode(code, 1_000_003).catch(apiError);
  expect(refusal).toMatchObject({
    response: { data: { error: { messages: [{ errorCode: 'DiscountCode_DiscountCodeUsed' }] } } },
  });
});
