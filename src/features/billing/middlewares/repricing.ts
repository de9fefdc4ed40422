import type { ActionOf, ActionType, AnyAction } from '@/core/store/actions';
import type { InvoiceRowChange, RowOptions } from '@/features/invoice/stateTypes';

/** What has to be worked out again after a change, and of which bills. */
export interface Repricing {
  bills: readonly number[];
  /** What each row costs: a discount may depend on all of them. The total and the service charge follow. */
  prices?: boolean;
  /** The total at once: whoever made the change looks at it next. */
  sum?: boolean;
  /** Each guest's service charge. */
  charge?: boolean;
}

const prices = (invoiceNo: number): Repricing => ({ bills: [invoiceNo], prices: true });

function afterEdits(changes: readonly InvoiceRowChange[], { calculateDiscounts = true }: RowOptions): Repricing {
  const bills = [...new Set(changes.map(({ invoiceNo }) => invoiceNo))];
  const charge = changes.some(({ clientId }) => clientId !== undefined);
  return { bills, prices: calculateDiscounts, sum: calculateDiscounts, charge };
}

const table: { [T in ActionType]?: (action: ActionOf<T>) => Repricing } = {
  // New rows bring the new total along.
  'InvoiceRow/ADD': ({ invoiceNo }) => prices(invoiceNo),
  'InvoiceRow/ADD_ROWS_BULK': ({ invoiceNo, options }) => ({
    bills: [invoiceNo],
    prices: options.calculateDiscounts !== false,
  }),
  'InvoiceRow/EDIT': ({ payload, options }) => afterEdits([payload], options),
  'InvoiceRow/EDIT_ROWS_BULK': ({ payload, options }) => afterEdits(payload, options),
  'InvoiceRow/EDIT_MULTIPLE': ({ invoiceNo, obj, calculateDiscounts, updateInvoiceSum }) => ({
    bills: [invoiceNo],
    prices: calculateDiscounts,
    sum: updateInvoiceSum,
    charge: obj.clientId !== undefined,
  }),
  'InvoiceRow/REMOVE': ({ invoiceNo, options: { calculateDiscounts = true } }) => ({
    bills: [invoiceNo],
    prices: calculateDiscounts,
    sum: calculateDiscounts,
  }),
  'InvoiceRow/DELETE_REQUEST': ({ payload }) => ({ ...prices(payload.invoiceNo), sum: true }),
  'InvoiceRow/DELETE_SUCCESS': ({ invoiceNo }) => prices(invoiceNo),
  'InvoiceRow/DELETE_FAIL': ({ invoiceNo }) => prices(invoiceNo),
  'Discounts/ADD_MANUAL': ({ invoiceNo }) => prices(invoiceNo),
  'Discounts/REMOVE_MANUAL': ({ invoiceNo }) => prices(invoiceNo),
  'Invoice/ADD_DISCOUNT_CODE_USE': ({ payload }) => prices(payload.invoiceNo),
  'Invoice/REMOVE_DISCOUNT_CODE_USE': ({ payload }) => prices(payload.invoiceNo),
  'Discounts/CALCULATE': ({ invoice }) => ({ bills: [invoice.invoiceNo], sum: true, charge: true }),
};

const changes = new Map(Object.entries(table)) as Map<string, (action: AnyAction) => Repricing>;

/** Nothing for all that can't alter what a bill costs. */
export const repricingAfter = (action: AnyAction): Repricing | undefined => changes.get(action.type)?.(action);
