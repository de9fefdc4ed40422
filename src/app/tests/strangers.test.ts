import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { resetAndLoadFullData, setDataTables } from '@/core/data/downloadData';
import type { ThunkAction } from '@/core/store/thunk';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { changeInvoice } from '@/features/billing/operations/changeInvoice';
import { submitInvoiceByIndex } from '@/features/billing/operations/sendInvoice';
import { addRow } from '@/features/billing/ordering/operations/addRow';
import { requestClientCard } from '@/features/clients/operations/readClients';
import { selectInvoice } from '@/features/invoice/selectors';
import { selectWaiter } from '@/features/login/operations/logIn';
import { superUserLogin } from '@/features/waiter/operations/superUser';
import { dataTables } from '../loaders';
import { provideServices } from '../services';
import { orderedRow } from '../testing/orderedRow';
import type { StartedTill } from '../testing/startTill';
import { startTill } from '../testing/startTill';

const ADA = { vxUserId: 11 };
const MARTA = { vxUserId: 21 };
const BURGER = 101;

const PAGE = '<html><h1>Welcome to our network!</h1></html>';

/** Who sits between a till and its back office, and what they say to every request. */
const strangers = {
  'a log-in page': { status: 200, body: PAGE },
  'a proxy that forbids': { status: 403, body: PAGE },
  'a proxy that understands nothing': { status: 400, body: PAGE },
  'an error in a good answer': { status: 200, body: '{"error":{"messages":[{"text":"No way"}]}}' },
  'a bare success': { status: 200 },
  'one who has nothing to say': { status: 204 },
  'a proxy that finds nothing': { status: 404 },
};
const cases = Object.entries(strangers);

let started: StartedTill;
let takeBack: () => void;

beforeEach(async () => {
  setDataTables(dataTables);
  takeBack = provideServices();
  started = await startTill();
  await vi.waitFor(() => expect(state().dataSync.dataLoaded).toBe(true));
});

afterEach(async () => {
  takeBack();
  await started.stop();
});

const state = () => started.till.getState();
const run = <R>(action: ThunkAction<R>): R => started.till.dispatch(action);
const speak = (stranger: (typeof strangers)[keyof typeof strangers]) =>
  started.office.disturbances.add(/./, { kind: 'stranger', ...stranger });

async function order(): Promise<number> {
  const bill = await run(addInvoice('5', ADA.vxUserId));
  run(addRow(orderedRow(bill, BURGER)));
  return bill;
}
const close = (bill: number) => run(changeInvoice({ closed: '2026-12-31T20:00:00' }, bill));

test.each(cases)('a closed bill stays until the back office has it, whatever %s says', async (_, stranger) => {
  const { office } = started;
  const bill = await order();
  close(bill);
  speak(stranger);
  for (let time = 0; time < 2; time += 1) await expect(run(submitInvoiceByIndex(bill))).rejects.toThrow();
  expect(selectInvoice(state(), bill)?.closed).toBeTruthy();
  office.disturbances.clear();
  await run(submitInvoiceByIndex(bill));
  expect(selectInvoice(state(), bill)).toBeUndefined();
  expect(office.tables.get('bills', bill)).toMatchObject({ header: { closed: expect.any(String) }, rows: [{}] });
});

test.each(cases)('nobody takes a client for unknown because %s answers', async (_, stranger) => {
  expect(await requestClientCard({ cardNo: 'nobody has it' })).toBeNull();
  speak(stranger);
  await expect(requestClientCard({ cardNo: 'nobody has it' })).rejects.toThrow();
});

test('a bill that only a proxy has ever taken goes to the back office whole once it is closed', async () => {
  const { office } = started;
  const proxy = { kind: 'stranger', status: 200 } as const;
  const bill = await order();
  const stop = office.disturbances.add(/^(POST|PUT)/, proxy);
  await run(submitInvoiceByIndex(bill));
  close(bill);
  await expect(run(submitInvoiceByIndex(bill))).rejects.toThrow();
  stop();
  await run(submitInvoiceByIndex(bill));
  expect(selectInvoice(state(), bill)).toBeUndefined();
  expect(office.tables.get('bills', bill)).toMatchObject({ header: { closed: expect.any(String) }, rows: [{}] });
});

test.each(cases)(
  'the till judges passwords and keeps its data by itself while %s is all it hears',
  async (_, stranger) => {
    const { products, auth } = state();
    speak(stranger);
    await expect(run(superUserLogin(MARTA, 'guess'))).rejects.toThrow();
    await run(selectWaiter(ADA, 'guess'));
    expect(state().waiter).toMatchObject({ activeWaiter: null, superUser: null });
    await run(selectWaiter(ADA, '1111'));
    await run(superUserLogin(MARTA, '9999'));
    expect(state().waiter).toMatchObject({ activeWaiter: ADA, superUser: MARTA });
    await run(resetAndLoadFullData());
    expect(state()).toMatchObject({ products: { products: products.products }, auth: { user: auth.user } });
  },
);
