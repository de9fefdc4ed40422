/*
 * Turns an action into the records that the audit trail keeps of it, by a table with a writer for
 * each action type it covers. `recordsOfAction` looks up the type and gives an empty list where
 * there is no writer. Writers read nothing but the action: what they take from the stamps has to
 * be laid on it beforehand, or those fields stay undefined. Sums of rows are worked out here, and
 * the composing functions make the record.
 */
import { PosAction } from '@/core/constants/posActions';
import type { ActionOf, ActionType, AnyAction } from '@/core/store/actions';
import { roundMoney } from '@/core/utils/numbers';
import { isPrinted } from '@/features/invoice/rules/rowStatus';
import type { InvoiceRow, RowContent } from '@/features/invoice/types';
import { composeLog } from '@/features/logs/rules/composeLog';
import { composePaymentLog, composeTipLog } from '@/features/logs/rules/paymentLogs';
import type { PosLogRecord } from '@/features/logs/types';

/** Who acted where and in which shifts: laid on these actions before they reach the store. */
export interface Stamps {
  /**
   * The stamps are optional, as an action that isn't stamped may have none of them.
   */
  vxUserId?: number;
  cashpointId?: number;
  shiftNo?: number;
  posShift?: number;
}

/** An action as it comes by here. A field that is renamed where it is declared is missed here, too. */
type Stamped<T extends ActionType> = Stamps & ActionOf<T>;

/**
 * Ties each writer to the action of its own key, so that reading a field which that action doesn't
 * have is a type error.
 */
type Writers = { readonly [T in ActionType]?: (action: Stamped<T>) => PosLogRecord[] };

/**
 * Any field may be missing, so sums and records have to cope with undefined.
 */
type LoggedRow = Partial<RowContent>;

/**
 * A missing quantity or price counts as 0, which makes the sum 0 instead of NaN. 2 at 1.1 is 2.2.
 */
const sumOf = (row: LoggedRow, price: number | undefined): number => roundMoney((row.quantity ?? 0) * (price ?? 0));

/**
 * The stamps say `shiftNo` where the record says `shift`.
 */
const placeOf = ({ cashpointId, shiftNo }: Stamps) => ({ cashpointId, shift: shiftNo });

/**
 * The caller works out the sum, because the actions differ in the price they go by: a single row
 * has only its discount price, rows in bulk fall back to the planned one.
 */
const addedRow = (row: LoggedRow, actionSum: number, stamps: Stamps): PosLogRecord =>
  composeLog(PosAction.addingRow, {
    productId: row.productId,
    invoice: row.invoiceNo,
    quantity: row.quantity,
    actionSum,
    vxUserId: row.vxUserId,
    description: row.masterRowId ? 'New row (side dish)' : 'New row',
    ...placeOf(stamps),
  });

/**
 * Fits both the payload of a delete request and the action that removes a single row.
 */
interface Deletion {
  /**
   * For a request this is the user in the payload, not the one of the stamps, which lie on the
   * action around it.
   */
  vxUserId?: number;
  /** The kitchen's cancellation has logged these. */
  deletedRowsInKitchen: readonly number[];
}

/**
 * Of rows 1 and 2, with 2 in `deletedRowsInKitchen`, only row 1 gets a record, so that no deletion
 * is written down twice.
 */
const deletedRows = (
  rows: readonly InvoiceRow[],
  { vxUserId, deletedRowsInKitchen }: Deletion,
  sum: (row: InvoiceRow) => number,
  stamps: Stamps,
): PosLogRecord[] =>
  rows
    .filter(({ rowId }) => !deletedRowsInKitchen.includes(rowId))
    .map((row) =>
      composeLog(PosAction.deletingRow, {
        productId: row.productId,
        invoice: row.invoiceNo ?? null,
        quantity: row.quantity,
        actionSum: sum(row),
        vxUserId,
        description: 'Row deletion',
        rowAdded: row.addedTime,
        preReceiptPrinted: isPrinted(row.rowStatus),
        ...placeOf(stamps),
      }),
    );

/**
 * The number is that of the new shift, from the data and not from the stamps. The other kind of
 * shift gets an empty text: till shift 40 gives `posShift` 40 and `shift` ''.
 */
function openedShift({ data, cashpointId }: Stamped<'OPEN_POS_SHIFT'>): PosLogRecord[] {
  const fields = { actionSum: data.inputCash, cashpointId };
  return [
    data.isPosShift
      ? composeLog(PosAction.startCashpointShift, {
          ...fields,
          shift: '',
          posShift: data.shiftNo,
          description: 'POS shift start',
        })
      : composeLog(PosAction.newShift, { ...fields, shift: data.shiftNo, posShift: '', description: 'Open Shift' }),
  ];
}

/**
 * The closed shift is numbered by the data. When the till closes, the user's shift from the stamps
 * goes along; when a user ends, `posShift` is left out.
 */
function closedShift({ data, lastShift, user, cashpointId, shiftNo }: Stamped<'CLOSE_POS_SHIFT'>): PosLogRecord[] {
  const fields = { actionSum: lastShift.sale, cashpointId };
  return [
    data.isPosShift
      ? composeLog(PosAction.endCashpointShift, {
          ...fields,
          shift: shiftNo,
          posShift: data.shiftNo,
          description: 'POS shift end',
        })
      : composeLog(PosAction.finishShift, {
          ...fields,
          shift: data.shiftNo,
          description: `End shift ${user.firstName ?? ''} ${user.lastName ?? ''}`,
        }),
  ];
}

/**
 * A writer gives an empty list where there is nothing to say, as for bulk rows without `addLogs`
 * or a tip action without payments.
 */
const writers: Writers = {
  'InvoiceRow/ADD': (action) => [addedRow(action.params, sumOf(action.params, action.params.discountPrice), action)],
  'InvoiceRow/ADD_ROWS_BULK': (action) =>
    action.options?.addLogs
      ? action.rows.map((row) => addedRow(row, sumOf(row, row.discountPrice ?? row.plannedPrice), action))
      : [],
  'InvoiceRow/REMOVE': (action) => deletedRows([action.row], action, (row) => sumOf(row, row.discountPrice), action),
  'InvoiceRow/DELETE_REQUEST': (action) =>
    deletedRows(
      action.payload.rows,
      action.payload,
      (row) => sumOf(row, row.discountPrice ?? row.plannedPrice),
      action,
    ),
  'Invoice/ADD_LOCAL': (action) => [
    composeLog(PosAction.newInvoice, {
      vxUserId: action.vxUserId,
      invoice: action.invoiceNo,
      description: 'Create new invoice',
      ...placeOf(action),
    }),
  ],
  'Invoice/SUBMIT_FAIL': (action) => [
    composeLog(PosAction.sendingInvoiceFailed, {
      invoice: action.invoiceNo,
      description: `Invoice send failed ${action.invoiceNo}`,
      ...placeOf(action),
    }),
  ],
  OPEN_POS_SHIFT: openedShift,
  CLOSE_POS_SHIFT: closedShift,
  'Payment/CONFIRM': (action) => [composePaymentLog(action)],
  'Payment/ADD_TIP_PAYMENTS': (action) => (action.tipPayments?.length ? [composeTipLog(action)] : []),
  'Waiter/EXIT': (action) => [composeLog(PosAction.logout, { description: 'LOGOUT', ...placeOf(action) })],
};

/** What the audit trail says of an action of the till, whoever dispatched it. */
export function recordsOfAction(action: AnyAction): PosLogRecord[] {
  // Looks at the table's own keys only, so a type named like an inherited method, such as
  // "toString", finds no writer. The cast is needed because the compiler can't match the action
  // with the writer found by its type.
  return Object.hasOwn(writers, action.type) ? (writers[action.type]?.(action as never) ?? []) : [];
}
