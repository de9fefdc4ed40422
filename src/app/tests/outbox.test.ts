import 'fake-indexeddb/auto';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, test, vi } from 'vitest';
import type { Senders } from '@/core/outbox/send';
import type { OfflineEffect, QueuedAction } from '@/core/outbox/types';
import type { Disk } from '@/core/platform/memoryEntries';
import { memoryEntries } from '@/core/platform/memoryEntries';
import type { TillStore } from '@/core/store/createTillStore';
import { holdStore } from '@/core/store/holder';
import { systemClock } from '@/core/utils/clock';
import { senders } from '../outbox';
import { makeStore } from '../store';

/** What the peer does with a request: answers with a status, has the write and cuts the line, or keeps silent. */
type Outcome = number | 'answer lost' | 'silence';

const peer = {
  address: '',
  requests: [] as { path: string; body: unknown; at: number }[],
  outcomes: (_path: string, _attempt: number): Outcome => 200,
};

const server = createServer((request, response) => {
  let text = '';
  request.on('data', (chunk) => {
    text += chunk;
  });
  request.on('end', () => {
    const path = (request.url ?? '').slice(1);
    const attempt = peer.requests.filter((earlier) => earlier.path === path).length;
    peer.requests.push({ path, body: text && JSON.parse(text), at: Date.now() });
    const outcome = peer.outcomes(path, attempt);
    if (outcome === 'answer lost') response.destroy();
    if (typeof outcome !== 'number') return;
    response.writeHead(outcome, { 'Content-Type': 'application/json' }).end('{"Message":"Not today"}');
  });
});

const soon = (): Promise<void> => new Promise((resolve) => setImmediate(resolve));

async function until(isSo: () => boolean): Promise<void> {
  for (let turns = 0; !isSo(); turns += 1) {
    if (turns > 20_000) throw new Error('It never came to that');
    await soon();
  }
}

/** A till that is bound and logged in, on its own disk. */
function boundDisk(): Disk {
  return new Map([
    ['auth/user', JSON.stringify({ cashpointId: 1, companyCode: 'DEMO' })],
    ['cashpoint/assigned', JSON.stringify({ cashpointId: 1 })],
    ['config/customApi', JSON.stringify(peer.address)],
  ]);
}

let till: TillStore;

async function startTill(disk: Disk = boundDisk(), own: Partial<Senders> = {}, entries = memoryEntries(disk)) {
  till = makeStore({
    entries,
    afterPaint: (run) => void setImmediate(run),
    senders: { ...senders, ...own },
    log: () => {},
    report: () => {},
  });
  holdStore(till);
  await till.restore();
}

const queue = (type: string, effect: OfflineEffect, more = {}) =>
  till.dispatch({ type, meta: { offline: { effect, ...more } } } as never);

const post = (url: string, type = 'SET_INVOICE_ATTRIBUTES') => queue(type, { url, method: 'post', body: { url } });
const submit = (invoiceNo: number, headerOnly = false) =>
  queue('Invoice/ADD_TO_QUEUE', { invoiceSubmit: true, invoiceNo, headerOnly });
const setOnline = (online: boolean) => till.dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online } });

const paths = (): string[] => peer.requests.map(({ path }) => path);
const waiting = (): unknown[] =>
  till.getState().offline.outbox.map(({ meta }: QueuedAction) => {
    const { effect } = meta.offline;
    if ('invoiceSubmit' in effect) return effect.headerOnly ? `header ${effect.invoiceNo}` : effect.invoiceNo;
    return 'url' in effect ? effect.url : 'reload';
  });

/** Lets the till work and the hours pass until the outbox is empty or so many requests have been made. */
async function work(requests = Number.POSITIVE_INFINITY): Promise<void> {
  const isDone = () => till.getState().offline.outbox.length === 0 || peer.requests.length >= requests;
  while (!isDone()) {
    const { length } = peer.requests;
    for (let turns = 0; turns < 50 && !isDone(); turns += 1) await soon();
    const isIdle = !till.getState().offline.busy && peer.requests.length === length;
    if (!isIdle || isDone()) continue;
    if (vi.getTimerCount() === 0) throw new Error('It waits for nothing');
    await vi.advanceTimersToNextTimerAsync();
  }
}

beforeAll(async () => {
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  peer.address = `http://127.0.0.1:${(server.address() as AddressInfo).port}/`;
});
afterAll(() => {
  server.closeAllConnections();
  server.close();
});
beforeEach(() => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'], now: 0 });
  peer.requests = [];
  peer.outcomes = () => 200;
});
afterEach(() => {
  till.stop();
  holdStore(null);
  vi.useRealTimers();
});

describe('what waits', () => {
  test.each<[string, () => void, unknown[]]>([
    ['goes behind the others', () => [post('a'), post('b')], ['a', 'b']],
    [
      'goes first when urgent',
      () => [post('a'), queue('X', { url: 'b', method: 'put' }, { urgent: true })],
      ['b', 'a'],
    ],
    ['is one submission a bill', () => [submit(7), submit(8), submit(7), submit(7, true)], [7, 8]],
    ['is the whole bill once that is asked for', () => [submit(7, true), post('a'), submit(7)], [7, 'a']],
    [
      'is one data reload, the last',
      () => [queue('DATA_RELOAD', { isDataReload: true }), post('a'), queue('DATA_RELOAD', { isDataReload: true })],
      ['a', 'reload'],
    ],
  ])('%s', async (_, act, expected) => {
    await startTill();
    act();
    expect(waiting()).toEqual(expected);
  });

  test('is edited in its place, unless the new text is no write', async () => {
    await startTill();
    post('a');
    post('b');
    const [first] = till.getState().offline.outbox as [QueuedAction];
    const edit = (action: unknown) => queue('Support/EDIT_ITEM_IN_QUEUE', { transactionId: 1, action } as never);
    edit({ type: 'broken' });
    expect(waiting()).toEqual(['a', 'b']);
    edit({ ...first, meta: { offline: { effect: { url: 'c', method: 'post' } } } });
    expect(waiting()).toEqual(['c', 'b']);
  });
});

describe('sending', () => {
  test('goes in order, once the disk has what it speaks of', async () => {
    const disk = boundDisk();
    await startTill(disk, {}, memoryEntries(disk, systemClock, 20));
    post('a');
    post('b');
    setOnline(true);
    const stored: boolean[] = [];
    peer.outcomes = (path) => {
      stored.push([...disk.values()].some((text) => text.includes(`"url":"${path}"`)));
      return 200;
    };
    await work();
    expect(paths()).toEqual(['a', 'b']);
    expect(stored).toEqual([true, true]);
  });

  test('waits for the network and for a cashpoint', async () => {
    await startTill();
    post('a');
    await vi.advanceTimersByTimeAsync(60_000);
    till.dispatch({ type: 'LOGIN_LOST', binding: { companyCode: 'DEMO', cashpointId: 1 } });
    setOnline(true);
    till.dispatch({ type: 'Offline/SEND' });
    for (let turns = 0; turns < 50; turns += 1) await soon();
    expect(paths()).toEqual([]);
    till.dispatch({ type: 'LOGIN_SUCCESS', user: { cashpointId: 1, companyCode: 'DEMO' } });
    till.dispatch({ type: 'Cashpoint/ACTIVATION_SUCCESS', data: { assignedCashpoint: { cashpointId: 1 } } });
    await work();
    expect(paths()).toEqual(['a']);
  });

  test.each<[string, string, Outcome[], number[]]>([
    [
      'a busy back office',
      'SET_INVOICE_ATTRIBUTES',
      [503, 503, 503, 503, 503, 503, 503],
      [0, 0, 5, 10, 20, 50, 80, 110],
    ],
    ['a lost answer', 'SET_INVOICE_ATTRIBUTES', ['answer lost'], [0, 0]],
    ['a write that is there already', 'SET_INVOICE_ATTRIBUTES', [409], [0]],
    ['no answer at all', 'SET_INVOICE_ATTRIBUTES', ['silence'], [0, 120]],
    ['a refused e-mail', 'Invoice/SEND_INVOICE_TO_EMAIL_REQUEST', [500, 500, 500], [0, 5, 10, 15]],
  ])('after %s it is tried again in time', async (_, type, outcomes, seconds) => {
    await startTill();
    peer.outcomes = (_path, attempt) => outcomes[attempt] ?? 200;
    setOnline(true);
    post('a', type);
    if (outcomes[0] === 'silence') {
      await until(() => peer.requests.length > 0);
      await vi.advanceTimersByTimeAsync(120_000);
    }
    await work();
    expect(peer.requests.map(({ at }) => Math.round(at / 1000))).toEqual(seconds);
  });

  test('what is refused for good holds up nobody, and bad requests are given up in the end', async () => {
    await startTill();
    let isDown = true;
    peer.outcomes = (path) => (isDown ? 503 : path === 'bad' ? 400 : 200);
    setOnline(true);
    for (const path of ['bad', 'a', 'b']) post(path);
    await work(4);
    isDown = false;
    const outage = peer.requests.length;
    await work();
    expect(
      paths()
        .slice(outage)
        .filter((path) => path !== 'bad'),
    ).toEqual(['a', 'b']);
    expect(Date.now()).toBeLessThan(180_000);
  });

  test('voids that the back office keeps refusing keep no order from the kitchen, and get there once it takes them', async () => {
    await startTill();
    let takesVoids = false;
    peer.outcomes = (path, attempt) => {
      if (path === 'order') return attempt === 0 ? 'answer lost' : 200;
      return takesVoids ? 200 : 400;
    };
    setOnline(true);
    for (let count = 0; count < 12; count += 1) post(`void ${count}`, 'Invoice/VOID_INVOICE_REQUEST');
    await work(100);
    post('order', 'SEND_TO_KDS_REQUEST');
    const ordered = Date.now();
    await until(() => paths().filter((path) => path === 'order').length === 2);
    expect(Date.now()).toBe(ordered);
    takesVoids = true;
    await work();
    expect(Date.now() - ordered).toBeLessThanOrEqual(300_000);
  });

  test('a bill that is held back neither goes nor hurries what fails', async () => {
    await startTill(boundDisk(), { isHeldBack: (effect) => 'invoiceSubmit' in effect });
    submit(7);
    peer.outcomes = (_path, attempt) => (attempt < 4 ? 503 : 200);
    setOnline(true);
    post('a');
    await work(5);
    expect(peer.requests.map(({ at }) => Math.round(at / 1000))).toEqual([0, 0, 5, 10, 20]);
  });

  test('whoever queued a write and breaks over its failure holds up nobody', async () => {
    await startTill();
    peer.outcomes = (path, attempt) => (path === 'a' && attempt < 2 ? 503 : 200);
    queue('Invoice/DELETE_REQUEST', { url: 'a', method: 'post' }, { rollback: { type: 'Payment/CANCEL' } });
    post('b');
    setOnline(true);
    await work();
    expect(paths()).toEqual(['a', 'b', 'a', 'a']);
    expect(Date.now()).toBeGreaterThanOrEqual(5000);
  });

  test('a new write ends the wait for an old one', async () => {
    await startTill();
    peer.outcomes = (path) => (path === 'a' ? 503 : 200);
    setOnline(true);
    post('a');
    await work(2);
    await until(() => till.getState().offline.retryScheduled);
    post('b');
    await until(() => paths().includes('b'));
    expect(Date.now()).toBeLessThan(1000);
  });

  test('tells the user of the first failure only, in the words of the back office', async () => {
    await startTill();
    peer.outcomes = (_path, attempt) => (attempt < 3 ? 503 : 200);
    setOnline(true);
    const toasterMessageSuccess = 'labels.terminalPayment.reverseRequestSuccess';
    const toasterMessageFail = 'labels.terminalPayment.reverseServerError';
    queue('Payment/REVERSE_REQUEST', { url: 'a', method: 'post', toasterMessageSuccess, toasterMessageFail });
    await work();
    const { toasts } = till.getState().toaster;
    expect(toasts.map(({ type }) => type)).toEqual(['danger', 'success']);
    expect(toasts[0]?.message).toBe('Not today');
  });
});

describe('while something is under way', () => {
  /** Bills go out as plain requests whose answers come when the test says so. */
  let answers: ((status: number) => void)[];
  const sendBills: Partial<Senders> = {
    submitInvoice:
      ({ invoiceNo }) =>
      () =>
        new Promise((resolve, reject) => {
          peer.requests.push({ path: `bill ${invoiceNo}`, body: null, at: Date.now() });
          answers.push((status) => (status === 200 ? resolve(status) : reject({ response: { status } })));
        }),
  };

  beforeEach(async () => {
    answers = [];
    await startTill(boundDisk(), sendBills);
    setOnline(true);
    submit(7, true);
    await until(() => answers.length === 1);
  });

  test('a change to the same bill goes out after it', async () => {
    submit(7);
    answers[0]?.(200);
    await until(() => answers.length === 2);
    expect(waiting()).toEqual([7]);
    answers[1]?.(200);
    await until(() => waiting().length === 0);
  });

  test('what was refused goes again as soon as somebody has put the bill right, but not without end', async () => {
    const refuse = async () => {
      answers.at(-1)?.(400);
      await until(() => !till.getState().offline.busy);
    };
    answers[0]?.(400);
    await until(() => answers.length === 2);
    await refuse();
    await vi.advanceTimersByTimeAsync(6000);
    submit(7, true);
    await until(() => answers.length === 3);
    await refuse();
    submit(7, true);
    for (let turns = 0; turns < 50; turns += 1) await soon();
    expect(answers).toHaveLength(3);
    await vi.advanceTimersByTimeAsync(5000);
    await until(() => answers.length === 4);
  });

  test('its end takes nothing else away when it is no longer queued', async () => {
    const [sent] = till.getState().offline.outbox;
    post('a');
    setOnline(false);
    till.dispatch({
      type: 'Offline/DEFAULT_COMMIT',
      meta: { completed: true, success: true, offlineAction: sent },
    });
    expect(waiting()).toEqual(['a']);
    answers[0]?.(200);
    await until(() => !till.getState().offline.busy);
    expect(waiting()).toEqual(['a']);
  });

  test('an emptied outbox starts afresh, and a late answer disturbs nothing', async () => {
    till.dispatch({ type: 'Offline/RESET_STATE' });
    submit(8);
    await until(() => answers.length === 2);
    answers[0]?.(503);
    for (let turns = 0; turns < 20; turns += 1) await soon();
    expect([waiting(), till.getState().offline.busy]).toEqual([[8], true]);
  });
});

test('a clock that is put back meanwhile keeps nothing waiting', async () => {
  await startTill();
  peer.outcomes = (_path, attempt) => (attempt === 0 ? 500 : 200);
  setOnline(true);
  post('a', 'Invoice/SEND_INVOICE_TO_EMAIL_REQUEST');
  await until(() => till.getState().offline.outbox[0]?.retries === 1 && !till.getState().offline.busy);
  vi.setSystemTime(-60_000);
  await work();
  expect(paths()).toEqual(['a', 'a']);
});

test('killed in mid-send and started again, it sends what it has no answer for', async () => {
  const disk = boundDisk();
  const entries = memoryEntries(disk);
  await startTill(disk, {}, entries);
  peer.outcomes = (_path, attempt) => (attempt === 0 ? 'silence' : 200);
  setOnline(true);
  post('a');
  post('b');
  await until(() => peer.requests.length === 1);
  entries.cut();
  till.stop();

  await startTill(disk);
  expect(till.getState().offline).toMatchObject({ busy: false, online: false });
  setOnline(true);
  peer.outcomes = () => 200;
  await work();
  await till.saved();
  expect(paths()).toEqual(['a', 'a', 'b']);
  expect([...disk.keys()].filter((name) => name.startsWith('offline/outbox/'))).toEqual(['offline/outbox/order']);
});

test('a data reload goes through all its steps, and comes again soon when the last got no answer', async () => {
  const fetched: string[] = [];
  let lastFails = true;
  const step = (name: string, fails: () => boolean) => ({
    load: () => async () => {
      fetched.push(name);
      if (fails()) throw new Error('no answer');
    },
  });
  await startTill(boundDisk(), {
    dataReload: [
      step('receipts', () => true),
      { isWanted: () => false, ...step('kitchen', () => true) },
      step('bills', () => lastFails),
    ],
  });
  setOnline(true);
  queue('DATA_RELOAD', { isDataReload: true });
  await until(() => fetched.length === 2 && !till.getState().offline.busy);
  lastFails = false;
  await work();
  expect(fetched).toEqual(['receipts', 'bills', 'receipts', 'bills']);
  expect(Date.now()).toBe(5000);
});

test('a data reload that gets no answers holds up a sale for seconds only', async () => {
  const hangs = { load: () => () => new Promise(() => {}) };
  await startTill(boundDisk(), { dataReload: [hangs, hangs, { load: () => async () => {} }] });
  setOnline(true);
  queue('DATA_RELOAD', { isDataReload: true });
  await until(() => till.getState().offline.busy);
  post('a');
  await vi.advanceTimersByTimeAsync(20_000);
  await until(() => paths().includes('a'));
});
