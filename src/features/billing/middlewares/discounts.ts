import { onActions } from '@/core/store/middleware';
import { selectDiscountData } from '@/features/discounts/selectors';
import { dropWaitingDiscounts, scheduleDiscounts } from '../operations/discountRuns';
import { recalculateInvoiceSum } from '../operations/sums';
import { calculateServiceCharge } from '../serviceCharge/operations/calculateServiceCharge';
import { asRowAction, invoicesOf, ROW_CHANGES, setsGuest, skipsDiscounts } from './rowActions';

const CALL_FOR_DISCOUNTS = new Set([
  ...ROW_CHANGES,
  'Discounts/ADD_MANUAL',
  'Discounts/REMOVE_MANUAL',
  'Invoice/ADD_DISCOUNT_CODE_USE',
  'Invoice/REMOVE_DISCOUNT_CODE_USE',
]);

/** Prices a bill again after each change that may alter what it costs. */
export const discountsMiddleWare = onActions((action, next, { dispatch, getState }) => {
  const result = next(action);
  if (action.type === 'LOG_OUT') dropWaitingDiscounts();
  if (!CALL_FOR_DISCOUNTS.has(action.type)) return result;
  const change = asRowAction(action);
  for (const invoiceNo of invoicesOf(change)) {
    if (skipsDiscounts(change)) {
      if (setsGuest(change)) dispatch(calculateServiceCharge(invoiceNo));
    } else if (selectDiscountData(getState()).discounts.length > 0) {
      dispatch(scheduleDiscounts(invoiceNo));
    } else {
      dispatch(recalculateInvoiceSum(invoiceNo));
      dispatch(calculateServiceCharge(invoiceNo));
    }
  }
  return result;
});
