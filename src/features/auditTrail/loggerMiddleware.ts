/*
 * Stands between dispatch and the reducers and completes what the audit trail needs to know. Some
 * actions get user, cashpoint and shifts as stamps before they go on; finished records get the
 * fields that their writer left undefined. For edits of rows and bills it compares the state
 * before and after `next` and dispatches an ADD_LOG for each record that comes of it, which passes
 * through here again and is completed then. The caller gets what `next` gave.
 */
import type { ActionType, AnyAction } from '@/core/store/actions';
import type { MiddlewareApi, Next } from '@/core/store/middleware';
import { onActions } from '@/core/store/middleware';
import type { RootState } from '@/core/store/state';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { InvoiceRow } from '@/features/invoice/types';
import type { PosLogRecord } from '@/features/logs/types';
import { selectPosShiftNo } from '@/features/shifts/selectors';
import { headerChangeLogs, quantityChangeLogs } from './rules/changes';
import type { Stamps } from './rules/recordsOfAction';
import { activeUserId, assignedCashpointId, firstShiftOfUser, loginCashpointId, openUserShift } from './rules/stamps';

type RowKey = Pick<InvoiceRow, 'rowId' | 'invoiceNo'>;

/**
 * A writer of records that needs the shift or cashpoint of the stamps finds none unless its action
 * is listed here.
 */
const STAMPED: ReadonlySet<ActionType> = new Set<ActionType>([
  'InvoiceRow/ADD',
  'InvoiceRow/ADD_ROWS_BULK',
  'InvoiceRow/DELETE_REQUEST',
  'InvoiceRow/REMOVE',
  'LOG_OUT',
  'Invoice/SUBMIT_FAIL',
  'OPEN_POS_SHIFT',
  'CLOSE_POS_SHIFT',
  'Payment/CONFIRM',
  'Waiter/EXIT',
  'Invoice/ADD_LOCAL',
]);

function stamped(action: AnyAction, state: RootState): AnyAction {
  // A user named on the action itself goes before the active one; with neither it is 0.
  const stamps: Stamps = {
    vxUserId: (action as Stamps).vxUserId ?? activeUserId(state) ?? 0,
    cashpointId: loginCashpointId(state),
    shiftNo: openUserShift(state),
    posShift: selectPosShiftNo(state),
  };
  // The stamps come last, so a `cashpointId`, `shiftNo` or `posShift` that the action already has
  // is overwritten in the copy.
  return { ...action, ...stamps };
}

/** What the writer of the record has said wins, null included. */
function completed(log: PosLogRecord, defaults: Partial<PosLogRecord>): PosLogRecord {
  // Undefined fields are dropped first, as in the spread they would wipe out the defaults.
  const given = Object.entries(log).filter(([, value]) => value !== undefined);
  return { ...defaults, ...Object.fromEntries(given) } as PosLogRecord;
}

const completeOne = (log: PosLogRecord, state: RootState): PosLogRecord =>
  completed(log, {
    vxUserId: activeUserId(state),
    cashpointId: assignedCashpointId(state),
    shift: openUserShift(state),
    posShift: selectPosShiftNo(state),
  });

function completeAll(logs: PosLogRecord[], state: RootState): PosLogRecord[] {
  // Read once for the whole list. Unlike a single record, these take the cashpoint of the login
  // and the user's first shift.
  const defaults = {
    vxUserId: activeUserId(state),
    cashpointId: loginCashpointId(state),
    shift: firstShiftOfUser(state),
    posShift: selectPosShiftNo(state),
  };
  return logs.map((log) => completed(log, defaults));
}

const add = (logs: PosLogRecord[], { dispatch }: MiddlewareApi): void => {
  for (const log of logs) dispatch({ type: 'ADD_LOG', log });
};

/** Passes the change on and writes down which quantities went up or down. */
function watchQuantities(changes: readonly RowKey[], action: AnyAction, next: Next, api: MiddlewareApi): unknown {
  // Has to be read before `next`, which lets the reducers replace the rows.
  const before = api.getState();
  const result = next(action);
  const after = api.getState();
  for (const { rowId, invoiceNo } of changes) {
    const [old, present] = [before, after].map((state) =>
      selectInvoiceRows(state, invoiceNo).find((row) => row.rowId === rowId),
    );
    // The same object means an untouched row. A row that is missing on one side gets past this,
    // but `quantityChangeLogs` gives nothing for it.
    if (old !== present) add(quantityChangeLogs(old, present, activeUserId(after)), api);
  }
  return result;
}

function watchHeader(invoiceNo: number, action: AnyAction, next: Next, api: MiddlewareApi): unknown {
  // Called on both sides of `next`, so it must ask for the state each time.
  const headerNow = () => selectInvoice(api.getState(), invoiceNo);
  const before = headerNow();
  const result = next(action);
  const state = api.getState();
  add(headerChangeLogs(before, headerNow(), selectInvoiceRows(state, invoiceNo).length, activeUserId(state)), api);
  return result;
}

/** Says in the audit trail who did what, so that no screen has to think of it. */
export const loggerMiddleware = onActions((action, next, api) => {
  switch (action.type) {
    case 'ADD_LOG':
      return next({ ...action, log: completeOne(action.log, api.getState()) });
    case 'ADD_LOGS_BULK':
      return next({ ...action, logs: completeAll(action.logs, api.getState()) });
    case 'InvoiceRow/EDIT':
      return watchQuantities([action.payload], action, next, api);
    case 'InvoiceRow/EDIT_ROWS_BULK':
      return watchQuantities(action.payload, action, next, api);
    case 'Invoice/EDIT_LOCAL':
    case 'Invoice/HANDLE_OPEN_INVOICE':
      return watchHeader(action.invoiceNo, action, next, api);
    default:
      // The stamps are read before the action goes on, while a shift that it closes is still open.
      return next(STAMPED.has(action.type) ? stamped(action, api.getState()) : action);
  }
});
