import { dequal } from 'dequal/lite';
import { withEntry } from '@/core/store/reducer';
import { isLater } from '@/core/utils/timeStamps';
import type { InvoiceHeaders, LoadedAgainst } from '../stateTypes';
import type { Invoice, InvoicePayment, ServerInvoice } from '../types';
import { initialInvoice } from './initialRecords';
import { getInvoicePaidAmount } from './payments';

export const isDirty = ({ isEdited, rowsEdited, rowsAdded }: Invoice): boolean => isEdited || rowsEdited || rowsAdded;

/** Something of the bill must still go to the back office, or is on its way there. */
export const hasUnsent = (header: Invoice): boolean =>
  isDirty(header) || header.fetching || (header.deletedRows?.length ?? 0) > 0;

/** Copies don't come in the order in which they were made: one older than what is known here has nothing to say. */
const isOutdated = (copy: ServerInvoice, local: Invoice): boolean => isLater(local.knownTime, copy.lastUpdateTime);

/** What the back office holds, then what only this till knows. One taken back here stays away. */
function unitePayments(copy: ServerInvoice, local: Invoice): InvoicePayment[] {
  const known = new Set(local.cancelledPayments);
  return [...(copy.payments ?? []), ...local.payments].filter(({ rowId }) => !known.has(rowId) && known.add(rowId));
}

/** Without changes of its own the till believes the back office, so that a payment taken back elsewhere goes here too. */
function paymentsFor(copy: ServerInvoice, local: Invoice): Pick<Invoice, 'payments' | 'paid'> {
  const payments = unitePayments(copy, isDirty(local) || !copy.payments ? local : { ...local, payments: [] });
  return { payments, paid: getInvoicePaidAmount(payments) };
}

/** The guest who pays in an app locks the bill, whatever is being changed here. */
const lockOf = (copy: ServerInvoice, local: Invoice): number => copy.invoiceLockMode ?? local.invoiceLockMode;

const knownTimeOf = (copy: ServerInvoice, local: Invoice): Invoice['knownTime'] =>
  copy.lastUpdateTime ?? local.knownTime;

const localWins = (copy: ServerInvoice, local: Invoice): Invoice => ({
  ...copy,
  ...local,
  ...paymentsFor(copy, local),
  invoiceLockMode: lockOf(copy, local),
  knownTime: knownTimeOf(copy, local),
  synced: true,
});

/** Lays the back office's copy of one bill over the heads. `newerWins` lets it win over unsent changes too, by its time. */
export function mergeServerInvoice(
  { invoiceRows: _, ...copy }: ServerInvoice,
  headers: InvoiceHeaders,
  newerWins = false,
): InvoiceHeaders {
  const local = headers[copy.invoiceNo];
  if (!local) return withEntry(headers, copy.invoiceNo, newInvoice(copy));
  if (isOutdated(copy, local)) return headers;
  const isCopyNewer = newerWins && isLater(copy.lastUpdateTime, local.lastUpdateTime);
  let merged: Invoice;
  if (local.isEdited && !isCopyNewer) {
    merged = { ...localWins(copy, local), currentlyOpenedInPos: copy.currentlyOpenedInPos ?? '' };
  } else if (local.fetching || local.closed) {
    return headers;
  } else {
    const keeper = !local.isEdited && isLater(local.lastUpdateTime, copy.lastUpdateTime) ? local : copy;
    merged = {
      ...local,
      ...copy,
      ...paymentsFor(copy, local),
      isShared: keeper.isShared ?? null,
      vxUserId: keeper.vxUserId ?? 0,
      knownTime: knownTimeOf(copy, local),
      isEdited: false,
      fetching: false,
      synced: true,
    };
  }
  return dequal(merged, local) ? headers : withEntry(headers, copy.invoiceNo, merged);
}

const newInvoice = (copy: ServerInvoice): Invoice => ({
  ...initialInvoice(),
  ...copy,
  knownTime: copy.lastUpdateTime ?? null,
  isEdited: false,
  synced: true,
});

const isEmpty = (value: unknown): boolean => value === undefined || value === null || value === '';

const KEPT_WHEN_MISSING = ['clientCardSnapshot', 'salesPerson', 'extraInfoJson'] as const;
const KEPT_HERE = ['edits', 'confirmedEdits', 'cancelledPayments'] as const;

/** Of the head here only what the back office doesn't send. */
function serverWins(copy: ServerInvoice, local: Invoice): Invoice {
  const kept = [
    ...KEPT_WHEN_MISSING.filter((field) => local[field] && isEmpty(copy[field])),
    ...KEPT_HERE.filter((field) => local[field] !== undefined),
  ];
  return {
    ...initialInvoice(),
    ...copy,
    ...paymentsFor(copy, local),
    ...Object.fromEntries(kept.map((field) => [field, local[field]])),
    knownTime: copy.lastUpdateTime ?? local.knownTime ?? null,
    isEdited: false,
    rowsAdded: false,
    rowsEdited: false,
    synced: true,
  };
}

/** One bill of the list of open bills. */
function mergeLoadedInvoice({ invoiceRows: _, ...copy }: ServerInvoice, local: Invoice | undefined): Invoice {
  if (!local) return newInvoice(copy);
  if (isOutdated(copy, local)) return local;
  const isClosedHere = !!local.closed && !copy.closed;
  const merged =
    isDirty(local) || isClosedHere
      ? { ...localWins(copy, local), isEdited: isClosedHere || local.isEdited }
      : serverWins(copy, local);
  return dequal(merged, local) ? local : merged;
}

/** Lays the whole list of open bills over the heads. The same heads come back when nothing changes. */
export function mergeLoadedInvoices(
  headers: InvoiceHeaders,
  invoices: readonly ServerInvoice[],
  { keep, ended, leave }: Pick<LoadedAgainst, 'keep' | 'ended' | 'leave'>,
): InvoiceHeaders {
  const merged: InvoiceHeaders = {};
  let isSame = true;
  for (const [key, header] of Object.entries(headers)) {
    if (leave.has(Number(key))) isSame = false;
    else merged[Number(key)] = header;
  }
  for (const copy of invoices) {
    const { invoiceNo } = copy;
    if (keep.has(invoiceNo) || ended.has(invoiceNo)) continue;
    merged[invoiceNo] = mergeLoadedInvoice(copy, headers[invoiceNo]);
    isSame &&= merged[invoiceNo] === headers[invoiceNo];
  }
  return isSame ? headers : merged;
}
