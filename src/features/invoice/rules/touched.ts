import { dequal } from 'dequal/lite';
import { actionTime, isLater } from '@/core/utils/timeStamps';
import type { Invoice, InvoicePayment, InvoiceRow } from '../types';

/** What is only between this till and the back office, or settled in ways of its own. */
const NOT_OF_THE_ROW = ['isEdited', 'fetching', 'errors', 'synced', 'sent', 'before', 'sentLast'] as const;
const NOT_OF_THE_HEAD = [
  'isEdited',
  'fetching',
  'errors',
  'synced',
  'sent',
  'edits',
  'before',
  'sentLast',
  'rowsEdited',
  'rowsAdded',
  'inQueue',
  'deletedRows',
  'confirmedEdits',
  'knownTime',
  'cancelledPayments',
  'isOverThere',
  'paid',
  'invoiceSum',
  'currentlyOpenedInPos',
  'invoiceLockMode',
] as const;

function without<R extends object>(record: R, names: readonly string[]): Partial<R> {
  const left = { ...record } as Record<string, unknown>;
  for (const name of names) delete left[name];
  return left as Partial<R>;
}

export const contentOfRow = (row: InvoiceRow): Partial<InvoiceRow> => without(row, NOT_OF_THE_ROW);
export const contentOfHead = (header: Partial<Invoice>): Partial<Invoice> => without(header, NOT_OF_THE_HEAD);

/** A row as it is after a change made here. The first one keeps what the back office has, to tell the changes by. */
export const touchedRow = (row: InvoiceRow, fields: Partial<InvoiceRow>, now = actionTime()): InvoiceRow => ({
  ...row,
  isEdited: true,
  ...fields,
  before: row.before ?? (row.synced ? contentOfRow(row) : undefined),
  lastUpdateTime: now,
});

export const touchedHead = (header: Invoice, fields: Partial<Invoice>): Invoice => ({
  ...header,
  isEdited: true,
  ...fields,
  before: header.before ?? (header.synced ? contentOfHead(header) : undefined),
  edits: (header.edits ?? 0) + 1,
  lastUpdateTime: actionTime(),
});

/** What the back office has once a record arrived there: another till's change may have come after it. */
export const latest = <R extends { lastUpdateTime?: string }>(known: R | undefined, sent: R): R =>
  known && isLater(known.lastUpdateTime, sent.lastUpdateTime) ? known : sent;

const NEVER_SETTLED: ReadonlySet<string> = new Set(['lastUpdateTime', 'currentlyOpenedInPos']);

const idsOf = (payments: unknown): number[] => (payments as InvoicePayment[]).map(({ rowId }) => rowId).toSorted();

/** The back office may write payments in its own way. */
const isSame = (name: string, a: unknown, b: unknown): boolean =>
  name === 'payments' && a && b ? dequal(idsOf(a), idsOf(b)) : dequal(a, b);

const isLike = <R extends object>(record: R, content: Partial<R>): boolean =>
  Object.entries(content).every(
    ([name, value]) => NEVER_SETTLED.has(name) || isSame(name, record[name as keyof R], value),
  );

interface Tracked<R> {
  before?: Partial<R>;
}

/**
 * Does the back office now have the record as it is here? Not when it was changed since it was sent. And when another
 * till's copy came in meanwhile, either may have overwritten the other: the record goes again, merged.
 */
export const isSettled = <R extends Tracked<R>>(now: R, sent: R, content: Partial<R>): boolean =>
  isLike(now, content) && (now.before === sent.before || !now.before || isLike(now, now.before));
