import { onActions } from '@/core/store/middleware';
import { REHYDRATE } from '@/core/store/persistence';
import type { ThunkAction } from '@/core/store/thunk';
import { selectDiscountData } from '@/features/discounts/selectors';
import { dropWaitingDiscounts, runWaitingDiscounts, scheduleDiscounts } from '../operations/discountRuns';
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

/** The power may go before they are priced. */
const priceAfterRestart = (): ThunkAction => (dispatch, getState) => {
  for (const { invoiceNo, own } of getState().invoices.headers.values()) {
    if (own.awaitsPricing) dispatch(runWaitingDiscounts(invoiceNo));
  }
};

/** Prices a bill again after each change that may alter what it costs. */
export const discountsMiddleWare = onActions((action, next, { dispatch, getState }) => {
  if (action.type === 'LOG_OUT') dropWaitingDiscounts();
  if (!CALL_FOR_DISCOUNTS.has(action.type)) {
    const result = next(action);
    if (action.type === REHYDRATE) dispatch(priceAfterRestart());
    return result;
  }
  const change = asRowAction(action);
  const invoiceNos = invoicesOf(change);
  if (!skipsDiscounts(change) && selectDiscountData(getState()).discounts.length > 0) {
    const result = next({ ...action, meta: { ...action.meta, toPrice: invoiceNos } });
    for (const invoiceNo of invoiceNos) dispatch(scheduleDiscounts(invoiceNo));
    return result;
  }
  const result = next(action);
  for (const invoiceNo of invoiceNos) {
    if (!skipsDiscounts(change)) dispatch(recalculateInvoiceSum(invoiceNo));
    if (!skipsDiscounts(change) || setsGuest(change)) dispatch(calculateServiceCharge(invoiceNo));
  }
  return result;
});
