/*
 * Runs arrivalMove through the situations in which somebody reaches the list of open bills. Each
 * row names only what differs from a usual arrival: Ada at cashpoint 4, free to leave bills open,
 * with 9 as the next number and no bill begun by itself.
 */
import { expect, test } from 'vitest';
import type { Invoice } from '@/features/invoice/types';
import type { Arrival } from './arrival';
import { arrivalMove } from './arrival';

const ADA = 1;
/**
 * The last argument lists cashpoints, each followed by a comma; empty means that the bill is open
 * nowhere.
 */
const bill = (invoiceNo: number, vxUserId = ADA, currentlyOpenedInPos = '') =>
  ({ invoiceNo, vxUserId, currentlyOpenedInPos }) as Invoice;

// '4,' is wrapped into ',4,,', which contains ',4,', so the bill is Ada's to open; '2,' does not
// match, and she has none. Coming back from 9, the next number, means the bill was given up; 8 is
// neither next nor listed, so a new bill begins.
test.each<[when: string, arrival: Partial<Arrival>, move: ReturnType<typeof arrivalMove>]>([
  ['nothing leads on', { listed: [bill(7)] }, null],
  ['each bill must be finished first', { mayLeaveOpen: false, listed: [bill(6, 2), bill(7)] }, 7],
  ['the own bill was open here when the till crashed', { mayLeaveOpen: false, listed: [bill(7, ADA, '4,')] }, 7],
  ['the own bill is open on another till', { mayLeaveOpen: false, listed: [bill(7, ADA, '2,')] }, null],
  ['a bill begins at once', { opensNew: true, listed: [bill(7)] }, 'new'],
  ['the own bill is still empty', { opensNew: true, listed: [bill(7)], hasRows: () => false }, 7],
  ['the waiter comes back from an open bill', { opensNew: true, leftInvoiceNo: 7, listed: [bill(7)] }, null],
  ['the waiter comes back from a bill that was given up', { opensNew: true, leftInvoiceNo: 9 }, null],
  ['the waiter comes back from a paid bill', { opensNew: true, leftInvoiceNo: 8 }, 'new'],
])('%s', (_when, arrival, move) => {
  const usual = { vxUserId: ADA, cashpointId: 4, leftInvoiceNo: null, nextInvoiceNo: 9, opensNew: false };
  expect(arrivalMove({ ...usual, listed: [], mayLeaveOpen: true, hasRows: () => true, ...arrival })).toBe(move);
});
