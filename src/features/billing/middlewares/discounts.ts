import { onActions } from '@/core/store/middleware';
import type { ThunkAction } from '@/core/store/thunk';
import { selectDiscountData } from '@/features/discounts/selectors';
import { selectInvoice } from '@/features/invoice/selectors';
import { dropWaitingDiscounts, runWaitingDiscounts, scheduleDiscounts } from '../operations/discountRuns';
import { priceMerged } from '../operations/mergedDiscounts';
import { recalculateInvoiceSum } from '../operations/sums';
import { calculateServiceCharge } from '../serviceCharge/operations/calculateServiceCharge';
import { repricingAfter } from './repricing';

/** The power may go before they are priced. */
const priceAfterRestart = (): ThunkAction => (dispatch, getState) => {
  for (const { invoiceNo, own } of getState().invoices.headers.values()) {
    if (own.awaitsPricing) dispatch(runWaitingDiscounts(invoiceNo));
  }
};

/** Works out again what a bill costs after each change that may alter it. */
export const discountsMiddleWare = onActions((action, next, { dispatch, getState }) => {
  if (action.type === 'LOG_OUT') dropWaitingDiscounts();
  const { bills = [], prices, sum, charge } = repricingAfter(action) ?? {};
  const before = getState();
  const hasDiscounts = !!prices && selectDiscountData(before).discounts.length > 0;
  // What a guest has paid for keeps its price, though the back office may only now let go of what was taken off before.
  const toPrice = hasDiscounts ? bills.filter((invoiceNo) => !selectInvoice(before, invoiceNo)?.closed) : [];
  const result = next(toPrice.length > 0 ? { ...action, meta: { ...action.meta, toPrice } } : action);
  if (action.type === 'persist/REHYDRATE') dispatch(priceAfterRestart());
  dispatch(priceMerged(action, before));
  for (const invoiceNo of bills) {
    // The service charge depends on the prices.
    const isPriced = toPrice.includes(invoiceNo);
    if (isPriced) dispatch(scheduleDiscounts(invoiceNo));
    else if (prices || charge) dispatch(calculateServiceCharge(invoiceNo));
    if (sum || (prices && !isPriced)) dispatch(recalculateInvoiceSum(invoiceNo));
  }
  return result;
});
