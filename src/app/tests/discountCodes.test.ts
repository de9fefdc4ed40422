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
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { redeemForInvoice, removeDiscountCodeFromInvoice } from '@/features/billing/operations/discountCodes';
import { runWaitingDiscounts } from '@/features/billing/operations/discountRuns';
import { submitInvoiceByIndex } from '@/features/billing/operations/sendInvoice';
import { addRow } from '@/features/billing/ordering/operations/addRow';
import { RECEIPT_PRINTER } from '@/features/devices/rules/models';
import {
  findEarnedDiscountCodes,
  generateDiscountCodes,
  redeemDiscountCode,
} from '@/features/discounts/operations/discountCodes';
import { findInvoice } from '@/features/invoice/operations/readInvoice';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { DiscountCodeUsage, Invoice, InvoiceRow, ServerInvoice } from '@/features/invoice/types';
import { printDiscountCodes } from '@/features/printing/operations/printDiscountCodes';
import { productNamed } from '../../../backoffice/demo/catalog';
import type { RunningBackOffice } from '../../../backoffice/server';
import { startBackOffice } from '../../../backoffice/server';
import { dataTables } from '../loaders';
import { middlewares } from '../middlewares';
import { reducers } from '../reducers';
import { orderedRow } from '../testing/orderedRow';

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

test('a code whose answer was lost is on the bill all the same, once, and can be given back the same way', async () => {
  const openBill = async () => {
    const bill = await till.dispatch(addInvoice('5', 11));
    till.dispatch(addRow(orderedRow(bill, productNamed('Cappuccino').productId)));
    await till.dispatch(submitInvoiceByIndex(bill));
    return bill;
  };
  const [bill, other] = [await openBill(), await openBill()];
  const uses = () => selectInvoice(till.getState(), bill)?.discountCodeUsages?.map(({ discountCode }) => discountCode);
  const price = () => {
    till.dispatch(runWaitingDiscounts(bill));
    return selectInvoiceRows(till.getState(), bill)[0]?.discountPrice;
  };
  const loseAnswer = (request: string) => office.disturbances.add(request, { kind: 'cutAfter' }, 1);

  loseAnswer('POST DiscountCodes/Redeem');
  await till.dispatch(redeemForInvoice(bill, 'WELCOME15'));
  expect([uses(), price()]).toEqual([['WELCOME15'], 8 * 0.85]);
  await till.dispatch(redeemForInvoice(bill, 'WELCOME15'));
  expect(uses()).toEqual(['WELCOME15']);
  await expect(till.dispatch(redeemForInvoice(other, 'WELCOME15'))).rejects.toThrow();

  const use = selectInvoice(till.getState(), bill)?.discountCodeUsages?.[0] as DiscountCodeUsage;
  const before = await findInvoice(bill);
  loseAnswer('DELETE DiscountCodes/Usages');
  await expect(till.dispatch(removeDiscountCodeFromInvoice(bill, use))).rejects.toThrow();
  await till.dispatch(removeDiscountCodeFromInvoice(bill, use));
  // Another till tells of the bill as it was.
  till.dispatch({ type: 'Socket/GOT_INVOICE', payload: before?.invoice as ServerInvoice });
  expect([uses(), price()]).toEqual([[], 8]);
  await till.dispatch(redeemForInvoice(other, 'WELCOME15'));
});
