import { describe, expect, test } from 'vitest';
import type { AnyAction } from '@/core/store/actions';
import type { ServerInvoice } from '@/features/invoice/types';
import { firstFreeId, nextInBlock } from './rules/idBlock';
import { dayStart, nextQueueNumber } from './rules/queueNumber';
import { CounterReducer } from './slice';
import type { CountersState } from './types';

const BLOCK = { size: 1_000_000, safeZone: 10_000 };

describe('ids of a cashpoint', () => {
  test.each<[string, number[], number]>([
    ['go on behind the last one of its own', [3_000_041, 3_000_007, 5_000_100], 3_000_042],
    ['begin with its block', [5_000_100], 3_000_000],
    ['begin again when the last one of the block is in use', [3_999_999], 3_000_000],
  ])('%s', (_, used, expected) => {
    expect(firstFreeId(used, 3, BLOCK)).toBe(expected);
  });

  test('begin again before the end of the block', () => {
    expect([3_990_000, 3_990_001].map((counter) => nextInBlock(counter, 3, BLOCK))).toEqual([3_990_000, 3_000_000]);
  });
});

const bill = {
  invoiceNo: 3_000_007,
  payments: [{ rowId: 3_000_005 }, { rowId: 2_000_900 }],
  invoiceRows: [3_000_012, 2_000_700, 3_900_000].map((rowId) => ({ rowId, invoiceNo: 3_000_007 })),
} as ServerInvoice;
const nothingMeanwhile = { list: new Map(), deletedRows: {} };
const against = { keep: new Set<number>(), ended: new Set<number>(), leave: new Set<number>() };

test.each<[string, AnyAction]>([
  [
    'the open bills are loaded',
    {
      type: 'Invoice/LOAD_WITH_ROWS_SUCCESS',
      invoices: [bill],
      rows: bill.invoiceRows ?? [],
      against: { ...against, headersBefore: new Map(), rowsBefore: nothingMeanwhile },
    },
  ],
  ['one is opened', { type: 'Invoice/HANDLE_SYNCED_INVOICE_FROM_API', payload: bill, rowsBefore: nothingMeanwhile }],
  ['the hub tells of one', { type: 'Socket/GOT_INVOICE', payload: bill }],
])('numbers that the disk forgot are not given out again once %s', (_, action) => {
  const forgetful = { invoiceNo: 3_000_002, invoiceRowId: 3_000_010, paymentId: 3_000_004 } as CountersState;
  expect(CounterReducer(forgetful, action)).toEqual({
    invoiceNo: 3_000_008,
    invoiceRowId: 3_000_013,
    paymentId: 3_000_006,
  });
});

describe('queue numbers', () => {
  const opening = new Date('2026-12-31T06:00:00');
  const noon = new Date('2026-12-31T12:00:00');
  const today = '2026-12-31T08:00:00';
  const settings = { isOn: true, prefix: 'T', first: 5 };

  test.each<[string, string, string | null, Date, string]>([
    ['count up', 'T012', today, noon, 'T013'],
    ['begin with the first one', '000', null, noon, 'T005'],
    ['begin again after 998', 'T998', today, noon, 'T005'],
    ['begin again with the day', 'T012', '2026-12-30T22:00:00', noon, 'T005'],
    ['go on before the day begins', 'T012', '2026-12-30T22:00:00', new Date('2026-12-31T02:00:00'), 'T013'],
  ])('%s', (_, queueNo, lastQueueNoReset, now, expected) => {
    expect(nextQueueNumber({ queueNo, lastQueueNoReset }, settings, opening, now).queueNo).toBe(expected);
  });

  test('know midnight when the time of opening is no time', () => {
    expect(['05:30', '25:00', undefined].map((time) => dayStart(time, noon).getHours())).toEqual([5, 0, 0]);
  });
});
