import { rowTempBillIsPrinted } from '@/features/invoice/rules/rows';
import { composeLog } from '@/features/logs/rules/composeLog';
import type { PosLogRecord } from '@/features/logs/types';
import type { KitchenTicketRow } from './types';

/** The codes under which the back office looks for what a kitchen made in vain. */
const TAKEN_BACK = 510;
const DELETED = 514;

const logOf = (code: number, { row, ...keywords }: KitchenTicketRow, quantity: number, what: string): PosLogRecord =>
  composeLog(code, {
    invoice: row.invoiceNo,
    productId: row.productId,
    description: row.deleteComment || `${what} ${keywords['{productName}']}`,
    quantity,
    actionSum: Number(keywords['{rowPrice}']),
    rowAdded: row.addedTime,
    preReceiptPrinted: rowTempBillIsPrinted(row),
  });

/** For the audit trail: what the kitchen is told to take back. `alreadyNamed` holds the rows of earlier tickets. */
export function kitchenLogs(
  rows: readonly KitchenTicketRow[],
  isCancel: boolean,
  alreadyNamed: Set<number>,
): PosLogRecord[] {
  return rows.flatMap((ticketRow) => {
    const { row, printQuantity } = ticketRow;
    if (printQuantity < 0) {
      const quantity = isCancel ? -printQuantity : printQuantity;
      return logOf(TAKEN_BACK, ticketRow, quantity, 'Quantity decrement sent to kitchen');
    }
    if (!isCancel || alreadyNamed.has(row.rowId)) return [];
    alreadyNamed.add(row.rowId);
    return logOf(DELETED, ticketRow, printQuantity, 'Deleting kitchen row');
  });
}
