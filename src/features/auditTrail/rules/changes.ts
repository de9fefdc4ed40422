/*
 * Compares a row or a bill before and after an action and gives the records of what changed, or an
 * empty list. Nothing is dispatched here: the caller takes the two snapshots and sends the records
 * on. If either side is missing there are no records, so adding and deleting aren't reported here.
 */
import { PosAction } from '@/core/constants/posActions';
import { roundMoney, roundQuantity } from '@/core/utils/numbers';
import { isPrinted } from '@/features/invoice/rules/rowStatus';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { composeLog } from '@/features/logs/rules/composeLog';
import type { PosLogRecord } from '@/features/logs/types';

/** What the audit trail says when a row's quantity goes up or down. */
export function quantityChangeLogs(
  before: InvoiceRow | undefined,
  after: InvoiceRow | undefined,
  activeUser: number | undefined,
): PosLogRecord[] {
  // Rounded, so that remainders of floating point arithmetic don't pass for a change.
  const change = before && after ? roundQuantity(after.quantity - before.quantity) : 0;
  if (!before || !after || change === 0) return [];
  // The quantity is the size of the change without its sign, but the sum is that of the whole row
  // now: from 2 to 2.3 at 1.1 gives 0.3 and 2.53.
  const fields = {
    invoice: after.invoiceNo,
    productId: after.productId,
    quantity: Math.abs(change),
    vxUserId: activeUser ?? after.vxUserId ?? before.vxUserId ?? 0,
    actionSum: roundMoney((after.discountPrice ?? after.plannedPrice) * after.quantity),
    rowAdded: after.addedTime,
    preReceiptPrinted: isPrinted(after.rowStatus),
  };
  if (change > 0) return [composeLog(PosAction.increaseQuantity, { ...fields, description: 'Quantity increment' })];
  const decrease = composeLog(PosAction.decreaseQuantity, { ...fields, description: 'Quantity decrement' });
  // Judged by what is left, so a decrease from -1 to -2 gives both records, too.
  return after.quantity < 0
    ? [composeLog(PosAction.negativeQuantity, { ...fields, description: 'Negative quantity' }), decrease]
    : [decrease];
}

/** Somebody took over a shared bill, or closed one. */
export function headerChangeLogs(
  before: Invoice | undefined,
  after: Invoice | undefined,
  rowCount: number,
  activeUser: number | undefined,
): PosLogRecord[] {
  if (!before || !after) return [];
  const fields = { invoice: after.invoiceNo, vxUserId: activeUser ?? after.vxUserId };
  const logs: PosLogRecord[] = [];
  // The end of sharing isn't enough: the bill must also have changed hands.
  if (before.isShared && !after.isShared && before.vxUserId !== after.vxUserId) {
    logs.push(composeLog(PosAction.takeOverInvoice, { ...fields, description: 'Invoice taking over' }));
  }
  if (!before.closed && after.closed) {
    logs.push(
      composeLog(PosAction.closeInvoice, {
        ...fields,
        description: 'Close invoice',
        actionSum: after.invoiceSum,
        quantity: rowCount,
      }),
    );
  }
  return logs;
}
