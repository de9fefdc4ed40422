import { afterEach, describe, expect, test, vi } from 'vitest';
import type { ClientCardSnapshot } from '@/features/clients/types';
import { invoicesReducer } from '../slice';
import type { InvoicesState } from '../stateTypes';
import { bill, changedBill, minute, payment } from '../testing/oneEvening';
import type { DiscountCodeUsage, Invoice, InvoiceContent, ServerInvoice } from '../types';
import type { InvoiceMarks } from './marks';
import { marked } from './marks';
import { mergeLoadedInvoices, mergeServerInvoice } from './mergeInvoices';
import { unsentPayments } from './payments';
import { contentOfHead } from './touched';

afterEach(() => void vi.useRealTimers());

type Expected = Partial<InvoiceContent> & { own?: Partial<InvoiceMarks> };
const none = new Set<number>();
const fromHub = (copy: ServerInvoice, here: Invoice) => mergeServerInvoice(copy, new Map([[7, here]])).get(7);
const fromList = (copy: ServerInvoice, here: Invoice, asked?: Invoice) => {
  const headersBefore = new Map(asked && [[7, asked]]);
  return mergeLoadedInvoices(new Map([[7, here]]), [copy], { keep: none, ended: none, leave: none, headersBefore }).get(
    7,
  );
};

const codeUse = (rowId: number): DiscountCodeUsage => ({ rowId, discountCode: `CODE${rowId}`, discountId: 9 });
const [first, second] = [codeUse(1), codeUse(2)];
const redeemed = { ...bill, discountCodeUsages: [first] };
const givenBack = marked(changedBill(12, { discountCodeUsages: [] }, redeemed), { returnedCodes: [1] });

const regular = { clientCardId: 2, balance: 0 } as ClientCardSnapshot;
const ofRegular = { ...bill, clientCardId: 2, clientCardSnapshot: regular };

const copyOf = (time: number, fields: Partial<Invoice>): ServerInvoice => {
  const { invoiceNo, tableId, clientName, payments, invoiceLockMode } = bill;
  return { invoiceNo, tableId, clientName, payments, invoiceLockMode, lastUpdateTime: minute(time), ...fields };
};

const [cash, card] = [payment(1, 5), payment(2, 10)];
const named = changedBill(12, { clientName: 'Ann' });
const paid = { ...bill, payments: [cash], paid: 5 };
const takenBack = marked(changedBill(12, { payments: [], paid: 0 }, paid), { cancelledPayments: [1] });

describe.each([
  ['the hub', fromHub],
  ['the list of open bills', fromList],
])('a copy from %s', (_, hear) => {
  test.each<[string, Invoice, ServerInvoice, Expected]>([
    [
      'a guest named here, another table there: both',
      named,
      copyOf(13, { tableId: '4' }),
      { clientName: 'Ann', tableId: '4', own: { isEdited: true } },
    ],
    [
      'which till cooks a web order, written over by one that had not heard of it',
      { ...bill, extraInfoJson: { webOrder: { claimedIn: 1, acceptedIn: 1 } } },
      copyOf(13, { extraInfoJson: { webOrder: { claimedIn: 2 } } }),
      { extraInfoJson: { webOrder: { claimedIn: 1, acceptedIn: 1 } } },
    ],
    ['an older copy changes nothing', bill, copyOf(9, { tableId: '4' }), { tableId: '' }],
    ['nor does it on a changed bill', named, copyOf(9, { tableId: '4' }), { tableId: '' }],
    [
      'opened here since, which is no news of the bill',
      { ...bill, lastUpdateTime: minute(20) },
      copyOf(11, { tableId: '4' }),
      { tableId: '4', own: { isEdited: false } },
    ],
    [
      'sent once more as it was, and no answer came',
      marked(bill, { isEdited: true }),
      copyOf(11, { tableId: '4' }),
      { tableId: '4' },
    ],
    [
      'given a discount there while it was being sent from here: its rows have prices of both',
      marked(bill, { isEdited: true }),
      copyOf(11, { manualDiscounts: [2] }),
      { manualDiscounts: [2], own: { awaitsPricing: true } },
    ],
    [
      'a client put on here, another one there and taken off again',
      changedBill(12, { clientCardId: 2, clientCardSnapshot: regular }),
      copyOf(13, { clientCardId: null, clientCardSnapshot: null }),
      { clientCardId: 2, clientCardSnapshot: regular },
    ],
    [
      'another client here, and then none any more there',
      changedBill(12, { clientCardId: 2 }, { ...bill, clientCardId: 1 }),
      copyOf(13, { clientCardId: null }),
      { clientCardId: null },
    ],
    [
      "the client's card only read again here, and the client taken off there before",
      changedBill(12, { clientCardSnapshot: { ...regular, balance: 10 } }, ofRegular),
      copyOf(11, { clientCardId: null, clientCardSnapshot: null }),
      { clientCardId: null, clientCardSnapshot: null, own: { awaitsPricing: true } },
    ],
    [
      'the client taken off here, and their card only read again there since',
      changedBill(12, { clientCardId: null, clientCardSnapshot: null }, ofRegular),
      copyOf(13, { clientCardId: 2, clientCardSnapshot: { ...regular, balance: 10 } }),
      { clientCardId: null, clientCardSnapshot: null },
    ],
    [
      "named here, and told there without what its client's card gives",
      changedBill(12, { clientName: 'Ann' }, ofRegular),
      copyOf(13, { clientCardId: 2 }),
      { clientCardId: 2, clientCardSnapshot: regular },
    ],
    [
      'unchanged here, and told with an empty card there',
      ofRegular,
      copyOf(13, { clientCardId: 2, clientCardSnapshot: null }),
      { clientCardId: 2, clientCardSnapshot: regular },
    ],
    [
      'paid and closed here, and another waiter was at the bill there: the sale stays with whoever made it',
      changedBill(12, { closed: minute(12) }, { ...bill, vxUserId: 5, shift: 3, posShift: 1 }),
      copyOf(13, { closed: null, vxUserId: 6, shift: 4, posShift: 2 }),
      { closed: minute(12), vxUserId: 5, shift: 3, posShift: 1 },
    ],
    ['a guest pays in an app', named, copyOf(11, { invoiceLockMode: 1 }), { invoiceLockMode: 1 }],
    ['the guest has paid in the app', changedBill(12, { invoiceLockMode: 1 }), copyOf(11, {}), { invoiceLockMode: 0 }],
    [
      'paid in part on both',
      changedBill(12, { payments: [card], paid: 10 }),
      copyOf(13, { payments: [cash] }),
      { payments: [cash, card], paid: 15 },
    ],
    [
      'paid here, which arrived without an answer, then there',
      changedBill(12, { payments: [card], paid: 10 }),
      copyOf(13, { payments: [card, cash] }),
      { payments: [card, cash], paid: 15 },
    ],
    ['a payment taken back there', paid, copyOf(11, {}), { payments: [], paid: 0 }],
    [
      'a payment taken back there, a guest named here',
      changedBill(12, { clientName: 'Ann' }, paid),
      copyOf(11, {}),
      { payments: [], paid: 0, clientName: 'Ann' },
    ],
    ['a payment taken back here', takenBack, copyOf(13, { payments: [cash] }), { payments: [], paid: 0 }],
    [
      'a payment taken back here, and nothing left to send',
      marked(takenBack, { isEdited: false, before: undefined }),
      copyOf(13, { payments: [cash, card] }),
      { payments: [card], paid: 10 },
    ],
    [
      'a code redeemed here, another there',
      changedBill(12, { discountCodeUsages: [second] }),
      copyOf(13, { discountCodeUsages: [first] }),
      { discountCodeUsages: [first, second] },
    ],
    [
      'a code given back there, a guest named here',
      changedBill(12, { clientName: 'Ann' }, redeemed),
      copyOf(11, { discountCodeUsages: [] }),
      { discountCodeUsages: [], clientName: 'Ann' },
    ],
    ['a code given back here', givenBack, copyOf(13, { discountCodeUsages: [first] }), { discountCodeUsages: [] }],
  ])('%s', (_story, here, copy, united) => {
    const after = hear(copy, here);
    expect(after).toMatchObject(united);
    expect(after && hear(copy, after), 'heard twice').toMatchObject(united);
  });

  test.each([
    ['unchanged here', bill],
    ['changed here', named],
  ])('is the last to come, but not the latest: %s', (_story, here) => {
    const copies = [copyOf(13, { tableId: '4' }), copyOf(15, { tableId: '5' }), copyOf(14, { tableId: '6' })];
    const after = copies.reduce((known, copy) => hear(copy, known) ?? known, here);
    expect(after.tableId).toBe('5');
  });

  test('while a head goes once more as it was: what others change is kept, though its echo comes last', () => {
    const onItsWay = marked(bill, { fetching: true, sentLast: contentOfHead(bill) });
    const changedThere = hear(copyOf(13, { tableId: '4' }), onItsWay) as Invoice;
    expect(hear(copyOf(14, {}), changedThere)).toMatchObject({ tableId: '4' });
  });

  test('without news leaves the very same record, so that nothing is drawn again', () => {
    const known = { ...bill, ...copyOf(10, {}) };
    expect(hear(structuredClone(known), known)).toBe(known);
  });
});

test('a bill closed here stays closed: a message changes nothing, a list has the closing sent again', () => {
  const closed = { ...bill, closed: minute(12) };
  expect(fromHub(copyOf(13, { tableId: '4', closed: null }), closed)).toBe(closed);
  expect(fromList(copyOf(13, { closed: null }), closed)).toMatchObject({ closed: minute(12), own: { isEdited: true } });
});

test('the hub tells who has the bill open, also while it is changed here', () => {
  expect(fromHub(copyOf(11, { currentlyOpenedInPos: '3,' }), named)).toMatchObject({ currentlyOpenedInPos: '3,' });
});

test('an answer holds whatever its time, unless word of the bill came after the question', () => {
  const answer = copyOf(9, { payments: [cash] });
  const answered = (asked: Invoice) => [
    fromList(answer, bill, asked)?.paid,
    mergeServerInvoice(answer, new Map([[7, bill]]), asked).get(7)?.paid,
  ];
  expect(answered(bill)).toEqual([5, 5]);
  expect(answered({ ...bill, tableId: '4' })).toEqual([0, 0]);
});

test('the waiter who has just opened the bill keeps it', () => {
  const opened = { ...bill, vxUserId: 5, isShared: 0, lastUpdateTime: minute(12) };
  const copy = { vxUserId: 6, isShared: 1 };
  expect(fromHub(copyOf(11, copy), opened)).toMatchObject({ vxUserId: 5, isShared: 0 });
  expect(fromHub(copyOf(13, copy), opened)).toMatchObject(copy);
});

test('the list leaves what only the till knows of the guest', () => {
  const extraInfoJson = { mozrest: { reservationId: 3 } };
  expect(fromList(copyOf(11, { extraInfoJson: null }), { ...bill, extraInfoJson })).toMatchObject({ extraInfoJson });
});

type Step = (state: InvoicesState) => InvoicesState;

const change =
  (time: number, fields: Partial<Invoice>): Step =>
  (state) => {
    vi.setSystemTime(minute(time));
    return invoicesReducer(state, { type: 'Invoice/EDIT_LOCAL', invoiceNo: 7, obj: fields });
  };
const send =
  (isAnswered: boolean): Step =>
  (state) => {
    const sent = state.headers.get(7) as Invoice;
    const sending = invoicesReducer(state, { type: 'Invoice/UPDATE_REQUEST', sent });
    return isAnswered
      ? invoicesReducer(sending, { type: 'Invoice/UPDATE_SUCCESS', invoiceNo: 7, sent, isInvoiceClosed: false })
      : invoicesReducer(sending, { type: 'Invoice/UPDATE_FAIL', invoiceNo: 7 });
  };
const hear =
  (time: number, fields: Partial<Invoice>): Step =>
  (state) =>
    invoicesReducer(state, { type: 'Socket/GOT_INVOICE', payload: copyOf(time, fields) });

test.each<[string, Step[], Expected]>([
  [
    'what another till changed there goes again',
    [change(13, { clientName: 'Ann' }), send(true), hear(12, { tableId: '4' })],
    { tableId: '4', clientName: 'Ann', own: { isEdited: true } },
  ],
  [
    'a payment there shows here',
    [change(13, { clientName: 'Ann' }), send(true), hear(12, { payments: [cash] })],
    { payments: [cash], paid: 5, clientName: 'Ann', own: { isEdited: true } },
  ],
  [
    'but none that was taken back there before that, though word of it comes last',
    [change(14, { clientName: 'Ann' }), send(true), hear(13, {}), hear(12, { payments: [cash] })],
    { payments: [], paid: 0, own: { isEdited: false } },
  ],
  [
    'what this one had changed just before, and corrected since, does not',
    [change(12, { tableId: '9' }), send(false), change(13, { tableId: '' }), send(true), hear(12, { tableId: '9' })],
    { tableId: '', own: { isEdited: false } },
  ],
  [
    'nor does what comes back as it was sent from here, its time without parts of a second',
    [change(12.01, { tableId: '9' }), send(true), hear(12, { tableId: '9' })],
    { tableId: '9', own: { isEdited: false } },
  ],
  [
    'and that undoes no change made here since',
    [change(12.01, { tableId: '9' }), send(true), change(12.02, { tableId: '' }), hear(12, { tableId: '9' })],
    { tableId: '' },
  ],
  [
    'nor does what the other till has taken back since',
    [
      change(13, { clientName: 'Ann' }),
      send(true),
      hear(15, { clientName: 'Ann' }),
      hear(12, { clientName: 'Ann', tableId: '4' }),
    ],
    { tableId: '', own: { isEdited: false } },
  ],
  [
    'and a bill that is paid by then stays what its guest has seen',
    [change(13, { clientName: 'Ann' }), send(true), change(14, { closed: minute(14) }), hear(12, { tableId: '4' })],
    { tableId: '' },
  ],
])('a head was written over before this till had heard of it: %s', (_, steps, expected) => {
  const shown = invoicesReducer(undefined, { type: 'RESET_INVOICES' });
  const state = steps.reduce<InvoicesState>((now, step) => step(now), { ...shown, headers: new Map([[7, bill]]) });
  expect(state.headers.get(7)).toMatchObject(expected);
});

test.each<[string, Partial<Invoice>, Expected]>([
  ['the same table with a space behind it', { tableId: '9 ' }, { tableId: '9', own: { isEdited: false } }],
  [
    'of a guest whom another till has named in that second',
    { tableId: '9', clientName: 'Ann' },
    { clientName: 'Ann', own: { isEdited: true } },
  ],
])('before the answer to a changed head comes, the hub tells %s', (_, told, expected) => {
  const shown = { ...invoicesReducer(undefined, { type: 'RESET_INVOICES' }), headers: new Map([[7, bill]]) };
  const changed = change(12.01, { tableId: '9' })(shown);
  const sent = changed.headers.get(7) as Invoice;
  const sending = invoicesReducer(changed, { type: 'Invoice/UPDATE_REQUEST', sent });
  const heard = hear(12, told)(sending);
  const after = invoicesReducer(heard, { type: 'Invoice/UPDATE_SUCCESS', invoiceNo: 7, sent, isInvoiceClosed: false });
  expect(after.headers.get(7)).toMatchObject(expected);
});

test('word of its rows alone leaves a changed bill with the payments that the back office is known to have', () => {
  const heard = fromHub({ invoiceNo: 7 } as ServerInvoice, changedBill(12, { clientName: 'Ann' }, paid));
  expect(unsentPayments(heard as Invoice)).toEqual([]);
});

test('a new sum is later than what it was worked out from, though that came from a clock that is ahead', () => {
  vi.setSystemTime(minute(20));
  const here = fromHub(copyOf(30, { tableId: '4' }), named) as Invoice;
  const state = { ...invoicesReducer(undefined, { type: 'RESET_INVOICES' }), headers: new Map([[7, here]]) };
  const after = invoicesReducer(state, { type: 'Invoice/RECALCULATE_SUM', invoiceNo: 7, invoiceSum: 99 });
  expect(Date.parse(after.headers.get(7)?.lastUpdateTime ?? '')).toBeGreaterThan(Date.parse(minute(30)));
});
