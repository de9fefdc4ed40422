import { INT16_MAX_VALUE } from '@/core/constants/ids';
import { addPosLog } from '@/core/log/appLogger';
import { mapWith, mapWithout } from '@/core/store/maps';
import type { Handlers } from '@/core/store/reducer';
import { createReducer, withEntry, withFields } from '@/core/store/reducer';
import { deleteData, mergeUpdatedData, removeKeys } from '@/core/utils/lists';
import { actionTime } from '@/core/utils/timeStamps';
import { applyDiscounts } from './rules/applyDiscounts';
import { initialRow } from './rules/initialRecords';
import { marked, newRowMarks } from './rules/marks';
import { mergeBillRows, mergeLoadedRows, mergeServerRows, withoutRemoved } from './rules/mergeRows';
import { renumberedRows } from './rules/newNumbers';
import { clearLastRow, isLastRow, setPaid } from './rules/rowStatus';
import { contentOfRow, hasArrived, latest, touchedRow } from './rules/touched';
import type { InvoiceArrived, InvoiceRowChange, InvoiceRowLists, InvoiceRowsState, RemovedRow } from './stateTypes';
import type { InvoiceRow, RowContent } from './types';

const initial: InvoiceRowsState = {
  list: new Map(),
  asked: new Map(),
  errors: [],
  specialWishes: [],
  deletedRows: {},
};

const NO_ROWS: InvoiceRow[] = [];

const rowsOf = (state: InvoiceRowsState, invoiceNo: number): InvoiceRow[] => state.list.get(invoiceNo) ?? NO_ROWS;

const withList = (state: InvoiceRowsState, list: InvoiceRowLists): InvoiceRowsState => withFields(state, { list });

/** A bill without rows has no list. */
function withRows(state: InvoiceRowsState, invoiceNo: number, rows: InvoiceRow[]): InvoiceRowsState {
  if (rows === rowsOf(state, invoiceNo)) return state;
  return withList(state, rows.length > 0 ? mapWith(state.list, invoiceNo, rows) : mapWithout(state.list, [invoiceNo]));
}

/** The same list when no row changes. */
function mapRows(rows: InvoiceRow[], change: (row: InvoiceRow) => InvoiceRow): InvoiceRow[] {
  let changed: InvoiceRow[] | null = null;
  for (const [at, row] of rows.entries()) {
    const after = change(row);
    if (after === row) continue;
    changed ??= [...rows];
    changed[at] = after;
  }
  return changed ?? rows;
}

function validGuest(row: InvoiceRow): InvoiceRow {
  const { rowId, invoiceNo, clientId } = row;
  if (clientId <= INT16_MAX_VALUE) return row;
  const text = 'Client ID is greater than INT16_MAX_VALUE, resetting to 1';
  void addPosLog(`${text} (rowId: ${rowId}, invoiceNo: ${invoiceNo}, clientId: ${clientId})`);
  return { ...row, clientId: 1 };
}

const changeRow = (row: InvoiceRow, fields: Partial<RowContent>, now = actionTime()): InvoiceRow => {
  const toLogicPrinter = fields.toLogicPrinter ?? row.toLogicPrinter;
  return validGuest(touchedRow(row, { ...fields, toLogicPrinter }, now));
};

const withoutLastMark = (row: InvoiceRow): InvoiceRow =>
  isLastRow(row.rowStatus) ? { ...row, rowStatus: clearLastRow(row.rowStatus) } : row;

/** A copy of another row brings what became of that one along; here it starts anew. */
function newRow(fields: Partial<RowContent>): InvoiceRow {
  const empty = initialRow();
  // A deposit hands on that nobody has chosen a guest for its drink.
  return { ...empty, ...fields, clientId: fields.clientId ?? empty.clientId, own: newRowMarks() };
}

function addRows(
  state: InvoiceRowsState,
  invoiceNo: number,
  added: readonly Partial<RowContent>[],
  revokeLastRow = true,
): InvoiceRowsState {
  const rows = rowsOf(state, invoiceNo);
  return withRows(state, invoiceNo, [...(revokeLastRow ? rows.map(withoutLastMark) : rows), ...added.map(newRow)]);
}

function editRows(state: InvoiceRowsState, changes: readonly InvoiceRowChange[]): InvoiceRowsState {
  const now = actionTime();
  let after = state;
  for (const { invoiceNo, rowId, ...fields } of changes) {
    const rows = rowsOf(after, invoiceNo);
    const at = rows.findIndex((row) => row.rowId === rowId);
    const row = rows[at];
    if (row) after = withRows(after, invoiceNo, rows.with(at, changeRow(row, fields, now)));
    else console.error("Error in 'editRow', invoiceRow not found");
  }
  return after;
}

/** Marks some rows of a bill, each with what `change` makes of it. */
function markRows(
  state: InvoiceRowsState,
  invoiceNo: number,
  sent: readonly InvoiceRow[],
  change: (row: InvoiceRow, asSent: InvoiceRow) => InvoiceRow,
): InvoiceRowsState {
  const byId = new Map(sent.map((row) => [row.rowId, row]));
  const rows = mapRows(rowsOf(state, invoiceNo), (row) => {
    const asSent = byId.get(row.rowId);
    return asSent ? change(row, asSent) : row;
  });
  return withRows(state, invoiceNo, rows);
}

/** The back office has the row as it was sent. */
function arrived(row: InvoiceRow, sent: InvoiceRow): InvoiceRow {
  const content = contentOfRow(sent);
  const isDone = hasArrived(row, sent, content);
  const held = latest<Partial<RowContent>>(row.own.before, content);
  const after = marked(row, {
    fetching: false,
    errors: false,
    synced: true,
    before: isDone ? undefined : held,
    // Its echo from the hub is no news either.
    sentLast: isDone ? undefined : content,
    ...(isDone ? { isEdited: false } : {}),
  });
  // With a time of its own, which never went there, it would refuse what others have changed by then.
  return isDone ? withFields(after, { lastUpdateTime: held.lastUpdateTime ?? row.lastUpdateTime }) : after;
}

const failed = (row: InvoiceRow): InvoiceRow => marked(row, { fetching: false, isEdited: true, errors: true });

/** All that goes in one request has the same time. */
function onItsWay(): (row: InvoiceRow, asSent: InvoiceRow) => InvoiceRow {
  const sent = new Date();
  return (row, asSent) => marked(row, { fetching: true, sent, sentLast: contentOfRow(asSent) });
}

/** So that no copy made before brings them back. */
function markRemoved(
  state: InvoiceRowsState,
  rows: readonly Pick<InvoiceRow, 'invoiceNo' | 'rowId'>[],
  markOf: (row: Pick<InvoiceRow, 'invoiceNo' | 'rowId'>) => RemovedRow,
): InvoiceRowsState {
  let { deletedRows } = state;
  for (const row of rows) {
    const marks = { ...deletedRows[row.invoiceNo], [row.rowId]: markOf(row) };
    deletedRows = withEntry(deletedRows, row.invoiceNo, marks);
  }
  return withFields(state, { deletedRows });
}

const markDeleted = (state: InvoiceRowsState, rows: readonly InvoiceRow[], wentOn?: boolean): InvoiceRowsState =>
  markRemoved(state, rows, (row) => ({ addedTime: (row as InvoiceRow).addedTime, ...(wentOn && { wentOn }) }));

function withoutRows(
  state: InvoiceRowsState,
  invoiceNo: number,
  leaving: readonly Pick<InvoiceRow, 'rowId'>[],
): InvoiceRowsState {
  const gone = new Set(leaving.map(({ rowId }) => rowId));
  const rows = rowsOf(state, invoiceNo);
  return rows.some(({ rowId }) => gone.has(rowId))
    ? withRows(
        state,
        invoiceNo,
        rows.filter(({ rowId }) => !gone.has(rowId)),
      )
    : state;
}

const withoutBills = (state: InvoiceRowsState, invoiceNos: readonly number[]): InvoiceRowsState =>
  withFields(state, {
    list: mapWithout(state.list, invoiceNos),
    asked: mapWithout(state.asked, invoiceNos),
    deletedRows: removeKeys(state.deletedRows, invoiceNos),
  });

const headArrived = (state: InvoiceRowsState, { invoiceNo, isInvoiceClosed }: InvoiceArrived): InvoiceRowsState =>
  isInvoiceClosed ? withoutBills(state, [invoiceNo]) : state;

const changes: Handlers<InvoiceRowsState> = {
  'InvoiceRow/ADD': (state, { invoiceNo, rowId, params }) => addRows(state, invoiceNo, [{ rowId, ...params }]),
  'InvoiceRow/ADD_ROWS_BULK': (state, { invoiceNo, rows, options }) =>
    addRows(state, invoiceNo, rows, options.revokeLastRow !== false),
  'InvoiceRow/EDIT': (state, { payload }) => editRows(state, [payload]),
  'InvoiceRow/EDIT_ROWS_BULK': (state, { payload }) => editRows(state, payload),
  'InvoiceRow/EDIT_MULTIPLE': (state, { invoiceNo, rowIds, obj }) => {
    const ids = new Set(rowIds);
    const now = actionTime();
    const mark = (row: InvoiceRow): InvoiceRow => (ids.has(row.rowId) ? validGuest(touchedRow(row, obj, now)) : row);
    return withRows(state, invoiceNo, mapRows(rowsOf(state, invoiceNo), mark));
  },
  'Invoice/RENUMBER': (state, { invoiceNo, newInvoiceNo, rowIds }) => {
    const rows = renumberedRows(rowsOf(state, invoiceNo), newInvoiceNo, rowIds);
    return withRows(withoutBills(state, [invoiceNo]), newInvoiceNo, rows);
  },
  'InvoiceRow/RENUMBER': (state, { invoiceNo, rowIds }) =>
    withRows(state, invoiceNo, renumberedRows(rowsOf(state, invoiceNo), invoiceNo, rowIds)),
  'InvoiceRow/REMOVE': (state, { invoiceNo, row, wentOn }) => {
    const after = withoutRows(state, invoiceNo, [row]);
    return row.own.synced || wentOn ? markDeleted(after, [row], wentOn) : after;
  },
  'InvoiceRow/DELETE_REQUEST': (state, { payload: { invoiceNo, rows, wentOn } }) =>
    markDeleted(withoutRows(state, invoiceNo, rows), rows, wentOn),
  'Discounts/CALCULATE': (state, { invoice: { invoiceNo }, discounts, userRights }) =>
    withRows(state, invoiceNo, applyDiscounts(rowsOf(state, invoiceNo), discounts, userRights)),
  'Payment/CONFIRM': (state, { invoiceNo }) => {
    const pay = (row: InvoiceRow): InvoiceRow =>
      changeRow(row, { rowStatus: setPaid(row.rowStatus), discountEnabled: false });
    return withRows(state, invoiceNo, mapRows(rowsOf(state, invoiceNo), pay));
  },
};

const sending: Handlers<InvoiceRowsState> = {
  'Invoice/ADD_TO_QUEUE': (state, { meta }) => {
    const effect = meta?.offline?.effect;
    if (!effect || !('invoiceSubmit' in effect)) return state;
    const { invoiceNo, headerOnly } = effect;
    const asked = headerOnly ? (state.asked.get(invoiceNo) ?? NO_ROWS) : rowsOf(state, invoiceNo);
    return withFields(state, { asked: mapWith(state.asked, invoiceNo, asked) });
  },
  'InvoiceRow/SUBMIT_REQUEST': (state, { invoiceNo, rows }) => markRows(state, invoiceNo, rows, onItsWay()),
  'InvoiceRow/UPDATE_REQUEST': (state, { invoiceNo, rows }) => markRows(state, invoiceNo, rows, onItsWay()),
  'InvoiceRow/SUBMIT_SUCCESS': (state, { invoiceNo, rows }) => markRows(state, invoiceNo, rows, arrived),
  'InvoiceRow/UPDATE_SUCCESS': (state, { invoiceNo, rows }) => markRows(state, invoiceNo, rows, arrived),
  'InvoiceRow/SUBMIT_FAIL': (state, { invoiceNo, rows }) => markRows(state, invoiceNo, rows, failed),
  'InvoiceRow/UPDATE_FAIL': (state, { invoiceNo, rows }) => markRows(state, invoiceNo, rows, failed),
  'InvoiceRow/DELETE_FAIL': (state, { invoiceNo, rows }) => {
    const back = rows.map((row) => marked(row, { errors: true }));
    const deletedRows = removeKeys(
      state.deletedRows[invoiceNo],
      rows.map(({ rowId }) => rowId),
    );
    return {
      ...withRows(state, invoiceNo, [...(withoutRows(state, invoiceNo, rows).list.get(invoiceNo) ?? []), ...back]),
      deletedRows: withEntry(state.deletedRows, invoiceNo, deletedRows),
    };
  },
  'Invoice/NOT_STORED': (state, { invoiceNo }) =>
    withRows(
      state,
      invoiceNo,
      mapRows(rowsOf(state, invoiceNo), (row) => marked(row, { sent: null })),
    ),
  'Invoice/SUBMIT_SUCCESS': headArrived,
  'Invoice/UPDATE_SUCCESS': headArrived,
};

const backOffice: Handlers<InvoiceRowsState> = {
  'Invoice/LOAD_WITH_ROWS_SUCCESS': (state, { invoices, rows, against }) => {
    return withFields(state, {
      list: mergeLoadedRows({ invoices, rows }, state, against),
      errors: state.errors.length > 0 ? [] : state.errors,
      deletedRows: removeKeys(state.deletedRows, [...against.leave]),
    });
  },
  'Invoice/HANDLE_SYNCED_INVOICE_FROM_API': (state, { payload: { invoiceNo, invoiceRows }, rowsBefore }) =>
    invoiceRows ? withRows(state, invoiceNo, mergeBillRows(invoiceNo, invoiceRows, state, rowsBefore)) : state,
  'Invoice/SET_INVOICE_ROWS': (state, { invoiceNo, payload }) =>
    payload && invoiceNo ? withList(state, mapWith(state.list, invoiceNo, payload)) : state,
  'Socket/GOT_INVOICE': (state, { payload }) =>
    payload.invoiceRows
      ? withList(state, mergeServerRows(withoutRemoved(payload.invoiceRows, state.deletedRows), state.list))
      : state,
  'Socket/GOT_INVOICE_ROW': (state, { payload }) =>
    withList(state, mergeServerRows(withoutRemoved(payload, state.deletedRows), state.list)),
  'Socket/DELETE_INVOICE_ROW': (state, { payload }) => {
    const after = payload.reduce((now, { invoiceNo, rowId }) => withoutRows(now, invoiceNo, [{ rowId }]), state);
    return markRemoved(after, payload, ({ invoiceNo, rowId }) => {
      const addedTime = rowsOf(state, invoiceNo).find((row) => row.rowId === rowId)?.addedTime;
      return state.deletedRows[invoiceNo]?.[rowId] ?? { addedTime, elsewhere: true };
    });
  },
  'Socket/DELETE_INVOICE': (state, { payload }) => withoutBills(state, [payload.invoiceNo]),
  'Invoice/DELETE_SUCCESS': (state, { invoice }) => withoutBills(state, [invoice.invoiceNo]),
  CLOSE_INVOICES_AFTER_MERGE: (state, { invoiceNos }) => withoutBills(state, invoiceNos),
  RESET_INVOICES: (state) => withFields(state, { list: new Map(), asked: new Map(), deletedRows: {} }),
};

const wishes: Handlers<InvoiceRowsState> = {
  'SpecialWishes/LOAD_SUCCESS': (state, { data }) => ({
    ...state,
    specialWishes: mergeUpdatedData(data, state.specialWishes, 'rowId'),
    fetching: false,
    errors: [],
  }),
  'DELETE/SpecialWish': (state, { data }) =>
    withFields(state, { specialWishes: deleteData(state.specialWishes, data ?? [], 'rowId') }),
  /** What was taken off and isn't confirmed yet must not come back with the load. */
  RELOAD_FULL_DATA: (state) => withFields(state, { specialWishes: [] }),
  WIPE_invoiceRows: () => initial,
};

/** The rows of all bills that this till knows. */
export const invoiceRowsReducer = createReducer(initial, { ...changes, ...sending, ...backOffice, ...wishes });
