import { dequal } from 'dequal/lite';
import type { NewNumbers } from '../stateTypes';
import type { Invoice, InvoicePayment, InvoiceRow } from '../types';
import { withIds } from './families';
import { marked } from './marks';
import { touchedHead, touchedRow } from './touched';

/** What the back office was told under the old number was told of another sale, if at all. */
const NEVER_SENT = { isEdited: true, synced: false, fetching: false, errors: false, sent: null, sentLast: undefined };
const NEVER_THERE = {
  ...NEVER_SENT,
  knownTime: undefined,
  confirmedEdits: undefined,
  deletedRows: undefined,
  cancelledPayments: undefined,
  returnedCodes: undefined,
  isOverThere: false,
};

export const renumberedPayment = (
  payment: InvoicePayment,
  { newInvoiceNo: invoiceNo, paymentIds }: NewNumbers,
): InvoicePayment => ({ ...payment, invoiceNo, rowId: paymentIds.get(payment.rowId) ?? payment.rowId });

export function renumberedHead(header: Invoice, numbers: NewNumbers): Invoice {
  const { newInvoiceNo: invoiceNo, rowIds } = numbers;
  const payments = header.payments.map((payment) => renumberedPayment(payment, numbers));
  const agreedRows = header.own.agreedRows?.map((rowId) => rowIds.get(rowId) ?? rowId);
  return marked(touchedHead(header, { invoiceNo, payments }, NEVER_THERE), { before: undefined, agreedRows });
}

/** The other rows stay, but for those on which one of these hangs. */
export function renumberedRows(
  rows: readonly InvoiceRow[],
  invoiceNo: number,
  rowIds: ReadonlyMap<number, number>,
): InvoiceRow[] {
  const newIds = new Map(rows.map(({ rowId }) => [rowId, rowIds.get(rowId) ?? rowId]));
  const linked = withIds(rows, newIds);
  return rows.map((row, at) => {
    const renumbered = linked[at] as InvoiceRow;
    if (rowIds.has(row.rowId)) return marked({ ...renumbered, invoiceNo }, { ...NEVER_SENT, before: undefined });
    const { masterRowId, modifiers } = renumbered;
    const isSame = dequal(modifiers, row.modifiers ?? []) && masterRowId === row.masterRowId;
    return isSame ? row : touchedRow(row, { masterRowId, modifiers });
  });
}

/** What is still to be told of the bill names it, its rows and its payments as they are called in that message. */
export function renumberedBody(body: unknown, numbers: NewNumbers): unknown {
  if (Array.isArray(body)) {
    const parts = body.map((part) => renumberedBody(part, numbers));
    return parts.some((part, at) => part !== body[at]) ? parts : body;
  }
  if (typeof body !== 'object' || body === null) return body;
  const { invoiceNo, newInvoiceNo, paymentIds, rowIds } = numbers;
  const told = body as {
    invoiceNo?: number;
    invoice?: number;
    rowId?: number;
    kitchenOrderRows?: { invRowId: number }[];
  };
  if (told.invoiceNo === invoiceNo) {
    const { rowId } = told;
    return { ...told, invoiceNo: newInvoiceNo, ...(rowId && { rowId: paymentIds.get(rowId) ?? rowId }) };
  }
  if (told.invoice !== invoiceNo) return body;
  const kitchenOrderRows = told.kitchenOrderRows?.map((row) => ({
    ...row,
    invRowId: rowIds.get(row.invRowId) ?? row.invRowId,
  }));
  return { ...told, invoice: newInvoiceNo, ...(kitchenOrderRows && { kitchenOrderRows }) };
}

/** What will be noted here once that message has its answer is about the same bill. */
export function renumberedNote<N extends object>(note: N, { invoiceNo, newInvoiceNo, rowIds }: NewNumbers): N {
  const { rows, bills, ...about } = note as N & {
    invoiceNo?: number;
    rows?: readonly { rowId: number }[];
    bills?: Readonly<Record<number, unknown>>;
  };
  if (about.invoiceNo === invoiceNo) {
    const renumbered = rows?.map((row) => ({ ...row, rowId: rowIds.get(row.rowId) ?? row.rowId }));
    return { ...note, invoiceNo: newInvoiceNo, ...(renumbered && { rows: renumbered }) };
  }
  if (!bills || !Object.hasOwn(bills, invoiceNo)) return note;
  const { [invoiceNo]: noted, ...others } = bills;
  return { ...note, bills: { ...others, [newInvoiceNo]: noted } };
}
