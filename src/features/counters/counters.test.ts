import { describe, expect, test } from 'vitest';
import type { InvoiceRow, ServerInvoice } from '@/features/invoice/types';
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

test('ids that the disk forgot are not given out again', () => {
  const [invoiceRowId, paymentId] = [3_000_010, 3_000_004];
  const row = (rowId: number) => ({ rowId, invoiceNo: 1 }) as InvoiceRow;
  const invoices = [{ invoiceNo: 1, payments: [{ rowId: 3_000_005 }, { rowId: 2_000_900 }] }] as ServerInvoice[];
  const state = CounterReducer({ invoiceRowId, paymentId } as CountersState, {
    type: 'Invoice/LOAD_WITH_ROWS_SUCCESS',
    invoices,
    rows: [3_000_012, 2_000_700, 3_900_000].map(row),
    against: { keep: new Set(), ended: new Set(), leave: new Set(), rowsBefore: { list: new Map(), deletedRows: {} } },
    otherLoadsInFlight: false,
  });
  expect(state).toMatchObject({ invoiceRowId: 3_000_013, paymentId: 3_000_006 });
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
