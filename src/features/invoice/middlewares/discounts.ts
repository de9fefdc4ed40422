import { service } from '@/core/services';
import { onActions } from '@/core/store/middleware';
import { selectDiscountData } from '@/features/discounts/selectors';
import { dropWaitingDiscounts, scheduleDiscounts } from '../operations/discountRuns';
import { recalculateInvoiceSum } from '../operations/sums';
import { asRowAction, invoicesOf, ROW_CHANGES, setsGuest, skipsDiscounts } from './rowActions';

const CALL_FOR_DISCOUNTS = new Set([
  ...ROW_CHANGES,
  'Discounts/ADD_MANUAL',
  'Discounts/REMOVE_MANUAL',
  'Invoice/ADD_DISCOUNT_CODE_USE',
  'Invoice/REMOVE_DISCOUNT_CODE_USE',
]);

declare module '@/core/services' {
  interface Services {
    /** Brings the service charge of each guest of a bill up to date. */
    calculateServiceCharge: (invoiceNo: number) => void;
  }
}

/** Prices a bill again after each change that may alter what it costs. */
export const discountsMiddleWare = onActions((action, next, { dispatch, getState }) => {
  const result = next(action);
  if (action.type === 'LOG_OUT') dropWaitingDiscounts();
  if (!CALL_FOR_DISCOUNTS.has(action.type)) return result;
  const change = asRowAction(action);
  for (const invoiceNo of invoicesOf(change)) {
    if (skipsDiscounts(change)) {
      if (setsGuest(change)) service('calculateServiceCharge')?.(invoiceNo);
    } else if (selectDiscountData(getState()).discounts.length > 0) {
      dispatch(scheduleDiscounts(invoiceNo));
    } else {
      dispatch(recalculateInvoiceSum(invoiceNo));
      service('calculateServiceCharge')?.(invoiceNo);
    }
  }
  return result;
});
