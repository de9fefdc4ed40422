import type { AnyAction } from '@/core/store/actions';
import { onActions } from '@/core/store/middleware';
import { recalculateInvoiceSum } from '../operations/sums';
import { selectInvoice } from '../selectors';
import { calculateServiceCharge } from '../serviceCharge/operations/calculateServiceCharge';
import { asRowAction, invoicesOf } from './rowActions';

/** The bill that is about to be queued, or whose sum somebody asks for. */
function invoiceToSum(action: AnyAction): number | undefined {
  if (action.type === 'Invoice/TRIGGER_INVOICE_SUM_CALCULATION') return action.invoiceNo;
  const effect = action.type === 'Invoice/ADD_TO_QUEUE' ? action.meta?.offline?.effect : undefined;
  return effect && 'invoiceNo' in effect ? effect.invoiceNo : undefined;
}

function changesSum(action: AnyAction): boolean {
  switch (action.type) {
    case 'Discounts/CALCULATE':
    case 'InvoiceRow/ADD':
    case 'InvoiceRow/ADD_ROWS_BULK':
      return true;
    case 'InvoiceRow/EDIT_MULTIPLE':
      return action.updateInvoiceSum;
    case 'InvoiceRow/EDIT':
    case 'InvoiceRow/EDIT_ROWS_BULK':
      return action.options.calculateDiscounts === true;
    default:
      return false;
  }
}

/** Keeps the sum in the head of a bill in step with its rows. */
export const invoiceSumMiddleWare = onActions((action, next, { dispatch, getState }) => {
  const asked = invoiceToSum(action);
  const header = selectInvoice(getState(), asked);
  if (header && !header.closed) dispatch(recalculateInvoiceSum(header.invoiceNo));
  const result = next(action);
  if (!changesSum(action)) return result;
  for (const invoiceNo of invoicesOf(asRowAction(action))) {
    if (action.type === 'Discounts/CALCULATE') dispatch(calculateServiceCharge(invoiceNo));
    dispatch(recalculateInvoiceSum(invoiceNo));
  }
  return result;
});
