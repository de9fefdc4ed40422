import { onActions } from '@/core/store/middleware';
import { endSumCalculation, startSumCalculation } from '@/features/invoice/activeInvoiceStore';
import { repricingAfter } from './repricing';

const SETTLED = new Set([
  'Invoice/ADD_LOCAL',
  'Invoice/SUBMIT_FAIL',
  'LOG_OUT',
  'Invoice/RECALCULATE_SUM',
  'Invoice/ADD_TO_QUEUE',
]);

/** Says while a sum is being worked out, so that nobody starts a payment on the old one. */
export const invoiceCalculationTrackerMiddleware = onActions((action, next) => {
  const result = next(action);
  const { prices, sum } = repricingAfter(action) ?? {};
  if (prices || sum) startSumCalculation();
  else if (SETTLED.has(action.type)) endSumCalculation();
  return result;
});
