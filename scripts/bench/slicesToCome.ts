/*
 * Reducers for bills, their rows and products that act on two actions and return the state they
 * were given for others. `InvoiceRow/ADD` changes two of them: the row joins its bill's list, and
 * the bill's header is marked.
 */
import { withEntry } from '@/core/store/reducer';
import type { rowOf } from './shop';

type Row = ReturnType<typeof rowOf>;
type Fields = Record<string, unknown>;
type Action =
  | { type: 'Invoice/EDIT_LOCAL'; invoiceNo: number; obj: Fields }
  | { type: 'InvoiceRow/ADD'; rowId: number; params: Row };

function invoices(state: { headers: Record<number, Fields> } = { headers: {} }, action: Action) {
  const edit = (invoiceNo: number, fields: Fields) => {
    // `fields` comes last, so an action may itself set `isEdited`; a bill without a header gets
    // one of just these fields.
    const header = { ...state.headers[invoiceNo], isEdited: true, ...fields };
    return { ...state, headers: withEntry<Fields>(state.headers, invoiceNo, header) };
  };
  if (action.type === 'Invoice/EDIT_LOCAL') return edit(action.invoiceNo, action.obj);
  return action.type === 'InvoiceRow/ADD' ? edit(action.params.invoiceNo, { rowsAdded: true }) : state;
}

function invoiceRows(state: { list: Record<number, Row[]> } = { list: {} }, action: Action) {
  if (action.type !== 'InvoiceRow/ADD') return state;
  const { invoiceNo } = action.params;
  // Copies the bill's list instead of pushing to it, so the old state keeps its rows; a first row
  // starts from an empty list.
  return { ...state, list: withEntry(state.list, invoiceNo, [...(state.list[invoiceNo] ?? []), action.params]) };
}

/** Do what the slices of bills and products will cost at least; each goes once the till has its own. */
export const slicesToCome = { invoices, invoiceRows, products: (state: Fields = { products: {} }) => state };
