import { PosAction } from '@/core/constants/posActions';
import { precisionRound } from '@/core/utils/numbers';
import { isPrinted } from '@/features/invoice/rules/rowStatus';
import type { InvoiceRow } from '@/features/invoice/types';
import { composeLog } from '@/features/logs/rules/composeLog';
import type { AddedTips, ConfirmedPayment } from '@/features/logs/rules/paymentLogs';
import { composePaymentLog, composeTipLog } from '@/features/logs/rules/paymentLogs';
import type { PosLogRecord } from '@/features/logs/types';

/** Who acted where and in which shifts: laid on these actions before they reach the store. */
export interface Stamps {
  vxUserId?: number;
  cashpointId?: number;
  shiftNo?: number;
  posShift?: number;
}

interface DeletableRow extends InvoiceRow {
  disableLogging?: boolean;
}

interface Deletion {
  vxUserId?: number;
  /** The kitchen's cancellation has logged these. */
  deletedRowsInKitchen?: readonly number[];
}

interface ShiftChange extends Stamps {
  data: { shiftNo: number; isPosShift: boolean; inputCash?: number };
}

interface ShiftEnd extends ShiftChange {
  lastShift?: { sale?: number };
  user?: { firstName?: string; lastName?: string };
}

type Writers = Readonly<Record<string, (action: never) => PosLogRecord[]>>;

const sumOf = (row: InvoiceRow, price: number | undefined): number =>
  precisionRound((row.quantity ?? 0) * (price ?? 0), 2);

const placeOf = ({ cashpointId, shiftNo }: Stamps) => ({ cashpointId, shift: shiftNo });

const addedRow = (row: InvoiceRow, actionSum: number, stamps: Stamps): PosLogRecord =>
  composeLog(PosAction.addingRow, {
    productId: row.productId,
    invoice: row.invoiceNo,
    quantity: row.quantity,
    actionSum,
    vxUserId: row.vxUserId,
    description: row.masterRowId ? 'New row (side dish)' : 'New row',
    ...placeOf(stamps),
  });

const deletedRows = (
  rows: readonly DeletableRow[],
  { vxUserId, deletedRowsInKitchen = [] }: Deletion,
  sum: (row: InvoiceRow) => number,
  stamps: Stamps,
): PosLogRecord[] =>
  rows
    .filter((row) => !row.disableLogging && !deletedRowsInKitchen.includes(row.rowId))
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

function openedShift({ data, cashpointId }: ShiftChange): PosLogRecord[] {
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

function closedShift({ data, lastShift, user, cashpointId, shiftNo }: ShiftEnd): PosLogRecord[] {
  const fields = { actionSum: lastShift?.sale, cashpointId };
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
          description: `End shift ${user?.firstName ?? ''} ${user?.lastName ?? ''}`,
        }),
  ];
}

const writers: Writers = {
  'InvoiceRow/ADD': (action: Stamps & { params: InvoiceRow }) => [
    addedRow(action.params, sumOf(action.params, action.params.discountPrice), action),
  ],
  'InvoiceRow/ADD_ROWS_BULK': (action: Stamps & { rows: InvoiceRow[]; options?: { addLogs?: boolean } }) =>
    action.options?.addLogs
      ? action.rows.map((row) => addedRow(row, sumOf(row, row.discountPrice ?? row.plannedPrice), action))
      : [],
  'InvoiceRow/REMOVE': (action: Stamps & Deletion & { row: InvoiceRow }) =>
    deletedRows([action.row], action, (row) => sumOf(row, row.discountPrice), action),
  'InvoiceRow/DELETE_REQUEST': (action: Stamps & { payload: Deletion & { rows: InvoiceRow[] } }) =>
    deletedRows(
      action.payload.rows,
      action.payload,
      (row) => sumOf(row, row.discountPrice ?? row.plannedPrice),
      action,
    ),
  'Invoice/ADD_LOCAL': (action: Stamps & { invoiceNo: number }) => [
    composeLog(PosAction.newInvoice, {
      vxUserId: action.vxUserId,
      invoice: action.invoiceNo,
      description: 'Create new invoice',
      ...placeOf(action),
    }),
  ],
  'Invoice/SUBMIT_FAIL': (action: Stamps & { invoiceNo: number }) => [
    composeLog(PosAction.sendingInvoiceFailed, {
      invoice: action.invoiceNo,
      description: `Invoice send failed ${action.invoiceNo}`,
      ...placeOf(action),
    }),
  ],
  OPEN_POS_SHIFT: openedShift,
  CLOSE_POS_SHIFT: closedShift,
  'Payment/CONFIRM': (action: ConfirmedPayment) => [composePaymentLog(action)],
  'Payment/ADD_TIP_PAYMENTS': (action: AddedTips) => (action.tipPayments?.length ? [composeTipLog(action)] : []),
  'Waiter/EXIT': (action: Stamps) => [composeLog(PosAction.logout, { description: 'LOGOUT', ...placeOf(action) })],
};

/** What the audit trail says of an action of the till, whoever dispatched it. */
export function recordsOfAction(action: { type: string }): PosLogRecord[] {
  return Object.hasOwn(writers, action.type) ? (writers[action.type]?.(action as never) ?? []) : [];
}
