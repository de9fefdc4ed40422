/*
 * Sends actions through the middleware and on to the real logs reducer, and compares the records
 * that end up in the list. The other slices are plain objects: `logged` swaps in `after` at the
 * moment the action under test is passed on, so the middleware sees one state before that and
 * another behind it. What the middleware dispatches itself comes round through the same chain. The
 * fixtures have two different users, cashpoints and shifts, so that a record shows where its
 * values came from.
 */
import { expect, test } from 'vitest';
import type { AnyAction, Dispatch } from '@/core/store/actions';
import type { Dispatched } from '@/core/store/middleware';
import type { RootState } from '@/core/store/state';
import { composeLog } from '@/features/logs/rules/composeLog';
import { loggerMiddleware } from './loggerMiddleware';
import { logsReducer } from './slice';

/**
 * Both belong to the active user, 7. The order counts: records added in bulk take the first, 30,
 * while a single one takes the user shift, 31.
 */
const shifts = [
  { shiftNo: 30, vxUserId: 7, isPosShift: true },
  { shiftNo: 31, vxUserId: 7, isPosShift: false },
];
/**
 * 2 at 1.1 make the 2.2 of the records below, and status 2 counts as printed.
 */
const row = { rowId: 1, invoiceNo: 5, productId: 9, quantity: 2, discountPrice: 1.1, rowStatus: 2, addedTime: 'then' };
/**
 * The holder, 8, isn't the active user, 7, so a record shows which of them was written.
 */
const header = { invoiceNo: 5, invoiceSum: 12.5, vxUserId: 8, isShared: 8, closed: null };
/**
 * The login names cashpoint 4, the assigned one is 3: stamped actions and bulk records carry 4,
 * single records 3.
 */
const base = {
  auth: { user: { cashpointId: 4 } },
  cashpoint: { assigned: { cashpointId: 3 } },
  waiter: { activeWaiter: { vxUserId: 7 } },
  shifts: { shifts },
  invoices: { headers: new Map([[5, header]]) },
  invoiceRows: { list: new Map([[5, [row, { ...row, rowId: 2 }]]]) },
};

/** Sends one action through, which makes `after` of the bills, and gives the records that the trail then has. */
function logged(action: object, after: object = {}, before: object = {}) {
  // `before` replaces whole slices of the base, not fields in them. The reducer makes its own
  // starting list, so no case sees the records of another.
  let state = { ...base, ...before, logs: logsReducer(undefined, { type: 'WIPE_logs' }) } as unknown as RootState;
  // The state is read afresh at each call. A fixed one would hide the change from the middleware,
  // and no quantity record would be written.
  const api = {
    getState: () => state,
    dispatch: ((next: AnyAction) => run(next)) as Dispatch,
  };
  const run: (action: Dispatched) => unknown = loggerMiddleware(api)((passed) => {
    // Only the action under test changes the bills. The ADD_LOG actions that follow find them
    // changed already and add just their record.
    const isFirst = (passed as { type: string }).type === (action as { type: string }).type;
    const logs = logsReducer(state.logs, passed as AnyAction);
    state = { ...state, ...(isFirst ? after : {}), logs };
    return passed;
  });
  run(action as AnyAction);
  // The time and the versions are taken out, since the expected records don't name them.
  return state.logs.list.map(({ actionTime, version, version2, ...record }) => record);
}

/**
 * Row 2 is a new object with the same content, so in a bulk edit it gets as far as the comparison
 * of quantities and still gives no record.
 */
const rowWith = (fields: object) => ({
  invoiceRows: {
    list: new Map([
      [
        5,
        [
          { ...row, ...fields },
          { ...row, rowId: 2 },
        ],
      ],
    ]),
  },
});
const headerWith = (fields: object) => ({ invoices: { headers: new Map([[5, { ...header, ...fields }]]) } });
/**
 * What stamped actions get: the cashpoint of the login and the user's open shift.
 */
const stamps = { cashpointId: 4, shift: 31 };

// The kitchen has logged row 2, so the deletion gives one record for two rows. Without a discount
// price the planned one counts: 2 times 3 is 6. The tips, 0.1 and 0.2, come out as a rounded 0.3,
// and their shifts, 1 and 2, are those of the action, which isn't stamped.
test.each([
  [
    'a row is added',
    { type: 'InvoiceRow/ADD', params: { ...row, vxUserId: 8, masterRowId: 3 } },
    [
      {
        actionCode: 501,
        description: 'New row (side dish)',
        actionSum: 2.2,
        quantity: 2,
        productId: 9,
        invoice: 5,
        vxUserId: 8,
        ...stamps,
      },
    ],
  ],
  ['rows are added without records', { type: 'InvoiceRow/ADD_ROWS_BULK', rows: [row], options: {} }, []],
  [
    'rows are added with records',
    {
      type: 'InvoiceRow/ADD_ROWS_BULK',
      options: { addLogs: true },
      rows: [{ ...row, discountPrice: undefined, plannedPrice: 3 }],
    },
    [expect.objectContaining({ actionCode: 501, description: 'New row', actionSum: 6 })],
  ],
  [
    'rows are deleted',
    {
      type: 'InvoiceRow/DELETE_REQUEST',
      payload: {
        vxUserId: 8,
        deletedRowsInKitchen: [2],
        rows: [row, { ...row, rowId: 2 }],
      },
    },
    [
      {
        actionCode: 502,
        description: 'Row deletion',
        actionSum: 2.2,
        quantity: 2,
        productId: 9,
        invoice: 5,
        vxUserId: 8,
        rowAdded: 'then',
        preReceiptPrinted: true,
        ...stamps,
      },
    ],
  ],
  [
    'a bill is opened',
    { type: 'Invoice/ADD_LOCAL', invoiceNo: 6 },
    [{ actionCode: 301, description: 'Create new invoice', invoice: 6, vxUserId: 7, ...stamps }],
  ],
  [
    'the till opens',
    { type: 'OPEN_POS_SHIFT', data: { isPosShift: true, shiftNo: 40, inputCash: 50 } },
    [{ actionCode: 204, description: 'POS shift start', shift: '', posShift: 40, actionSum: 50, cashpointId: 4 }],
  ],
  [
    'a user starts',
    { type: 'OPEN_POS_SHIFT', data: { isPosShift: false, shiftNo: 41, inputCash: 0 } },
    [{ actionCode: 201, description: 'Open Shift', shift: 41, posShift: '', actionSum: 0, cashpointId: 4 }],
  ],
  [
    'a user ends',
    {
      type: 'CLOSE_POS_SHIFT',
      data: { isPosShift: false, shiftNo: 31 },
      lastShift: { sale: 9 },
      user: { firstName: 'Ann', lastName: 'Lee' },
    },
    [{ actionCode: 202, description: 'End shift Ann Lee', shift: 31, actionSum: 9, cashpointId: 4 }],
  ],
  [
    'money is paid',
    {
      type: 'Payment/CONFIRM',
      invoiceNo: 5,
      params: { paymentType: 982, vxUserId: 8, paymentSum: 3, invoiceRowsCount: 2 },
    },
    [
      {
        actionCode: 426,
        description: 'Payment with 982',
        invoice: 5,
        vxUserId: 8,
        actionSum: 3,
        quantity: 2,
        posShift: 30,
        ...stamps,
      },
    ],
  ],
  [
    'a tip is given',
    {
      type: 'Payment/ADD_TIP_PAYMENTS',
      userShiftNo: 1,
      posShiftNo: 2,
      tipPayments: [{ invoiceNo: 5, vxUserId: 8, posId: 3, paymentSum: 0.1 }, { paymentSum: 0.2 }],
    },
    [
      {
        actionCode: 438,
        description: 'Tip',
        invoice: 5,
        vxUserId: 8,
        cashpointId: 3,
        actionSum: 0.3,
        quantity: 2,
        shift: 1,
        posShift: 2,
      },
    ],
  ],
  ['a waiter leaves', { type: 'Waiter/EXIT' }, [{ actionCode: 103, description: 'LOGOUT', ...stamps }]],
])('when %s', (_, action, expected) => {
  // toEqual passes over fields that are undefined, so a record may have such fields beyond those
  // listed.
  expect(logged(action)).toEqual(expected);
});

// The sum is that of the whole row afterwards: 2.3 at 1.1 is 2.53, though only 0.3 was added. A
// quantity below zero gives two records, the negative one first.
test.each([
  [2.3, [[503, 'Quantity increment', 0.3, 2.53]]],
  [2, []],
  [
    -1,
    [
      [505, 'Negative quantity', 3, -1.1],
      [504, 'Quantity decrement', 3, -1.1],
    ],
  ],
])('a quantity goes from 2 to %d', (quantity, expected) => {
  // The single and the bulk edit have to give the same records.
  const edits = [
    { type: 'InvoiceRow/EDIT', payload: { rowId: 1, invoiceNo: 5, quantity } },
    {
      type: 'InvoiceRow/EDIT_ROWS_BULK',
      invoiceNo: 5,
      payload: [
        { rowId: 1, invoiceNo: 5, quantity },
        { rowId: 2, invoiceNo: 5 },
      ],
    },
  ];
  for (const edit of edits) {
    const records = logged(edit, rowWith({ quantity }));
    expect(records.map((record) => [record.actionCode, record.description, record.quantity, record.actionSum])).toEqual(
      expected,
    );
    // These come by ADD_LOG, so the cashpoint is the assigned one, 3, and not the 4 of the stamps.
    for (const record of records)
      expect(record).toMatchObject({ vxUserId: 7, cashpointId: 3, shift: 31, posShift: 30 });
  }
});

test('a shared bill is taken over, and one is closed', () => {
  const takeOver = { type: 'Invoice/HANDLE_OPEN_INVOICE', invoiceNo: 5, payload: {} };
  expect(logged(takeOver, headerWith({ isShared: null, vxUserId: 7 }))).toMatchObject([
    { actionCode: 306, invoice: 5 },
  ]);
  // The sharing ends but 8 keeps the bill, so nobody has taken it over.
  expect(logged(takeOver, headerWith({ isShared: null }))).toEqual([]);
  const close = { type: 'Invoice/EDIT_LOCAL', invoiceNo: 5 };
  // 12.5 is the sum of the bill, 2 the number of its rows.
  expect(logged(close, headerWith({ closed: 'now' }))).toMatchObject([
    { actionCode: 302, actionSum: 12.5, quantity: 2 },
  ]);
});

test('what the writer of a record has said wins, nothing said does not', () => {
  // The null stays, the undefined cashpoint is filled in with 3, and of the 2000 characters 1024
  // are left.
  const log = composeLog(216, { vxUserId: null, cashpointId: undefined, description: 'x'.repeat(2000) });
  expect(logged({ type: 'ADD_LOG', log })).toEqual([
    { actionCode: 216, vxUserId: null, cashpointId: 3, shift: 31, posShift: 30, description: 'x'.repeat(1024) },
  ]);
  expect(logged({ type: 'ADD_LOGS_BULK', logs: [log] })).toMatchObject([{ cashpointId: 4, shift: 30 }]);
  // With nobody at the till both shifts become 0, and the user stays undefined, which toEqual
  // doesn't count.
  const nobody = { waiter: { activeWaiter: null }, shifts: { shifts: [] } };
  expect(logged({ type: 'ADD_LOG', log: composeLog(216, {}) }, {}, nobody)).toEqual([
    {
      actionCode: 216,
      cashpointId: 3,
      shift: 0,
      posShift: 0,
      description: expect.stringContaining('VX5 CashPoint LOG '),
    },
  ]);
});
