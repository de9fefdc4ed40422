import type { InvoiceHeaders, LoadedAgainst, RowsThen } from '../stateTypes';
import type { Invoice, ServerInvoice } from '../types';
import { hasUnsent } from './mergeInvoices';

/** The bills here at one moment. */
export interface BillsHere {
  headers: InvoiceHeaders;
  rows: RowsThen;
  endedElsewhere: readonly number[];
}

interface Present extends Omit<BillsHere, 'rows'> {
  endedHere: readonly number[];
  /** Waits in the outbox, or is being sent. */
  isOnItsWay(invoiceNo: number): boolean;
}

interface Compared extends LoadedAgainst {
  /** No longer open there, as this till learns only now, while something of them is unsent. */
  over: ReadonlySet<number>;
}

/** Was the bill changed, sent or taken away here between two moments? Then an answer from in between can't speak of it. */
export const wasTouched = (before: Invoice | undefined, now: Invoice | undefined): boolean =>
  !now ||
  now.own.fetching ||
  !!before?.own.fetching ||
  before?.own.isOverThere !== now.own.isOverThere ||
  before?.own.edits !== now.own.edits ||
  before?.own.confirmedEdits !== now.own.confirmedEdits;

/**
 * A cancelled bill is only waiting for the back office to take it away. Of one that may have been signed somebody has to
 * hear how it ended.
 */
export const mayLeave = (header: Invoice, isOnItsWay: boolean): boolean =>
  header.own.synced && (header.canceled || !(isOnItsWay || hasUnsent(header) || header.own.signing));

/**
 * Tells which of the bills here a list of open bills can say something about. While the list was on its way, bills were
 * changed, sent and closed here, and new ones came: it knows of none of that.
 */
export function compareWithList(
  invoices: readonly ServerInvoice[],
  before: BillsHere,
  { headers, endedHere, endedElsewhere, isOnItsWay }: Present,
): Compared {
  const open = new Set(invoices.map(({ invoiceNo }) => invoiceNo));
  const keep = new Set<number>();
  const leave = new Set<number>();
  const over = new Set<number>();
  const ended = new Set<number>(endedHere);
  const hadEnded = new Set(before.endedElsewhere);
  for (const invoiceNo of endedElsewhere) if (!hadEnded.has(invoiceNo)) ended.add(invoiceNo);
  for (const invoiceNo of before.headers.keys()) if (!headers.has(invoiceNo)) ended.add(invoiceNo);
  for (const [invoiceNo, header] of headers) {
    const earlier = before.headers.get(invoiceNo);
    if (wasTouched(earlier, header)) keep.add(invoiceNo);
    // One that arrived only after the question can't be on the list.
    else if (!earlier?.own.synced || open.has(invoiceNo)) continue;
    else if (mayLeave(header, isOnItsWay(invoiceNo))) leave.add(invoiceNo);
    // One that was closed here may be missing for that very reason.
    else if (!header.closed && !header.own.isOverThere) over.add(invoiceNo);
  }
  for (const invoiceNo of before.rows.list.keys()) {
    if (!headers.has(invoiceNo) && !open.has(invoiceNo)) leave.add(invoiceNo);
  }
  return { keep, ended, leave, over, headersBefore: before.headers, rowsBefore: before.rows };
}
