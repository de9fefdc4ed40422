import { dequal } from 'dequal/lite';
import { mapWith } from '@/core/store/maps';
import { isLater } from '@/core/utils/timeStamps';
import type { InvoiceHeaders, LoadedAgainst } from '../stateTypes';
import type { Invoice, ServerInvoice } from '../types';
import { initialInvoice } from './initialRecords';
import { mergeChanges } from './mergeChanges';
import { getInvoicePaidAmount } from './payments';
import { contentOfHead } from './touched';

export const isDirty = ({ isEdited, rowsEdited, rowsAdded }: Invoice): boolean => isEdited || rowsEdited || rowsAdded;

/** Something of the bill must still go to the back office, or is on its way there. */
export const hasUnsent = (header: Invoice): boolean =>
  isDirty(header) || header.fetching || (header.deletedRows?.length ?? 0) > 0;

/** Copies don't come in the order in which they were made: one older than what is known here has nothing to say. */
const isOutdated = (copy: ServerInvoice, local: Invoice): boolean => isLater(local.knownTime, copy.lastUpdateTime);

/**
 * What the back office holds, then what it hasn't heard of yet. A payment that it once had and has no more was taken back
 * elsewhere; one taken back here stays away.
 */
function mergePayments(copy: ServerInvoice, local: Invoice): Pick<Invoice, 'payments' | 'paid'> {
  const held = copy.payments ?? [];
  const heldBefore = isDirty(local) ? local.before?.payments : local.payments;
  const known = copy.payments && local.synced ? [...held, ...(heldBefore ?? [])] : held;
  const idsThere = new Set(known.map(({ rowId }) => rowId));
  const unsent = local.payments.filter(({ rowId }) => !idsThere.has(rowId));
  const payments = [...held, ...unsent].filter(({ rowId }) => !local.cancelledPayments?.includes(rowId));
  return { payments, paid: getInvoicePaidAmount(payments) };
}

/** What the back office settles, however the rest is merged. The guest who pays in an app locks the bill. */
const settled = (copy: ServerInvoice, local: Invoice): Partial<Invoice> => ({
  ...mergePayments(copy, local),
  invoiceLockMode: copy.invoiceLockMode ?? local.invoiceLockMode,
  knownTime: copy.lastUpdateTime ?? local.knownTime,
  synced: true,
});

/** Lays the copy under what was changed here and isn't sent yet. */
function keepChanges(copy: ServerInvoice, local: Invoice): Invoice {
  return { ...mergeChanges(local, contentOfHead(copy)), ...settled(copy, local) };
}

const newInvoice = (copy: ServerInvoice): Invoice => ({
  ...initialInvoice(),
  ...copy,
  payments: copy.payments ?? [],
  knownTime: copy.lastUpdateTime ?? null,
  isEdited: false,
  synced: true,
});

/** Lays the back office's copy of one bill over the heads. What was changed here and isn't sent yet stays. */
export function mergeServerInvoice(
  { invoiceRows: _, ...copy }: ServerInvoice,
  headers: InvoiceHeaders,
): InvoiceHeaders {
  const local = headers.get(copy.invoiceNo);
  if (!local) return mapWith(headers, copy.invoiceNo, newInvoice(copy));
  if (isOutdated(copy, local) || (local.closed && !isDirty(local))) return headers;
  const { currentlyOpenedInPos = local.currentlyOpenedInPos } = copy;
  const merged = isDirty(local)
    ? { ...keepChanges(copy, local), currentlyOpenedInPos }
    : { ...local, ...copy, ...settled(copy, local), ...ownerOf(copy, local) };
  return dequal(merged, local) ? headers : mapWith(headers, copy.invoiceNo, merged);
}

/** Whoever has just opened the bill here holds it, though nothing of that was sent. */
function ownerOf(copy: ServerInvoice, local: Invoice): Pick<Invoice, 'isShared' | 'vxUserId'> {
  const { isShared, vxUserId } = isLater(local.lastUpdateTime, copy.lastUpdateTime) ? local : { ...local, ...copy };
  return { isShared, vxUserId };
}

const isEmpty = (value: unknown): boolean => value === undefined || value === null || value === '';

const KEPT_WHEN_MISSING = ['clientCardSnapshot', 'salesPerson', 'extraInfoJson'] as const;
const KEPT_HERE = ['edits', 'confirmedEdits', 'cancelledPayments'] as const;

/** Of the head here only what the back office doesn't send. */
function replace(copy: ServerInvoice, local: Invoice): Invoice {
  const kept = [
    ...KEPT_WHEN_MISSING.filter((field) => local[field] && isEmpty(copy[field])),
    ...KEPT_HERE.filter((field) => local[field] !== undefined),
  ];
  return {
    ...newInvoice(copy),
    ...settled(copy, local),
    ...Object.fromEntries(kept.map((field) => [field, local[field]])),
  };
}

/** One bill of the list of open bills. */
function mergeLoadedInvoice({ invoiceRows: _, ...copy }: ServerInvoice, local: Invoice | undefined): Invoice {
  if (!local) return newInvoice(copy);
  if (isOutdated(copy, local)) return local;
  const isClosedHere = !!local.closed && !copy.closed;
  const merged =
    isDirty(local) || isClosedHere
      ? { ...keepChanges(copy, local), isEdited: isClosedHere || local.isEdited }
      : replace(copy, local);
  return dequal(merged, local) ? local : merged;
}

/** Lays the whole list of open bills over the heads. The same heads come back when nothing changes. */
export function mergeLoadedInvoices(
  headers: InvoiceHeaders,
  invoices: readonly ServerInvoice[],
  { keep, ended, leave }: Pick<LoadedAgainst, 'keep' | 'ended' | 'leave'>,
): InvoiceHeaders {
  const merged = new Map<number, Invoice>();
  let isSame = true;
  for (const [key, header] of headers) {
    if (leave.has(key)) isSame = false;
    else merged.set(key, header);
  }
  for (const copy of invoices) {
    const { invoiceNo } = copy;
    if (keep.has(invoiceNo) || ended.has(invoiceNo)) continue;
    merged.set(invoiceNo, mergeLoadedInvoice(copy, headers.get(invoiceNo)));
    isSame &&= merged.get(invoiceNo) === headers.get(invoiceNo);
  }
  return isSame ? headers : merged;
}
