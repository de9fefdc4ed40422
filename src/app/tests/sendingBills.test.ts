/*
 * Sends bills from a till to a back office held in memory, then compares the requests made, their
 * order and what both sides hold afterwards. Each test starts from `open`, which makes a shop with
 * one empty bill and puts `watchLine` between till and office. From then on requests are logged in
 * `asked` and `sentAsNew`, while `fates` and `meanwhile` decide what befalls them. A plan has to
 * be set before the sending it is meant for, and is used up by the first request of its name. The
 * short helpers look up `shop` and `bill` when they are called, so they go on working after a test
 * has put another till in place.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Disk } from '@/core/platform/memoryEntries';
import { memoryEntries } from '@/core/platform/memoryEntries';
import type { TillStore } from '@/core/store/createTillStore';
import { holdStore } from '@/core/store/holder';
import type { ThunkAction } from '@/core/store/thunk';
import { systemClock } from '@/core/utils/clock';
import { actionTime } from '@/core/utils/timeStamps';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import { changeInvoice } from '@/features/billing/operations/changeInvoice';
import { deleteInvoiceRow } from '@/features/billing/operations/deleteRows';
import { runWaitingDiscounts } from '@/features/billing/operations/discountRuns';
import { submitInvoiceByIndex } from '@/features/billing/operations/sendInvoice';
import { sendPendingInvoices, submitInvoice } from '@/features/billing/operations/submitInvoice';
import { addRow, addRowWithSides } from '@/features/billing/ordering/operations/addRow';
import { changeRow, increaseInvoiceRowQuantity } from '@/features/billing/ordering/operations/changeRow';
import { voidInvoice } from '@/features/billing/reversal/operations/voidInvoice';
import type { Product } from '@/features/catalog/types';
import { editInvoiceRow, submitInvoiceDispatch } from '@/features/invoice/actions';
import { setOpenInvoice } from '@/features/invoice/activeInvoiceStore';
import { getInvoiceSums } from '@/features/invoice/rules/sums';
import { selectInvoice, selectInvoiceRows, selectSumSettings } from '@/features/invoice/selectors';
import type { InvoiceRow, RowContent, ServerInvoice } from '@/features/invoice/types';
import type { Bill } from '../../../backoffice/bills';
import { makeStore } from '../store';
import { orderedRow } from '../testing/orderedRow';
import type { Shop } from '../testing/smallShop';
import { BEER, BOTTLE, BURGER, CHARGE, CHEESE, closeShop, HAM, openShop, toldToKitchen } from '../testing/smallShop';

const ADA = 11;
/**
 * These names have to match what watchLine puts together, the method in capitals, a space and the
 * url, because plans are found by the exact string.
 */
const NEW_BILL = 'POST Invoices/AddInvoice';
/** The first bill of the till. */
const LOOK = 'GET Invoices/1000001';
const ROWS_OFF = 'PUT Invoices/DeleteInvoiceRow';
const NEW_ROWS = 'POST Invoices/AddInvoiceRows';
const CHANGED_ROWS = 'PUT Invoices/UpdateInvoiceRow';
const HEAD = 'PUT v2/Invoices/UpdateInvoiceHeader';
const VOID = 'PUT Invoices/VoidInvoice';

/** What may befall a request. One that arrives twice is answered the second time only. */
type Fate = 'refused' | 'left without an answer' | 'delivered twice';

let shop: Shop;
let bill: number;
let asked: string[];
/** The ids of all rows that were sent as new ones. */
let sentAsNew: number[];
/** For the next request of that name: what happens to it, and what a waiter does while it is under way. */
let fates: Map<string, Fate>;
let meanwhile: Map<string, () => unknown>;

/**
 * Looking a plan up also removes it, so it strikes one request and a repeat of the same request
 * goes through undisturbed.
 */
function take<V>(plans: Map<string, V>, name: string): V | undefined {
  const plan = plans.get(name);
  plans.delete(name);
  return plan;
}

/**
 * Replaces the office's handler with one that logs the request, applies its plan and then calls
 * the handler it replaced. It reads the lists and maps anew at each request, so a test may assign
 * a fresh list to `asked` halfway.
 */
function watchLine({ office }: Shop): void {
  const { handle } = office;
  office.handle = (request) => {
    const name = `${request.method.toUpperCase()} ${request.url}`;
    asked.push(name);
    // Only a body with an `invoiceRows` list adds to the new rows. Other requests, and those
    // without a body, add nothing.
    const { invoiceRows = [] } = (request.body ?? {}) as { invoiceRows?: InvoiceRow[] };
    sentAsNew.push(...invoiceRows.map(({ rowId }) => rowId));
    const fate = take(fates, name);
    // The office doesn't get to see a refused request, so nothing changes there, but the request
    // is logged.
    if (fate === 'refused') return { status: 503, body: null };
    if (fate === 'delivered twice') handle(request);
    const answer = handle(request);
    // The waiter acts after the office has stored the request and before the till has its answer.
    // What they change now can't be in the request, and the till must not take it for sent when
    // the answer comes.
    take(meanwhile, name)?.();
    // Thrown after the office did its work: the data is there, but the till can't know that.
    if (fate === 'left without an answer') throw new Error('The line broke');
    return answer;
  };
}

async function open(till?: TillStore): Promise<void> {
  shop = openShop(till);
  // Without a service charge a row changes only when a waiter changes it.
  shop.till.dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data: {}, statisticsConfig: [] });
  // The bill is made before the line is watched, so nothing that is asked for here shows up in
  // `asked`.
  bill = await run(addInvoice('5', ADA));
  watchLine(shop);
}

beforeEach(async () => {
  // Only the date and timeouts are faked; setImmediate stays real, and startTill relies on it for
  // its writes. Month 11 is December, so the clock stands at 18:00 UTC on the 31st, which is the
  // 20:00+02:00 that `close` uses.
  vi.useFakeTimers({ toFake: ['Date', 'setTimeout', 'clearTimeout'], now: Date.UTC(2026, 11, 31, 18) });
  // Emptied before `open`, as its handler starts to fill them.
  [asked, sentAsNew, fates, meanwhile] = [[], [], new Map(), new Map()];
  await open();
});

afterEach(() => {
  // Which bill is open is set outside the till's store, so it would outlast the shop and reach the
  // next test.
  setOpenInvoice(null);
  closeShop();
  vi.useRealTimers();
});

const run = <R>(action: ThunkAction<R>): R => shop.till.dispatch(action);
const header = () => selectInvoice(shop.till.getState(), bill);
const rows = () => selectInvoiceRows(shop.till.getState(), bill);
/**
 * Gives the first row of that product. The cast hides undefined, so the product has to be on the
 * bill.
 */
const row = (product: number) => rows().find(({ productId }) => productId === product) as InvoiceRow;
/**
 * Hands out the office's own record, not a copy. Tests write to it to play another till.
 */
const atOffice = () => shop.office.tables.get('bills', bill);
/**
 * Boils rows down to pairs of product and quantity in their order, such as [BURGER, 2]. A bill
 * that the office doesn't have gives an empty list.
 */
const listed = (some: readonly Pick<InvoiceRow, 'productId' | 'quantity'>[] = []) =>
  some.map(({ productId, quantity }) => [productId, quantity]);

/** As the outbox does it. */
const send = () => run(submitInvoiceByIndex(bill));

const order = (productId: number) =>
  run(addRow(orderedRow(bill, productId, { discountEnabled: false }), { ignoreTare: true }));
const takeOff = (productId: number) => run(deleteInvoiceRow(row(productId)));
/**
 * Sets the quantity to one more than the till has now, so a first call makes 2 of 1.
 */
const raise = (productId: number) => {
  const { rowId, quantity } = row(productId);
  shop.till.dispatch(editInvoiceRow({ invoiceNo: bill, rowId, quantity: quantity + 1 }));
};
const close = () => run(changeInvoice({ closed: '2026-12-31T20:00:00+02:00' }, bill));

/** Something for each kind of request to carry, on a bill that the back office has. */
async function changeAll(): Promise<void> {
  // Burger and cheese reach the office first. Only then can taking the cheese off and raising the
  // burger count as changes to known rows, while the ham is new. That leaves one row for each of
  // the three row requests.
  order(BURGER);
  order(CHEESE);
  await send();
  order(HAM);
  raise(BURGER);
  await takeOff(CHEESE);
  // Forgets the requests made while setting up.
  asked = [];
}

// Each case starts from changeAll. The second sends all of that first, so that only the table is
// left to go. In the third the ham was never sent and just disappears, while burger and cheese
// have to be taken off at the office, and the till looks at the bill before the head closes it.
test.each<[string, () => unknown, string[]]>([
  ['rows taken off, new rows, changed rows, the head', () => {}, [ROWS_OFF, NEW_ROWS, CHANGED_ROWS, HEAD]],
  [
    'just the head, when only that changed',
    () => send().then(() => run(changeInvoice({ tableId: '6' }, bill))),
    [HEAD],
  ],
  [
    'the end of a bill on which nothing is left',
    () => Promise.all([takeOff(BURGER), takeOff(HAM)]),
    [ROWS_OFF, LOOK, HEAD],
  ],
])('what goes to the back office, in this order: %s', async (_, change, expected) => {
  await changeAll();
  await change();
  // Noted before the sending, because a closed bill can leave the till with it.
  const typed = listed(rows());
  asked = [];
  await send();
  expect(asked).toEqual(expected);
  expect(listed(atOffice()?.rows)).toEqual(typed);
  expect(!!atOffice()?.header.closed).toBe(typed.length === 0);
  // A header that is gone from the till counts as not edited.
  expect(header()?.own.isEdited ?? false).toBe(false);
});

test('an empty bill is given up in one request, also when the next one has been begun', async () => {
  // Begins a second bill, while `bill` still means the first, which has no rows.
  await run(addInvoice('6', ADA));
  await send();
  // No request for a new bill comes first: the head alone brings the empty bill to the office as
  // closed.
  expect(asked).toEqual([HEAD]);
  expect([header(), !!atOffice()?.header.closed]).toEqual([undefined, true]);
});

test.each([ROWS_OFF, NEW_ROWS, CHANGED_ROWS])('a paid bill stays open as long as %s fails', async (request) => {
  await changeAll();
  close();
  fates.set(request, 'refused');
  await expect(send()).rejects.toThrow();
  // The refused request is the last one made, so the head, which carries the closing, was held
  // back. Closed any earlier, the bill would lack rows at the office.
  expect([asked.at(-1), atOffice()?.header.closed]).toEqual([request, null]);
  // The plan is used up, so this time everything arrives: the burger raised to 2, the ham, and at
  // last the closing, after which the till lets go of the bill.
  await send();
  expect(listed(atOffice()?.rows)).toEqual([
    [BURGER, 2],
    [HAM, 1],
  ]);
  expect([atOffice()?.header.closed, header()]).toEqual([expect.any(String), undefined]);
});

test.each([NEW_BILL, ROWS_OFF, NEW_ROWS, CHANGED_ROWS, HEAD])(
  'ordered and closed during %s, a bill ends with its last rows, not before',
  async (request) => {
    // A request for a new bill is only made as long as the office doesn't know the bill, so
    // changeAll, which sends it, can't be used here.
    if (request === NEW_BILL) order(BURGER);
    else await changeAll();
    let typed: unknown;
    meanwhile.set(request, () => {
      raise(BURGER);
      order(CHEESE);
      close();
      // Noted here because the rows leave the till once the closed bill has been sent.
      typed = listed(rows());
    });
    await send();
    // The first sending must not pass on the closing, as the cheese and the raised burger aren't
    // at the office yet. The bill stays edited, so a second sending follows.
    expect([atOffice()?.header.closed, header()?.own.isEdited]).toEqual([null, true]);
    await send();
    expect(listed(atOffice()?.rows)).toEqual(typed);
    expect([atOffice()?.header.closed, header()]).toEqual([expect.any(String), undefined]);
  },
);

test.each<[string, Fate]>([
  [NEW_BILL, 'left without an answer'],
  [NEW_BILL, 'delivered twice'],
  [NEW_ROWS, 'left without an answer'],
  [NEW_ROWS, 'delivered twice'],
])('%s is %s: no row goes again, and one that was taken off since is off', async (request, fate) => {
  order(BURGER);
  // With the burger known to the office, ham and cheese go as new rows. Otherwise all three go
  // with the new bill.
  if (request === NEW_ROWS) await send();
  order(HAM);
  order(CHEESE);
  fates.set(request, fate);
  // The request under way carries one cheese and the ham. The next sending has to make that two
  // and take the ham off, without sending either as new again.
  meanwhile.set(request, () => {
    raise(CHEESE);
    return takeOff(HAM);
  });
  // A request delivered twice is answered in the end, so the sending succeeds. Without an answer
  // it fails, although the office has the rows.
  if (fate === 'delivered twice') await send();
  else await expect(send()).rejects.toThrow();
  await send();
  expect(listed(atOffice()?.rows)).toEqual([
    [BURGER, 1],
    [CHEESE, 2],
  ]);
  // A row id that was sent as new twice would make the list longer than its set.
  expect(sentAsNew).toEqual([...new Set(sentAsNew)]);
  // The till finds out what has arrived by asking for the bill, not by guessing.
  expect(asked).toContain(`GET Invoices/${bill}`);
  expect(header()).toMatchObject({ own: { isEdited: false, synced: true } });
});

/** Another till would tell its kitchen, too. */
test.each([
  ['new', false],
  ['known', true],
])(
  'what a waiter is still ordering on a %s bill goes when the kitchen has it, or the bill ends',
  async (_, isKnown) => {
    if (isKnown) await changeAll();
    else order(BURGER);
    setOpenInvoice(bill);
    // Draws the line: what is on the bill now may go. The second burger and the cheese come after
    // it and wait, as the bill is still open in front of the waiter.
    run(submitInvoice(bill));
    const askedFor = listed(rows());
    run(increaseInvoiceRowQuantity(row(BURGER)));
    order(CHEESE);
    await send();
    expect(listed(atOffice()?.rows)).toEqual(askedFor);
    // What was held back keeps the bill edited, or it would be forgotten.
    expect(header()?.own.isEdited).toBe(true);
    // Two ways to let the rest go: submitting once more, or closing the bill.
    if (isKnown) run(submitInvoice(bill));
    else close();
    const all = listed(rows());
    await send();
    expect(listed(atOffice()?.rows)).toEqual(all);
  },
);

test('a till that is left tells the kitchen what was paid for while the bill was on its way, not what another one has added since', async () => {
  // One flat list of all that the kitchen was told, so a dish that is told twice shows up twice.
  const told = () => toldToKitchen(shop.till).flat();
  const sendInVain = () => {
    fates.set(HEAD, 'left without an answer');
    return expect(send()).rejects.toThrow();
  };
  order(BURGER);
  run(submitInvoice(bill));
  await send();
  order(HAM);
  run(submitInvoice(bill));
  // The cheese is added and paid for after the ham has left, so the kitchen hasn't heard of it
  // when the sending fails at the head.
  meanwhile.set(NEW_ROWS, () => {
    order(CHEESE);
    close();
  });
  await sendInVain();
  // Has to tell the cheese and nothing else, since burger and ham were told when they were
  // submitted.
  await run(sendPendingInvoices());
  const ordered = [BURGER, HAM, CHEESE].map((productId) => [productId, 1]);
  expect(told()).toEqual(ordered);
  await sendInVain();
  // A row of another till, with an id of its own and one piece marked for the kitchen. Telling
  // that is up to the till it came from.
  const theirs = { ...row(BURGER), rowId: 2_000_001, toLogicPrinter: 1 };
  shop.till.dispatch({ type: 'Socket/GOT_INVOICE_ROW', payload: [theirs] });
  // Makes sure that the row did arrive with its mark. Otherwise the last check would pass without
  // proving anything.
  expect(rows().some(({ rowId, toLogicPrinter }) => rowId === theirs.rowId && toLogicPrinter === 1)).toBe(true);
  await run(sendPendingInvoices());
  expect(told()).toEqual(ordered);
});

/** Should another till merge the bill before the rest has arrived, that tells what was left behind. */
test('the sum of a bill leaves out what its waiter was ordering as it was sent, also when they leave it meanwhile', async () => {
  order(BURGER);
  await send();
  setOpenInvoice(bill);
  order(CHEESE);
  // The cheese is let go here; the ham comes after it and stays behind.
  run(submitInvoice(bill));
  order(HAM);
  // The waiter leaves while the rows are under way, before the head with the sum goes. If the sum
  // were taken from all rows at that point, the ham would be in it.
  meanwhile.set(NEW_ROWS, () => setOpenInvoice(null));
  await send();
  const there = atOffice() as Bill;
  expect(listed(there.rows)).toEqual([
    [BURGER, 1],
    [CHEESE, 1],
  ]);
  // Adds up the rows that the office has, with the till's own settings, to compare with the sum in
  // the head.
  const { invoiceSum } = getInvoiceSums(there.rows as InvoiceRow[], selectSumSettings(shop.till.getState()));
  expect(there.header.invoiceSum).toBe(invoiceSum);
});

test('the sending of a bill that was given up takes along nothing of what is being ordered under its number', async () => {
  order(BURGER);
  run(submitInvoice(bill));
  await takeOff(BURGER);
  run(voidInvoice({ invoiceNo: bill }, ADA));
  // The number is given out again, so anything still noted for the old bill could be taken for the
  // new one.
  expect(await run(addInvoice('6', ADA))).toBe(bill);
  setOpenInvoice(bill);
  order(CHEESE);
  await send();
  // The burger's earlier submit must not count for the cheese, which nobody has submitted yet.
  expect(listed(atOffice()?.rows)).toEqual([]);
  run(submitInvoice(bill));
  await send();
  expect(listed(atOffice()?.rows)).toEqual([[CHEESE, 1]]);
});

test('what was ordered before goes to another guest together with its dish, whoever is still ordering', async () => {
  order(BURGER);
  await send();
  setOpenInvoice(bill);
  shop.till.dispatch(submitInvoiceDispatch(bill, true));
  // Moving a known row to guest 2 isn't held back like a new order: it arrives although the bill
  // is open and no submitInvoice follows.
  run(changeRow(row(BURGER), { clientId: 2 }));
  await send();
  expect(atOffice()?.rows).toMatchObject([{ productId: BURGER, clientId: 2 }]);
});

test('what no kitchen hears of waits with its dish, of which a waiter is just taking some back', async () => {
  const products = Object.values(shop.till.getState().products.products);
  const isCooked = ({ productId }: Product) => productId !== BOTTLE && productId !== CHEESE;
  // Puts the bottle and the cheese into group 2, apart from the dishes that are cooked.
  const data = products.map((each) => (isCooked(each) ? each : { ...each, productGroupId: 2 }));
  shop.till.dispatch({ type: 'LOAD_PRODUCTS_SUCCESS', data });
  const three = { quantity: 3, toLogicPrinter: 3 };
  // One cheese for each burger, so three burgers bring three.
  const cheese = { id: 7, modifierId: 1, productId: CHEESE, quantity: 1, price: 1 };
  run(addRowWithSides({ productId: BURGER }, { 1: [cheese] }, orderedRow(bill, BURGER, three)));
  run(addRow(orderedRow(bill, BEER, three)));
  run(submitInvoice(bill));
  await send();
  setOpenInvoice(bill);
  // Nothing has changed since the last sending. The quantities are lowered only after this, so
  // they have to wait for the next submit.
  run(submitInvoice(bill));
  for (const product of [BURGER, BEER]) run(changeRow(row(product), { quantity: 2, toLogicPrinter: -1 }));
  await send();
  // Read anew at each call, in the order of the rows. Three cheeses with two deposits each make
  // the 6 in the middle, and with one piece of each dish taken back that becomes 4.
  const there = () => atOffice()?.rows.map(({ quantity }) => quantity);
  // The cheese comes with two deposits.
  expect(there()).toEqual([3, 3, 6, 3, 3]);
  run(submitInvoice(bill));
  await send();
  expect(there()).toEqual([2, 2, 4, 2, 2]);
});

test('a guest is charged for the service of a dish once the dish is on the bill for all to see', async () => {
  const taxed = { serviceTaxProductId: { intValue: CHARGE, floatValue: 10 } };
  // Takes the place of the config from `open`, which has no service charge.
  shop.till.dispatch({ type: 'LOAD_POS_CONFIG_V2_SUCCESS', data: taxed, statisticsConfig: [] });
  order(BURGER);
  run(submitInvoice(bill));
  await send();
  const charged = () => atOffice()?.rows.map(({ productId, discountPrice }) => [productId, discountPrice]);
  const before = charged();
  setOpenInvoice(bill);
  order(BURGER);
  run(addRow(orderedRow(bill, CHEESE, { clientId: 2 }), { ignoreTare: true }));
  // Works out the charges for the new dishes right away, so the till has them before the office
  // may see them.
  run(runWaitingDiscounts(bill));
  run(changeInvoice({ tableId: '6' }, bill));
  shop.till.dispatch(submitInvoiceDispatch(bill, true));
  await send();
  // The new table goes at once, but the charges there stay as they were, because the dishes they
  // belong to are still being ordered.
  expect([atOffice()?.header.tableId, charged()]).toEqual(['6', before]);
  run(submitInvoice(bill));
  await send();
  const all = rows().map(({ productId, discountPrice }) => [productId, discountPrice]);
  expect(charged()).toEqual(all);
  // One charge for the first guest and one for guest 2, who has the cheese.
  expect(all.filter(([productId]) => productId === CHARGE)).toHaveLength(2);
});

test('a bill that was opened and left as it was is not written over, as another till may just be changing it', async () => {
  order(BURGER);
  await send();
  run(submitInvoice(bill));
  await send();
  const head = atOffice()?.header as Bill['header'];
  // Another till's change, written into the office's record without this till hearing of it.
  head.tableId = '7';
  asked = [];
  // Submitting alone must not make the bill count as changed. A head sent now would put the old
  // table back.
  run(submitInvoice(bill));
  await send();
  expect(asked).toEqual([]);
  expect(atOffice()?.header.tableId).toBe('7');
});

test.each([
  ['leaves out', {}],
  ['tells by null', { noteText: null }],
])(
  'what is heard of before its sending is answered goes once, also where the back office %s what is empty',
  async (_, empty) => {
    // The till holds an undefined noteText, while the row that comes back lacks the field or has
    // null in it. All three have to count as the same.
    const side = { headerId: 1, rowId: 1, productId: CHEESE, invoiceRowId: null, quantity: 1 };
    const modifiers = [{ ...side, noteText: undefined }];
    run(addRow(orderedRow(bill, BURGER, { discountEnabled: false, modifiers })));
    // The till hears of its own row before its request is answered. If it took that for a
    // difference, the second sending would carry a changed row.
    meanwhile.set(NEW_BILL, () => {
      const heard = { ...atOffice()?.rows[0], modifiers: [{ ...side, ...empty }] } as RowContent;
      shop.till.dispatch({ type: 'Socket/GOT_INVOICE_ROW', payload: [heard] });
    });
    await send();
    await send();
    expect(asked).not.toContain(CHANGED_ROWS);
  },
);

test('without a hub the till looks what others did to a bill before it sends what was changed here', async () => {
  shop.till.dispatch({ type: 'Config/SET_SOCKET', socketOff: true });
  order(BURGER);
  await send();
  // Five seconds on either side put the other till's change clearly after the last sending and
  // before the raise, so the times can be told apart.
  vi.advanceTimersByTime(5000);
  Object.assign(atOffice()?.header ?? {}, { tableId: '7', lastUpdateTime: actionTime() });
  vi.advanceTimersByTime(5000);
  raise(BURGER);
  await send();
  expect([atOffice()?.header.tableId, listed(atOffice()?.rows)]).toEqual(['7', [[BURGER, 2]]]);
});

test.each([CHANGED_ROWS, HEAD])(
  'what another till changes after %s got no answer is still there once it went again',
  async (request) => {
    order(BURGER);
    await send();
    raise(BURGER);
    // The office stores the change, but the till has to send again without knowing that.
    fates.set(request, 'left without an answer');
    await expect(send()).rejects.toThrow();
    vi.advanceTimersByTime(5000);
    const { header: head, rows: [burger] = [] } = atOffice() as Bill;
    // By now the office's record is newer than what the till is about to repeat. Repeating it
    // blindly would undo the table and the wish.
    Object.assign(head, { tableId: '7', lastUpdateTime: actionTime() });
    Object.assign(burger ?? {}, { specialWish: ['rare'], lastUpdateTime: actionTime() });
    await send();
    expect(atOffice()).toMatchObject({ header: { tableId: '7' }, rows: [{ quantity: 2, specialWish: ['rare'] }] });
  },
);

test.each([ROWS_OFF, NEW_ROWS, CHANGED_ROWS])(
  'what another till changes while this one is offline in the middle of its sending, after %s, stays',
  async (request) => {
    await changeAll();
    // Gives the head a change of its own, which must end up next to the other till's table.
    run(changeInvoice({ clientCount: 4 }, bill));
    meanwhile.set(request, () => {
      // The connection drops and returns within a single request, so the till may have missed what
      // others did in between, although its sending goes on.
      for (const online of [false, true]) shop.till.dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online } });
      vi.advanceTimersByTime(5000);
      const { header: head, rows: [burger] = [] } = atOffice() as Bill;
      Object.assign(head, { tableId: '7', lastUpdateTime: actionTime() });
      Object.assign(burger ?? {}, { specialWish: ['rare'], lastUpdateTime: actionTime() });
    });
    await send();
    expect(atOffice()).toMatchObject({
      header: { tableId: '7', clientCount: 4 },
      rows: [
        { productId: BURGER, quantity: 2, specialWish: ['rare'] },
        { productId: HAM, quantity: 1 },
      ],
    });
  },
);

async function startTill(disk: Disk, writeTime = 0): Promise<TillStore> {
  // setImmediate is not faked, so writes get their turn even while the test's clock stands still.
  const afterPaint = (write: () => void) => void setImmediate(write);
  const entries = memoryEntries(disk, systemClock, writeTime);
  const till = makeStore({ entries, afterPaint, maySend: () => true, log: () => {}, report: () => {} });
  holdStore(till);
  // The bills on the disk have to be back in the store before a test uses the till.
  await till.restore();
  return till;
}

test('a till that dies while a new bill is on its way looks for it before it sends anything', async () => {
  const disk: Disk = new Map();
  const till = await startTill(disk);
  await open(till);
  order(BURGER);
  order(HAM);
  let left: Disk = new Map();
  meanwhile.set(NEW_BILL, () => {
    // Copies the disk while the office has the bill and the till has no answer yet, which is the
    // state a crash would leave.
    left = new Map(disk);
  });
  await send();
  till.stop();
  // The new till starts from that copy, and the office stays as it was.
  shop.goOnWith(await startTill(left));
  await takeOff(HAM);
  asked = [];
  await send();
  // Neither a new bill nor new rows: the look shows that both are there already, so the ham is
  // taken off and the burger goes as a changed row.
  expect(asked).toEqual([`GET Invoices/${bill}`, ROWS_OFF, CHANGED_ROWS, HEAD]);
  expect(listed(atOffice()?.rows)).toEqual([[BURGER, 1]]);
});

/** What of a bill the disk doesn't have as a request carries it. */
function unknownTo(disk: Disk, body: unknown): unknown[] {
  const read = (name: string) => JSON.parse(disk.get(`${name}/${bill}`) ?? '[]');
  const stored = new Map((read('invoiceRows/list') as InvoiceRow[]).map((each) => [each.rowId, each]));
  // A body either has a list of rows or is itself a row or a list of them. A head ends up in that
  // list too, but has no rowId and is dropped below.
  const { tableId, invoiceRows = [body].flat() as RowContent[] } = body as Partial<ServerInvoice>;
  // Quantities only go up in the test, so a stored quantity of at least the sent one means that
  // the disk had it. A row missing there counts as 0.
  const isStored = ({ rowId, quantity }: RowContent) => quantity <= (stored.get(rowId)?.quantity ?? 0);
  return [
    ...(Number(tableId ?? 0) > Number(read('invoices/headers').tableId) ? [{ tableId }] : []),
    ...invoiceRows.filter((each) => each.rowId && !isStored(each)),
  ];
}

test('changed faster than the disk writes, a bill still goes, and without what the disk lacks', async () => {
  const disk: Disk = new Map();
  // A write takes 250 ms and the changes below come every 160 ms, so the next change is there
  // before a write is done.
  const till = await startTill(disk, 250);
  await open(till);
  const { handle } = shop.office;
  const missing: unknown[] = [];
  // Goes around the handler of watchLine, so requests are still logged. The disk is read at the
  // moment a request arrives, as a later look would find more on it.
  shop.office.handle = (request) => {
    const name = `${request.method.toUpperCase()} ${request.url}`;
    if ([NEW_BILL, NEW_ROWS, CHANGED_ROWS, HEAD].includes(name)) missing.push(...unknownTo(disk, request.body));
    return handle(request);
  };
  till.dispatch({ type: 'Offline/STATUS_CHANGED', payload: { online: true } });
  order(BURGER);
  // Table and burger go up in each round and a cheese comes every seventh, eight in all. Nothing
  // here calls `send`; the till does the sending itself while the clock moves on.
  for (let change = 1; change <= 60; change += 1) {
    run(changeInvoice({ tableId: String(change) }, bill));
    raise(BURGER);
    if (change % 7 === 0) order(CHEESE);
    run(submitInvoice(bill));
    await vi.advanceTimersByTimeAsync(160);
  }
  // Without this an empty `missing` could just mean that nothing was sent.
  expect(asked).toEqual(expect.arrayContaining([NEW_BILL, NEW_ROWS, CHANGED_ROWS, HEAD]));
  expect(missing).toEqual([]);
});

test('the power goes within half a second of a sale: exactly that bill is priced after the start, before it is sent', async () => {
  const disk: Disk = new Map();
  const till = await startTill(disk);
  await open(till);
  const priced = await run(addInvoice('6', ADA));
  run(addRow(orderedRow(priced, HAM)));
  // Gives the first ham time to be priced. The clock doesn't move after the second one, so that is
  // still at its full 8 when the till stops.
  vi.advanceTimersByTime(500);
  run(addRow(orderedRow(bill, HAM)));
  expect(rows()).toMatchObject([{ discountPrice: 8 }]);
  await till.saved();
  till.stop();
  // Taken from the disk before the new start, to show afterwards that this bill wasn't touched.
  const before = JSON.parse(disk.get(`invoiceRows/list/${priced}`) ?? '[]');
  shop.goOnWith(await startTill(disk));
  // The discount is made up for at the start: 8 less 7 percent is 7.44.
  expect(rows()).toMatchObject([{ discountPrice: 7.44 }]);
  expect(header()).toMatchObject({ invoiceSum: 7.68, own: { awaitsPricing: false } });
  // Pricing this bill again would have given its row a later time.
  expect(selectInvoiceRows(shop.till.getState(), priced)).toMatchObject([{ lastUpdateTime: before[0].lastUpdateTime }]);
});

/**
 * Lets the request for the new bill fail in the given way and waits for the sending to reject. The
 * promise has to be awaited, or the void would overtake it.
 */
const sendInVain = (fate: Fate) => {
  fates.set(NEW_BILL, fate);
  return expect(send()).rejects.toThrow();
};

// The cases differ in whether the office has the bill already and whether the till still has rows
// to send with it. In each of them the bill has to be at the office before it can be voided there.
test.each<[string, () => unknown]>([
  ['was never sent', () => {}],
  ['was sent and got no answer', () => sendInVain('left without an answer')],
  ['was sent, got no answer and lost its rows', () => sendInVain('left without an answer').then(() => takeOff(BURGER))],
  ['was refused and lost its rows', () => sendInVain('refused').then(() => takeOff(BURGER))],
])('the void of a bill that %s arrives behind the bill', async (_, before) => {
  order(BURGER);
  await before();
  run(voidInvoice({ invoiceNo: bill }, ADA, 'Wrong table'));
  await shop.send();
  // The void is the last request, and the office has its comment, so it didn't arrive ahead of the
  // bill.
  expect(asked.at(-1)).toBe(VOID);
  expect(atOffice()?.header).toMatchObject({ canceled: true, cancelComment: 'Wrong table' });
});
