import type { AnyAction } from '@/core/store/actions';
import type { InvoiceRow } from '@/features/invoice/types';

interface RowAction {
  type: string;
  invoiceNo?: number;
  invoice?: { invoiceNo?: number };
  rowInfo?: { invoiceNo?: number };
  payload?: { invoiceNo?: number; clientId?: number } | { invoiceNo?: number; clientId?: number }[];
  obj?: Partial<InvoiceRow>;
  options?: { calculateDiscounts?: boolean };
  calculateDiscounts?: boolean;
  updateInvoiceSum?: boolean;
}

export const asRowAction = (action: AnyAction): RowAction => action as RowAction;

const changesOf = ({ payload }: RowAction) => (Array.isArray(payload) ? payload : payload ? [payload] : []);

/** The bills that a row action is about: one, but for edits of rows of several bills. */
export function invoicesOf(action: RowAction): number[] {
  const named = action.rowInfo?.invoiceNo ?? action.invoiceNo ?? action.invoice?.invoiceNo;
  const numbers = changesOf(action).map((change) => change.invoiceNo ?? named);
  return [...new Set(numbers.length > 0 ? numbers : [named])].filter((invoiceNo) => invoiceNo !== undefined);
}

const MAY_SKIP_DISCOUNTS = new Set([
  'InvoiceRow/ADD_ROWS_BULK',
  'InvoiceRow/EDIT',
  'InvoiceRow/EDIT_ROWS_BULK',
  'InvoiceRow/REMOVE',
]);

export const skipsDiscounts = ({ type, options, calculateDiscounts }: RowAction): boolean =>
  type === 'InvoiceRow/EDIT_MULTIPLE'
    ? calculateDiscounts !== true
    : MAY_SKIP_DISCOUNTS.has(type) && options?.calculateDiscounts === false;

/** Rows went to another guest. */
export const setsGuest = (action: RowAction): boolean =>
  action.obj?.clientId !== undefined ||
  (action.type.startsWith('InvoiceRow/EDIT') && changesOf(action).some(({ clientId }) => clientId !== undefined));

export const ROW_CHANGES: ReadonlySet<string> = new Set([
  'InvoiceRow/ADD',
  'InvoiceRow/ADD_ROWS_BULK',
  'InvoiceRow/EDIT',
  'InvoiceRow/EDIT_MULTIPLE',
  'InvoiceRow/EDIT_ROWS_BULK',
  'InvoiceRow/REMOVE',
  'InvoiceRow/DELETE_REQUEST',
  'InvoiceRow/DELETE_SUCCESS',
  'InvoiceRow/DELETE_FAIL',
]);
